// The view of the messages window that lists the mails.
#include "base/text.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "social/mail/mailbox.h"
#include "social/mail/open_mail.h"
#include "social/messages/rich_text.h"
#include "social/messages/views.h"
#include "social/messages/widgets.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/hud_images.h"

namespace {
using namespace TinNhan;
using namespace TinNhanMail;
constexpr int rowHeight = 37;
HudImage closedLetter{"/hd/thu_on"}, openLetter{"/hd/thu_end"};

// Paints one mail: title and remaining time on the upper line, the state of its attachments below.
// The index must be valid in GetMails() at the time of painting.
void paintRow(mGraphics& g, int index, const Area& row) {
  const auto& mail = *GetMails().elementAt(index);
  g.drawImage(mail.isRead ? openLetter : closedLetter, 24, row.y + row.h / 2, mGraphics::CENTER);
  const int right = row.x + row.w - rowMargin;
  const auto left = text("Còn ", GetTimeLeft(mail)), status = GetAttachmentStatus(mail);
  // Without a status the only line moves down towards the middle of the row, from 3 to 10 below
  // its top.
  const int line = status.empty() ? row.y + 10 : row.y + 3;
  mFont::style10->drawString(g, left, right, line, mFont::RIGHT);
  // The time is measured first and the title gets what is left, so a long title is shortened
  // instead of running into it.
  const int room = right - mFont::style10->getWidth(left) - rowMargin - rowTextX;
  mFont::style10->drawString(g, FitWithEllipsis(mail.title, *mFont::style10, room), rowTextX, line, mFont::LEFT);
  mFont::style11->drawString(g, status, rowTextX, row.y + 18, mFont::LEFT);
}

// Shows the mail object from the list, so the letter doesn't wait for an answer to readMail().
void open(int row) {
  const auto mail = GetMails().elementAt(row);
  Service::GetCurrent()->readMail(mail->id);
  SetOpenMail(mail);
}

// Runs from the button of the question, so it ends that dialog first. The open letter is closed
// too, as it may be among the mails that go.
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
           // A letter left open earlier would cover the list, so it is closed before the list is
           // requested.
           CloseMail();
           RequestList();
         },
     .open = RequestList,
     .list = MessageViews::List{.rowHeight = rowHeight,
                                .count = [] { return GetMails().size(); },
                                .nameAt = [](int row) { return text(GetMails().elementAt(row)->id); },
                                .paint = paintRow,
                                .open = open,
                                .empty = "Không có thư"},
     .buttons = {{"Xóa hết", askToClear}, {"Xóa đã nhận", [] { Service::GetCurrent()->clearSelectedMails(); }}}}};
}  // namespace
