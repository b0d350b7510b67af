// The menu with which the leader and the deputies manage the whole clan.
#include "base/text.h"
#include "game/character/own_state.h"
#include "game/clan/clan_panel.h"
#include "game/panel/panel_state.h"
#include "platform/KavroUtil.h"
#include "platform/RMS.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "social/Clan.h"
#include "tabs/tab.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "world/Char.h"
#include "world/kinds.h"

namespace {
namespace r = mResources;
void toggleRequests();
void notice();
void upgrade();
void withdraw();
void openSkill();

constexpr int longestNotice = 180;

void toggleRequests() {
  const bool areShown = !GameScr::getAllowClanRequests();
  GameScr::setAllowClanRequests(areShown);
  RMS::saveInt8(Char::ownChar()->name + "vci", areShown);
}

void notice() {
  GameCanvas::askText(r::enterNotice, longestNotice, [](auto& notice) {
    if (!notice.empty()) Service::GetCurrent()->setClanNotice(notice);
  });
}

// Asks the player with the price, then buys a level or a skill from the clan's funds. If the price has changed when
// the player agrees, this level or skill was bought meanwhile. Then asks again, because the request would buy the next
// one. Only one such request is sent until its reply.
void askToSpend(const std::string& caption, std::string (*price)(), void (*spend)(Service&)) {
  const auto told = price();
  if (told.empty()) return;  // there is nothing left to buy
  GameCanvas::askFirst(text(caption, "?\n", told), [=] {
    if (price() != told) return askToSpend(caption, price, spend);
    if (awaited::tryBegin(awaited::ClanOrder)) spend(*Service::GetCurrent());
  });
}
std::string upgradePrice() { return text(r::clanInfo[9], KavroUtil::groupDigits(Char::getClan()->upgradeFee), " Xu"); }
std::string skillPrice() {
  std::string price;
  if (const int next = Char::getClan()->openSlots; next < int(r::clanUnlocks.size()))
    for (auto& line : r::clanUnlocks[next]) price += line + "\n";
  return price;
}
void upgrade() {
  askToSpend(r::clanMenu[5], upgradePrice, [](auto& service) { service.upgradeClan(); });
}
void withdraw() {
  GameCanvas::askNumber(r::enterXuToWithdraw, {1, INT32_MAX},
                        [](int amount) { Service::GetCurrent()->withdrawClanFunds(amount); });
}
void openSkill() {
  askToSpend(r::clanMenu[8], skillPrice, [](auto& service) { service.openClanFeature(); });
}
}  // namespace

void clan::openOfficeMenu() {
  const int role = Char::ownChar()->clanRole;
  if (role != ClanRole::deputy && role != ClanRole::leader) return;
  MyVector<Command> entries;
  const auto add = [&](const std::string& caption, Action run) {
    entries.addElement(make<Command>(caption, std::move(run)));
  };
  const bool areSkillsLeft = Char::getClan()->openSlots < int(r::clanUnlocks.size());
  if (GameScr::getPanelFocus() == 1 && areSkillsLeft) add(r::clanMenu[8], openSkill);
  add(r::clanMenu[2], notice);
  add(r::clanMenu[5], upgrade);
  if (role == ClanRole::leader) add(r::clanMenu[4], withdraw);
  add(text(r::playerMenu[10], ": ", GameScr::getAllowClanRequests() ? r::off : r::on), toggleRequests);
  GameCanvas::getMenu()->startAt(entries);
}
