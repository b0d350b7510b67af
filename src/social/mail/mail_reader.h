#pragma once
// Reads mails from a message of the server. Adds a list of the attachments and a hint to the text of each mail.
#include "base/MyVector.h"

class Message;

namespace TinNhanMail {
struct MailData;
MyVector<MailData> ReadMailList(Message& m);
void MarkTaken(MailData& mail);  // the attachments were claimed; also changes the hint in the text
}  // namespace TinNhanMail
