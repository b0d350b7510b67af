/*
 * Holds the mails of the current account, applies what the server reports about them and sends the
 * player's requests. onMail replaces the whole list or changes a single mail, and passes the list
 * on to the open mail after a new list or a finished claim. Claim and RequestList send requests
 * but leave the mails as they are until an answer arrives. Expired mails stay in the list until
 * GetMails removes them, so IsClaimable checks the time itself.
 */
#include "social/mail/mailbox.h"

#include <algorithm>
#include <map>

#include "base/environment.h"
#include "base/text.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "requests/commands.h"
#include "social/mail/mail_reader.h"
#include "social/mail/open_mail.h"
#include "tabs/tab.h"

namespace {
using namespace TinNhanMail;
enum Operation { List = 1, Read, Taken };
constexpr std::int64_t minute = 60 * 1000, hour = 60 * minute, day = 24 * hour;
constexpr int claimMs = 3000, askAgainMs = 300;

struct State {
  MyVector<MailData> mails;
  std::map<int, std::int64_t> claims;  // for each mail: when its attachments were requested
  // One interval in the past, so that the first request passes even if steadyMs() is still 0: 0 +
  // 300 isn't less than 300.
  std::int64_t askedAt = -askAgainMs;
};

std::int64_t remaining(const MailData& mail) { return mail.expiresAt - mSystem::currentTimeMillisUtc(); }

// Also finds a mail that is open but no longer in the mailbox, so that the player sees its changes.
Ref<MailData> findMail(int id) {
  const auto& mails = tab<State>().mails;
  const auto it = std::ranges::find_if(mails, [=](auto& mail) { return mail->id == id; });
  if (it != mails.end()) return *it;
  const auto open = TinNhan::GetOpenMail();
  return open && open->id == id ? open : nullptr;
}

void onMail(Message& m) {
  const int operation = m.reader().readByte();
  if (operation == List) {
    tab<State>().mails = ReadMailList(m);
    TinNhan::RefreshOpenMail(tab<State>().mails);
  }
  if (operation != Read && operation != Taken) return;
  const int id = m.reader().readInt();
  // Done before the search, so that the claim ends even if the mail is neither in the mailbox nor
  // open.
  if (operation == Taken) tab<State>().claims.erase(id);
  const auto mail = findMail(id);
  if (!mail) return;
  mail->isRead = true;
  if (operation == Taken) MarkTaken(*mail), TinNhan::RefreshOpenMail(tab<State>().mails);
}
const Incoming rows({{Cmd::Mail, onMail}});

}  // namespace

namespace TinNhanMail {
MyVector<MailData>& GetMails() {
  auto& mails = tab<State>().mails;
  // Runs backwards, because a removal shifts the mails behind it to lower indexes.
  for (int i = mails.size() - 1; i >= 0; i--)
    if (remaining(*mails.elementAt(i)) <= 0) mails.removeElementAt(i);
  return mails;
}

bool HasUnread() {
  return std::ranges::any_of(
      GetMails(), [](auto& mail) { return !mail->isRead || (mail->hasAttachment && !mail->attachmentTaken); });
}

int GetDaysLeft(const MailData& mail) {
  const auto ms = remaining(mail);
  // Rounds up: 1 ms to 24 hours give 1, and one ms more gives 2. The upper limit keeps a very
  // distant date within an int.
  return ms > 0 ? int(std::min<std::int64_t>((ms - 1) / day + 1, 1 << 30)) : 0;
}

std::string GetTimeLeft(const MailData& mail) {
  if (const int days = GetDaysLeft(mail); days > 1) return text(days, " ngày");
  const auto ms = remaining(mail);
  // Rounds down, unlike the days: 90 minutes show as 1 hour.
  return ms >= hour ? text(ms / hour, " giờ") : text(ms / minute, " phút");
}

std::string GetAttachmentStatus(const MailData& mail) {
  if (!mail.hasAttachment) return "";
  return mail.attachmentTaken ? "Đã nhận đính kèm" : "Có đính kèm chưa nhận";
}

bool IsClaimable(const MailData& mail) {
  return mail.hasAttachment && !mail.attachmentTaken && !mail.isUnavailable && remaining(mail) > 0;
}

bool IsClaiming(const MailData& mail) {
  const auto& claims = tab<State>().claims;
  const auto it = claims.find(mail.id);
  // A claim without an answer stops counting after claimMs, so the player can try again.
  return it != claims.end() && steadyMs() - it->second < claimMs;
}

void Claim(const MailData& mail) {
  if (!IsClaimable(mail) || IsClaiming(mail)) return;
  tab<State>().claims[mail.id] = steadyMs();
  Service::GetCurrent()->takeMailAttachments(mail.id);
}

// Ignores a second call right after the first: when the window opens at the mails, the window and the view both request
// them.
void RequestList() {
  auto& s = tab<State>();
  if (steadyMs() - s.askedAt < askAgainMs) return;
  s.askedAt = steadyMs();
  Service::GetCurrent()->requestMailList();
}
}  // namespace TinNhanMail
