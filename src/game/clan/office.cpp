// The menu with which the leader and the deputies manage the whole clan.
#include "base/text.h"
#include "game/character/own_state.h"
#include "game/clan/clan_panel.h"
#include "panel/panel_state.h"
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
#include "world/characters/Char.h"
#include "world/kinds.h"

namespace {
namespace r = mResources;
void toggleRequests();
void askNotice();
void askUpgrade();
void askWithdrawal();
void askOpenSkill();

constexpr int longestNotice = 180;

void toggleRequests() {
  const bool areShown = !GameScr::getAllowClanRequests();
  GameScr::setAllowClanRequests(areShown);
  RMS::saveInt8(Char::ownChar()->name + "vci", areShown);
}

void askNotice() {
  GameCanvas::askText(r::enterNotice, longestNotice, [](auto& notice) {
    if (!notice.empty()) Service::GetCurrent()->setClanNotice(notice);
  });
}

// Shows the price of the next level or skill. If the player agrees, buys it from the clan's funds. If the price has
// changed by then, another officer has bought this level or skill. The request would buy the one after it, so the
// player is asked again. Nothing is sent while an earlier request waits for its reply.
void askToSpend(const std::string& caption, std::string (*price)(), void (*spend)(Service&)) {
  const auto shownPrice = price();
  if (shownPrice.empty()) return;  // there is nothing left to buy
  GameCanvas::askFirst(text(caption, "?\n", shownPrice), [=] {
    if (price() != shownPrice) return askToSpend(caption, price, spend);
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
void askUpgrade() {
  askToSpend(r::clanMenu[5], upgradePrice, [](auto& service) { service.upgradeClan(); });
}
void askWithdrawal() {
  GameCanvas::askNumber(r::enterXuToWithdraw, {1, INT32_MAX},
                        [](int amount) { Service::GetCurrent()->withdrawClanFunds(amount); });
}
void askOpenSkill() {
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
  if (GameScr::getPanelFocus() == 1 && areSkillsLeft) add(r::clanMenu[8], askOpenSkill);
  add(r::clanMenu[2], askNotice);
  add(r::clanMenu[5], askUpgrade);
  if (role == ClanRole::leader) add(r::clanMenu[4], askWithdrawal);
  add(text(r::playerMenu[10], ": ", GameScr::getAllowClanRequests() ? r::off : r::on), toggleRequests);
  GameCanvas::getMenu()->startAt(entries);
}
