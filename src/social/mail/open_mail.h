#pragma once
// The mail that is open over the messages window of the current account.
#include "base/MyVector.h"

namespace TinNhanMail {
struct MailData;
}

namespace TinNhan {
Ref<TinNhanMail::MailData> GetOpenMail();  // null: none
void SetOpenMail(const Ref<TinNhanMail::MailData>& mail);
inline void CloseMail() { SetOpenMail(nullptr); }
void RefreshOpenMail(const MyVector<TinNhanMail::MailData>& mails);  // call when the mails have changed
}  // namespace TinNhan
