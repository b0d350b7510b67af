/*
 * Turns the server's mail list into MailData, with the attachments both as objects and as lines of
 * text. Each mail is read field by field in a fixed order, then its attachments are appended to
 * the content, followed by a hint. MarkTaken() later swaps that hint, so it has to remain the last
 * part of the content.
 */
#include "social/mail/mail_reader.h"

#include <algorithm>

#include "base/text.h"
#include "net/Message.h"
#include "platform/KavroUtil.h"
#include "platform/mSystem.h"
#include "social/mail/mailbox.h"
#include "world/game_tables.h"
#include "world/items/Item.h"
#include "world/items/ItemOption.h"
#include "world/items/ItemTemplate.h"

namespace {
using namespace TinNhanMail;
constexpr const char* seasonTitle = "Quyết toán DCTK";  // title of mails whose money the server pays out by itself

std::string unitOf(int kind) {
  // A kind without a known unit shows its number: 7 gives " (Loại: 7)".
  if (kind == 492 || kind == 300010) return " xu";
  if (kind == 493) return " yên";
  return kind == 300009 ? " lượng" : text(" (Loại: ", kind, ")");
}

// Needs a template. Three locked pieces with upgrade 2 read "x3 ", the name, "+2" and "(Khóa)".
std::string describe(const Item& item) {
  return text(item.quantity > 1 ? text("x", KavroUtil::groupDigits(item.quantity), " ") : "", item.template_->name,
              item.upgrade > 0 ? text(" +", item.upgrade) : "", item.isLock ? " (Khóa)" : " (Không khóa)");
}

// Depends on attachmentTaken and the title, so the same mail gives another hint once it is taken.
std::string hintFor(const MailData& mail) {
  if (mail.attachmentTaken) return "Đã nhận đính kèm. Nội dung thư vẫn được lưu.";
  if (mail.title.starts_with(seasonTitle)) return "Đính kèm chưa nhận. Hệ thống tự nhận tiền DCTK khi đủ điều kiện.";
  return "Hãy nhận vật phẩm trong thư này!";
}

// readMoney() and readItem() each read one attachment and return a line about it for the text of the mail. For an
// amount of 0, that line is empty.
std::string readMoney(Message& m, MailData& mail) {
  const int kind = m.reader().readInt(), amount = m.reader().readInt();
  // Both numbers have been read by now, so the next attachment still starts at the right place.
  if (amount <= 0) return "";
  auto money = make<MailAttachment>();
  money->iconId = kind;
  money->countText = mSystem::formatCompactNumber(amount);
  mail.attachments.addElement(money);
  return KavroUtil::groupDigits(amount) + unitOf(kind);
}

std::string readItem(Message& m, MailData& mail) {
  auto& in = m.reader();
  auto item = make<Item>();
  const int kind = in.readShort();
  item->template_ = ItemTemplates::getTemplate(kind);
  item->uiKind = Item::TRADE_OFFER;  // shown without a selling price, which isn't known
  item->upgrade = in.readByte();
  item->isLock = in.readBoolean();
  item->expires = in.readLong();
  if (item->expires == 0) item->expires = -1;
  item->tier = in.readByte();
  for (int left = in.readUnsignedByte(); left > 0; left--) {
    const int option = in.readUnsignedByte(), value = in.readInt();
    const auto& known = GameScr::optionTemplates;
    // An unknown option is skipped only after its value has been read, which keeps the reader in
    // step.
    if (option >= known.size() || !known[option]) continue;
    if (!item->options) item->options = make<MyVector<ItemOption>>();
    item->options->addElement(make<ItemOption>(option, value));
  }
  // A quantity of 0 counts as 1.
  item->quantity = std::max(1, in.readUnsignedShort());

  auto thing = make<MailAttachment>();
  thing->countText = item->quantity > 1 ? text(item->quantity) : "";
  // Without a template, the kind itself serves as the icon and no item is attached, so the text
  // names the ID instead.
  thing->iconId = item->template_ ? item->template_->iconId : kind;
  if (item->template_) thing->item = item;
  mail.attachments.addElement(thing);
  return thing->item ? describe(*item) : text("x", thing->countText, " Vật phẩm (ID: ", kind, ")");
}

void readAttachments(Message& m, MailData& mail) {
  auto& in = m.reader();
  std::string list;
  const auto add = [&](const std::string& line) {
    if (!line.empty()) list += "- " + line + "\n";
  };
  for (int left = in.readUnsignedByte(); left > 0; left--) add(readMoney(m, mail));
  // The list of items may be absent at the end of the message.
  if (in.available() > 0)
    for (int left = in.readUnsignedByte(); left > 0; left--) add(readItem(m, mail));
  // Replaces the flag from the server: amounts of 0 leave no line, so a mail with nothing else has
  // no attachment.
  mail.hasAttachment = !list.empty();
  if (list.empty()) return;
  // "Hi" becomes "Hi" with a line break; the heading adds another, which leaves one blank line
  // between them.
  if (!mail.content.empty() && !mail.content.ends_with('\n')) mail.content += '\n';
  mail.content += "\nVật phẩm đính kèm bao gồm:\n" + list + "\n" + hintFor(mail);
}

Ref<MailData> readMail(Message& m) {
  auto& in = m.reader();
  auto mail = make<MailData>();
  mail->id = in.readInt();
  mail->title = in.readUTF();
  mail->isRead = in.readBoolean();
  mail->hasAttachment = in.readBoolean();
  mail->attachmentTaken = in.readBoolean();
  in.readLong();  // date of the mail, not shown
  mail->expiresAt = in.readLong();
  mail->sender = in.readUTF();
  mail->content = in.readUTF();
  // available() counts the rest of the whole message, so only the last mail can end without this
  // part.
  if (in.available() > 0) readAttachments(m, *mail);
  return mail;
}
}  // namespace

MyVector<TinNhanMail::MailData> TinNhanMail::ReadMailList(Message& m) {
  MyVector<MailData> mails;
  for (int left = m.reader().readUnsignedByte(); left > 0; left--) mails.addElement(readMail(m));
  return mails;
}

void TinNhanMail::MarkTaken(MailData& mail) {
  // Taken before the flag changes, because it must equal the text that readAttachments() appended.
  const auto before = hintFor(mail);
  mail.attachmentTaken = true;
  // A mail that doesn't end with the hint, such as one without attachments, keeps its content and
  // only gets the flag.
  if (!mail.content.ends_with(before)) return;
  mail.content.resize(mail.content.size() - before.size());
  mail.content += hintFor(mail);
}
