/*
 * Shows one mail in a box over the messages window and handles its buttons, attachments and keys.
 * The state holds the open mail, its text broken into lines, and the scroll position; a null mail
 * means that nothing is open. Both handle and paint compute the layout anew and call cutIntoLines
 * before they place the rows, so taps and painting agree even after the screen changes its size.
 * Most functions here dereference GetOpenMail() without a check, which is why isOpen has to be
 * true before handle or paint runs.
 */
#include "social/mail/open_mail.h"

#include <algorithm>
#include <ctime>

#include "base/text.h"
#include "panel/coloured_lines.h"
#include "panel/feature_panel.h"
#include "panel/items/item_cells.h"
#include "panel/panel_frame.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "social/TinNhan.h"
#include "social/mail/mailbox.h"
#include "social/messages/item_detail.h"
#include "social/messages/layout.h"
#include "social/messages/rich_text.h"
#include "social/messages/views.h"
#include "social/messages/widgets.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Key.h"
#include "ui/Menu.h"
#include "ui/Paint.h"
#include "ui/direction_keys.h"
#include "world/SmallImage.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"

namespace {
using namespace TinNhan;
using namespace TinNhanMail;
constexpr int widest = 225, highest = 270, edge = 12;
constexpr int titleRoom = 25, closeSize = 20;
constexpr int buttonWidth = 72, buttonHeight = 24;
constexpr int mostCells = 6, cellPitch = 30;

struct Line {
  Ref<mFont> font;
  std::string text;
};
struct State {
  Ref<MailData> mail;
  std::vector<Line> lines;
  int width = 0;  // the lines were broken for this width
  panel::RowList rows;
  int chosen = -1;  // the cell whose item details were shown last
};

// Claimed attachments lose their cells, which leaves their space to the text.
bool hasCells(const MailData& mail) { return !mail.attachmentTaken && !mail.attachments.isEmpty(); }

// ---- Layout: in the middle of the screen. The text gets the space that is left.
struct Layout {
  Area box, title, close, body, claim, remove;
  int noteY, cellsY;

