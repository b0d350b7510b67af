// The view of the messages window that lists the letters, and the way to it.
#include "app/GameCanvas.h"
#include "base/text.h"
#include "game/hud/hud_images.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "social/mail/letter.h"
#include "social/mail/mailbox.h"
#include "social/messages/opening.h"
#include "social/messages/pieces.h"
#include "social/messages/rich_text.h"
#include "social/messages/views.h"
#include "ui/Command.h"

namespace {
using namespace TinNhan;
using namespace TinNhanMail;
constexpr int rowHeight = 37;
HudImage closedLetter{"/hd/thu_on"}, openLetter{"/hd/thu_end"};

int height(int) { return GetMails().size() * rowHeight + contentTop + contentBottom; }

void paintRow(mGraphics& g, const MailData& mail, const Area& row) {
  const auto open = GetOpenMail();
  FillRow(g, row, open && open->id == mail.id);
  g.drawImage(mail.isRead ? openLetter : closedLetter, 24, row.y + row.h / 2, mGraphics::CENTER);
  const int right = row.x + row.w - rowMargin;
  const auto days = text("Còn ", GetDaysLeft(mail), " ngày"), status = GetAttachmentStatus(mail);
  const int line = status.empty() ? row.y + 10 : row.y + 3;
  mFont::style10->drawString(g, days, right, line, mFont::RIGHT);
  const int room = right - mFont::style10->getWidth(days) - rowMargin - rowTextX;
  mFont::style10->drawString(g, FitWithEllipsis(mail.title, *mFont::style10, room), rowTextX, line, mFont::LEFT);
  mFont::style11->drawString(g, status, rowTextX, row.y + 18, mFont::LEFT);
}

void paint(mGraphics& g, const Area& seen) {
  const auto& mails = GetMails();
  if (mails.isEmpty()) return mFont::style8->drawString(g, "Không có thư", seen.w / 2, seen.h / 2, mFont::CENTER);
  for (int i = 0; i < mails.size(); i++) {
    const Area row{3, contentTop + i * rowHeight, seen.w - 6, rowHeight - 2};
    if (row.y + row.h >= seen.y && row.y <= seen.y + seen.h) paintRow(g, *mails.elementAt(i), row);
  }
}

void tap(int, int, int y) {
  const auto mail = y < contentTop ? nullptr : GetMails().elementAt((y - contentTop) / rowHeight);
  if (!mail) return;
  Service::GetCurrent()->readMail(mail->id);
  SetOpenMail(mail);
}

void clear() {
  GameCanvas::endDialog();
  CloseMail();
  Service::GetCurrent()->clearAllMails();
}

void askToClear() {
  GameCanvas::startYesNoDlg("Xóa thư đã nhận và thư đã đọc không có quà? Thư chưa nhận quà sẽ được giữ lại.",
                            make<Command>("Xác nhận", clear), make<Command>(mResources::cancel, GameCanvas::endDialog));
}

const MessageViews rows{
    {.view = MAIL,
     .picture = &hud::mail,
     .isUnread = HasUnread,
     .windowOpened =
         [] {
           CloseMail();
           RequestList();
         },
     .open = RequestList,
     .height = height,
     .paint = paint,
     .tap = tap,
     .buttons = {{"Xóa hết", askToClear}, {"Xóa đã nhận", [] { Service::GetCurrent()->clearSelectedMails(); }}}}};
}  // namespace

void GameScr::openMail() { TinNhan::Open(TinNhan::MAIL); }
