// The own clan: its values, members, storage and beasts.
#include "social/Clan.h"
#include "base/environment.h"
#include "base/text.h"
#include "game/clan/clan_panel.h"
#include "game/goods/trade.h"
#include "game/people/people.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "panel/InfoDlg.h"
#include "panel/Panel.h"
#include "platform/mSystem.h"
#include "requests/Service.h"
#include "requests/commands.h"
#include "ui/InfoMe.h"
#include "world/Party.h"
#include "world/actors.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"
#include "world/items/ItemTemplate.h"
#include "world/kinds.h"
#include "world/people.h"

namespace {
// Copies what the server tells about the own clan into the Clan object held by Char and into the
// member and beast lists held by GameScr. onInfo() and onLog() create the Clan object if there is
// none yet, while readStorage() needs it to exist already. The handlers for budget, open slots and
// notice change it only if it is there. Because the member list lies outside the Clan object,
// onLeft() has to clear it separately. After larger changes the clan panel code is told through
// clan::onChanged() or clan::onMembersChanged().
constexpr int foundedEffect = 21;

// Creates an empty clan on first use, so that a message can be stored whichever arrives first.
// Don't keep the reference for later: onLeft() drops the object when the own character leaves.
Clan& ownClan() {
  if (!Char::getClan()) Char::setClan(make<Clan>());
  return *Char::getClan();
}

void onInfo(Message& m) {
  log("vao REQUEST_CLAN_INFO roi ");
  auto& in = m.reader();
  auto& c = ownClan();
  // The order in this list is the order in the message; swapping two entries would swap their
  // values. The same holds for the five numbers below.
  for (auto* name : {&c.name, &c.leaderName, &c.secondName}) *name = in.readUTF();
  c.memberCount = in.readShort();
  c.territoryEntriesLeft = in.readByte();
  c.level = in.readByte();
  for (int* value : {&c.exp, &c.expNext, &c.budget, &c.upkeepFee, &c.upgradeFee}) *value = in.readInt();
  c.foundedText = in.readUTF();
  c.notice = in.readUTF();
  c.cardUsesLeft = in.readInt();
  c.openSlots = in.readByte();
}

void onLog(Message& m) {
  ownClan().setLog(m.reader().readUTF());
  clan::onChanged();
}

void onMembers(Message& m) {
  auto& in = m.reader();
  auto& members = GameScr::getClanMembers();
  members.removeAllElements();
  for (int count = in.readShort(); count > 0; count--) {
    const int classId = in.readByte(), level = in.readUnsignedByte(), role = in.readByte();
    const auto name = in.readUTF();
    const int points = in.readInt();
    // The earlier fields were read into locals because C++ doesn't fix the order in which
    // arguments are evaluated. A single read may stay in the call.
    members.addElement(make<Member>(classId, level, role, name, points, in.readBoolean()));
  }
  // The weekly points follow in a second run over the members, in the order of the first. They
  // must be read before the list is sorted, or they would go to the wrong members.
  for (auto& member : members) member->pointClanWeek = in.readInt();
  GameScr::sortClanMembers();
  clan::onChanged();
}

void readStorage(myReader& in) {
  auto& items = Char::getClan()->items;
  items = Array<Ref<Item>>(Clan::storageSlots);
  const int count = in.readByte();
  for (int i = 0; i < count; i++) {
    auto item = make<Item>();
    item->uiKind = Item::CLAN_STORAGE;
    item->index = i;
    item->quantity = in.readUnsignedShort();
    item->template_ = ItemTemplates::getTemplate(in.readShort());
    // An entry beyond the last slot or with an unknown template is dropped only after its fields
    // have been read, because the beasts follow in the same message.
    if (i < items.size() && item->template_) items[i] = item;
  }
}

Ref<Clan_ThanThu> readBeast(myReader& in) {
  auto beast = make<Clan_ThanThu>();
  beast->name = in.readUTF();
  beast->icon = in.readShort();
  beast->image = in.readShort();
  beast->timeToHatch = in.readInt();
  // The line count is present for an egg too, which has no use for it, so it is read before the
  // two cases part.
  int lines = in.readByte();
  if (beast->isEgg()) {
    beast->label = in.readUTF();
  } else {
    for (; lines > 0; lines--) beast->descriptionLines.addElement(in.readUTF());
    beast->exp = in.readInt();
    beast->maxExp = in.readInt();
  }
  beast->stars = in.readByte();
  // The local time of arrival, in milliseconds, from which the age of the values above can be
  // worked out.
  beast->receivedAt = mSystem::currentTimeMillis();
  return beast;
}

void onStorage(Message& m) {
  auto& in = m.reader();
  readStorage(in);
  auto& beasts = GameScr::getClanBeasts();
  beasts.removeAllElements();
  for (int count = in.readByte(); count > 0; count--) beasts.addElement(readBeast(in));
  clan::onChanged();
}

void onFounded(Message& m) {
  const auto own = Char::ownChar();
  own->clanName = m.reader().readUTF();
  // The message brings just the name and the gold bars, so the role is set here.
  own->clanRole = ClanRole::leader;
  own->goldBars = m.reader().readInt();
  own->playCharEffectB(foundedEffect);
  InfoDlg::hide();
}

void onLeft(Message& m) {
  const int id = m.reader().readInt();
  const auto own = Char::ownChar();
  // Cleared whoever has left, even if that character isn't found on the map.
  GameScr::getClanMembers().removeAllElements();
  const auto leaver = findOwnOrPlayer(id);
  if (leaver == own) {
    Char::setClan(nullptr);
    // Uses the clan's name, so it must come before the block below, which also runs for the own
    // character and erases it.
    InfoMe::showSystemMessage(text("Bạn không còn trong gia tộc ", own->clanName, "."));
  }
  if (leaver) {
    leaver->clanName = "";
    leaver->clanRole = ClanRole::none;
  }
  clan::onMembersChanged();
}

// Reads the player's xu after a contribution to the clan.
void onContributed(Message& m) {
  readOwnXu(m.reader());
  GameScr::closeAllPanels();
}

void onBudget(Message& m) {
  // Read even without a clan, since the xu belongs to the character and stands before the budget
  // in the message.
  readOwnXu(m.reader());
  if (const auto clan = Char::getClan()) clan->budget = m.reader().readInt();
}

void onItemsGiven(Message& m) {
  if (m.reader().readByte() == 0) GameScr::closeAllPanels();
}

void onOpenSlots(Message& m) {
  if (const auto clan = Char::getClan()) clan->openSlots = m.reader().readByte();
  if (GameScr::getIsClanPanel()) Service::GetCurrent()->requestClanInfo();  // unlocking a skill has cost the clan money
}

void onNotice(Message& m) {
  if (const auto clan = Char::getClan()) clan->notice = m.reader().readUTF();
}

const Incoming rows({{Cmd::ClanBudget, onBudget},
                     {Cmd::ClanLog, onLog},
                     {Cmd::ClanInfo, onInfo},
                     {Cmd::ClanMembers, onMembers},
                     {Cmd::ClanGoods, onStorage},
                     {Cmd::ClanFounded, onFounded},
                     {Cmd::ClanNotice, onNotice},
                     {Cmd::ExpelFromClan, onLeft},
                     {Cmd::ClanFeature, onOpenSlots},
                     {Cmd::ClanXu, onContributed},
                     {Cmd::GiveToClan, onItemsGiven}});
}  // namespace
