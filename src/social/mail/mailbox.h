#pragma once
// The mails of the current account, as the server has sent them last. They aren't saved. Times are ms since 1970.
#include <cstdint>
#include <string>

#include "base/MyVector.h"

class Item;

namespace TinNhanMail {
struct MailAttachment : Object {
  int iconId = 0;
  std::string countText;  // shown on the attachment's cell
  Ref<Item> item;         // null: money, or an unknown kind of item
};

struct MailData : Object {
  int id = 0;
  std::string title, sender;  // without a sender: from the game itself
  std::string content;        // including the list of attachments
  bool isRead = false;
  bool hasAttachment = false, attachmentTaken = false;
  bool isUnavailable = false;  // still open, but no longer in the mailbox
  std::int64_t expiresAt = 0;
  MyVector<MailAttachment> attachments;
};

MyVector<MailData>& GetMails();  // in the server's order, without those that have expired
bool HasUnread();                // a mail is unread or has attachments to claim
int GetDaysLeft(const MailData& mail);
std::string GetTimeLeft(const MailData& mail);  // until the mail expires, in days, hours or minutes
std::string GetAttachmentStatus(const MailData& mail);

bool IsClaimable(const MailData& mail);
bool IsClaiming(const MailData& mail);  // the attachments were requested a moment ago, and the server hasn't answered
void Claim(const MailData& mail);

void RequestList();
}  // namespace TinNhanMail
