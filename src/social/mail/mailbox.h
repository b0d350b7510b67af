#pragma once
// The running TAB's letters, as its server has sent them last. Nothing of them is stored. Times are ms since 1970.
#include <cstdint>
#include <string>

#include "base/MyVector.h"

class Item;
class Message;

namespace TinNhanMail {
struct MailAttachment : Object {
  int iconId = 0;
  std::string countText;  // on its cell
  Ref<Item> item;         // null: money, or a kind of item that isn't known here
};

struct MailData : Object {
  int id = 0;
  std::string title, sender;  // without a sender: from the game itself
  std::string content;        // with the list of what comes with it
  bool isRead = false;
  bool hasAttachment = false, attachmentTaken = false;
  bool isUnavailable = false;  // still open here, but no longer in the mailbox
  std::int64_t expiresAt = 0;
  MyVector<MailAttachment> attachments;
};

MyVector<MailData>& GetMails();  // in the server's order, without those that have expired
bool HasUnread();                // or something to take
int GetDaysLeft(const MailData& mail);
std::string GetTimeLeft(const MailData& mail);  // on its last day in hours: what comes with it is lost then
std::string GetAttachmentStatus(const MailData& mail);

bool IsClaimable(const MailData& mail);
bool IsClaiming(const MailData& mail);  // asked for a moment ago, and no answer yet
void Claim(const MailData& mail);

void RequestList();

// reading.cpp
MyVector<MailData> ReadMailList(Message& m);
void MarkTaken(MailData& mail);  // its text says so, too
}  // namespace TinNhanMail
