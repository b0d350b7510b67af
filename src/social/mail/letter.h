#pragma once
// The letter that lies open over the messages window of the running TAB.
#include "base/MyVector.h"

namespace TinNhanMail {
struct MailData;
}

namespace TinNhan {
Ref<TinNhanMail::MailData> GetOpenMail();  // null: none
void SetOpenMail(const Ref<TinNhanMail::MailData>& mail);
inline void CloseMail() { SetOpenMail(nullptr); }
void RefreshOpenMail(const MyVector<TinNhanMail::MailData>& mails);  // they have come anew
}  // namespace TinNhan