  Area cell(int index) const { return {claim.x + index * cellPitch, cellsY, GameScr::cellSize, GameScr::cellSize}; }
};

Layout layout() {
  // Leaves at least 2 pixels free on each side. On a screen 320 wide the box gets its full 225 and
  // starts at (320 - 225) / 2 = 47.
  const int w = std::min(widest, GameCanvas::width - 4), h = std::min(highest, GameCanvas::height - 4);
  const Area box{(GameCanvas::width - w) / 2, (GameCanvas::height - h) / 2, w, h};
  Layout l{.box = box};
  // From here the parts are stacked from the bottom up: buttons, cells, note. The body then takes
  // what remains below the title.
  const int buttonY = box.y + h - buttonHeight - 8;
  l.title = {box.x + titleRoom, box.y + 5, w - 2 * titleRoom, 23};
  l.close = {box.x + w - closeSize, box.y, closeSize, closeSize};
  l.claim = {box.x + edge, buttonY, buttonWidth, buttonHeight};
  l.remove = {box.x + w - edge - buttonWidth, buttonY, buttonWidth, buttonHeight};
  l.cellsY = buttonY - GameScr::cellSize - 8;
  // The note stands above the cells, or directly above the buttons if there are none.
  l.noteY = (hasCells(*GetOpenMail()) ? l.cellsY : buttonY) - mFont::style11->getHeight() - 5;
  const int top = l.title.y + l.title.h + 8;
  l.body = {box.x + edge, top, w - 2 * edge, l.noteY - 6 - top};
  return l;
}

int cellAt(const Layout& l, int x, int y) {
  const auto& mail = *GetOpenMail();
  // Attachments after the sixth have no cell, so they can't be tapped. paintCells and openMenu use
  // the same limit.
  const int count = hasCells(mail) ? std::min(mostCells, mail.attachments.size()) : 0;
  for (int i = 0; i < count; i++)
    if (l.cell(i).holds(x, y)) return i;
  return -1;
}

void cutIntoLines(int width) {
  auto& s = tab<State>();
  // Stores the new width and compares the old one, so the text is broken only when needed.
  // RefreshOpenMail and SetOpenMail set the width to 0 to force it.
  if (std::exchange(s.width, width) == width) return;
  s.lines.clear();
  auto font = mFont::style10;
  for (auto& written : split(replaceAll(s.mail->content, "\r", ""), "\n")) {
    // The font of the previous line is passed in and the result kept, so a colour can carry over
    // from one line to the next.
    font = GameScr::fontOfLine(written, font);
    const auto text = GameScr::withoutColour(written);
    // An empty line gets a row here, which keeps paragraphs apart.
    if (text.empty()) s.lines.push_back({font, ""});
    for (auto& line : font->splitToArray(text, width)) s.lines.push_back({font, line});
  }
}

// ---- Input
void remove(const MailData& mail) {
  // Refuses while there is something to claim. An expired or unavailable mail isn't claimable and
  // therefore passes, even with attachments left.
  if (IsClaimable(mail)) return GameCanvas::startOKDlg("Hãy nhận quà đính kèm trước khi xóa thư.");
  Service::GetCurrent()->deleteMail(mail.id);
  CloseMail();
}

void showAttachment(int index) {
  // Money and unknown kinds have no item and so no details to show.
  const auto item = GetOpenMail()->attachments.elementAt(index)->item;
  if (!item) return;
  tab<State>().chosen = index;
  ShowItem(item, layout().cell(index));
}

// For players who use the keyboard: a menu with the buttons and items of the mail.
void openMenu(const Ref<MailData>& mail) {
  MyVector<Command> entries;
  // The entry holds its own Ref, so the mail outlives a close or a refresh while the menu is open.
  if (IsClaimable(*mail)) entries.addElement(make<Command>(mResources::claim, [mail] { Claim(*mail); }));
  entries.addElement(make<Command>(mResources::remove, [mail] { remove(*mail); }));
  for (int i = 0; hasCells(*mail) && i < std::min(mostCells, mail->attachments.size()); i++)
    if (const auto& item = mail->attachments.elementAt(i)->item)
      entries.addElement(make<Command>(item->template_->name, [i] { showAttachment(i); }));
  GameCanvas::getMenu()->startAt(entries);
}

// While a mail is open, the left column of the window still works: a click there closes the mail and shows the clicked
// view.
bool isColumnTapped(const Area& box) {
  const auto window = GetWindow();
  const Area column{window.x, window.y, columnWidth, window.h - footerHeight};
  // The box can cover part of the column on a narrow screen. A press on the box belongs to the
  // mail, not to the column behind it.
  return column.isTapped() && !box.isHeld();
}

bool handle() {
  const auto l = layout();
  // A copy of the Ref rather than a reference to the state's: CloseMail clears that one while the
  // mail is still in use here.
  const auto mail = GetOpenMail();
  auto& s = tab<State>();
  if (GameCanvas::pressedKeys()[Key::RIGHT_SOFT] || isColumnTapped(l.box)) {
    CloseMail();
    // False after a tap on the column, so that the window gets the same tap and changes the view.
    // The key is reported as handled.
    return GameCanvas::pressedKeys()[Key::RIGHT_SOFT];
  }
  // Must come before place, which needs the number of lines. The 4 pixels are the margins of 2 at
  // both sides in paintLines.
  cutIntoLines(l.body.w - 4);
  s.rows.place(l.body, int(s.lines.size()), Paint::lineHeight);
  s.rows.update();
  // Needs no check, because Claim ignores a mail that can't be claimed or is being claimed.
  if (keys::takeFire()) Claim(*mail);
  if (keys::take(Key::LEFT_SOFT)) openMenu(mail);
  if (TakeTap(l.close)) CloseMail();
  else if (IsClaimable(*mail) && TakeTap(l.claim)) Claim(*mail);
  else if (TakeTap(l.remove)) remove(*mail);
  else if (const int cell = cellAt(l, GameCanvas::px(), GameCanvas::py()); cell >= 0 && TakeTap(l.cell(cell)))
    showAttachment(cell);
  return true;
}

// ---- Painting
void paintLines(mGraphics& g, const Area& body) {
  auto& s = tab<State>();
  s.rows.place(body, int(s.lines.size()), Paint::lineHeight);
  s.rows.paint(g, [&](int row, const Area& place) {
    const auto& line = s.lines[std::size_t(row)];
    line.font->drawString(g, line.text, place.x + 2, place.y, mFont::LEFT);
  });
}

std::string expiryText(const MailData& mail) {
  // Comes first, so a mail that has left the mailbox shows this even if it has expired too.
  if (mail.isUnavailable) return "Thư không còn khả dụng";
  if (GetDaysLeft(mail) <= 0) return "Thư đã hết hạn";
  const auto time = mSystem::toLocalTime(mail.expiresAt);
  char written[32];
  // strftime returns the length without the final zero. With a four-digit year that is 23 bytes in
  // UTF-8, so the 32 suffice.
  return {written, std::strftime(written, sizeof written, "Hạn: %H:%M %d/%m/%Y", &time)};
}

void paintNote(mGraphics& g, const Layout& l, const MailData& mail) {
  const auto end = expiryText(mail);
  // The expiry text is shown in full at the right. The sender gets the rest, less a space of 6,
  // and is shortened if needed.
  const int right = l.box.x + l.box.w - 8, room = right - mFont::style10->getWidth(end) - 6 - l.claim.x;
  const auto sender = FitWithEllipsis(mail.sender.empty() ? "Hệ thống" : mail.sender, *mFont::style11, room);
  mFont::style11->drawString(g, sender, l.claim.x, l.noteY, mFont::LEFT);
  mFont::style10->drawString(g, end, right, l.noteY, mFont::RIGHT);
}

void paintCell(mGraphics& g, const MailAttachment& thing, const Area& cell) {
  g.setColor(Paint::listBackColor);
  g.fillRect(cell.x + 1, cell.y + 1, cell.w - 1, cell.h - 1);
  GameScr::paintEmptyCell(g, cell.x, cell.y);
  if (thing.item) GameScr::paintItemCell(g, thing.item, cell.x, cell.y);
  else SmallImage::drawSmallImage(g, thing.iconId, cell.x + cell.w / 2, cell.y + cell.h / 2, 0, mGraphics::CENTER);
  // Painted last, so that the count lies over the icon.
  mFont::style17->drawString(g, thing.countText, cell.x + cell.w, cell.y + cell.h - mFont::style17->getHeight(),
                             mFont::RIGHT);
}

void paintCells(mGraphics& g, const Layout& l, const MailData& mail) {
  if (!hasCells(mail)) return;
  for (int i = 0; i < std::min(mostCells, mail.attachments.size()); i++) {
    const auto cell = l.cell(i);
    paintCell(g, *mail.attachments.elementAt(i), cell);
    // chosen keeps its value after the details are closed, so the frame also depends on an item
    // being shown.
    if (i != tab<State>().chosen || !GetShownItem()) continue;
    g.setColor(Paint::lightColor);
    g.drawRect(cell.x, cell.y, cell.w, cell.h);
  }
}

void paint(mGraphics& g) {
  const auto l = layout();
  const auto& mail = *GetOpenMail();
  cutIntoLines(l.body.w - 4);
  g.setColor(Paint::letterColor);
  g.fillRect(l.box.x, l.box.y, l.box.w, l.box.h);
  Paint::paintFrameBorderOnly(l.box.x, l.box.y, l.box.w, l.box.h, g);
  FillBox(g, l.title, Paint::darkColor, Paint::accentColor);
  mFont::style16->drawString(g, FitWithEllipsis(mail.title, *mFont::style16, l.title.w - 8), l.title.x + l.title.w / 2,
                             l.title.y + 4, mFont::CENTER);
  mFont::style7->drawString(g, "X", l.close.x + l.close.w / 2, l.close.y + 4, mFont::CENTER);
  paintLines(g, l.body);
  paintNote(g, l, mail);
  paintCells(g, l, mail);
  // The button stays visible but inactive during a claim, and becomes active again if no answer
  // comes in time.
  if (IsClaimable(mail)) PaintButton(g, l.claim, mResources::claim, mFont::style4, !IsClaiming(mail));
  PaintButton(g, l.remove, mResources::remove, mFont::style4, true);
}

bool isOpen() { return GameScr::getIsTinNhanPanel() && GetOpenMail(); }
const MessageOverlays rows{{MessageOverlays::Letter, "letter", isOpen, paint, handle}};
}  // namespace

namespace TinNhan {
Ref<MailData> GetOpenMail() { return tab<State>().mail; }

void SetOpenMail(const Ref<MailData>& mail) {
  auto& s = tab<State>();
  // Also resets the lines, the scroll position and the chosen cell of the previous mail.
  s = {};
  s.mail = mail;
}

void RefreshOpenMail(const MyVector<MailData>& mails) {
  auto& s = tab<State>();
  if (!s.mail) return;
  // Compares ids, because a new list from the server consists of new objects.
  const auto now = std::ranges::find_if(mails, [&](auto& mail) { return mail->id == s.mail->id; });
  // The old object stays open, so the player can finish reading, but it can no longer be claimed.
  if (now == mails.end()) return void(s.mail->isUnavailable = true);
  s.mail = *now;
  // The text may differ, so it is broken again. The rows are kept, unlike in SetOpenMail, so a
  // refresh doesn't start a new scroll state.
  s.width = 0;
}
}  // namespace TinNhan
