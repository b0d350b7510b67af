#pragma once
// Reads mails from a message of the server. If a mail has attachments, adds a list of them and a hint to its text.
#include "base/MyVector.h"

class Message;

namespace TinNhanMail {
struct MailData;
MyVector<MailData> ReadMailList(Message& m);
void MarkTaken(MailData& mail);  // call when the attachments were claimed; also changes the hint in the text
}  // namespace TinNhanMail
