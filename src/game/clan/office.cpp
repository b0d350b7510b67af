// What the leader and the deputies of the clan can do for it as a whole.
#include "app/GameCanvas.h"
#include "base/text.h"
#include "game/character/own_state.h"
#include "game/panel/actions.h"
#include "game/panel/panel_state.h"
#include "platform/RMS.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "ui/Command.h"
#include "ui/InputDlg.h"
#include "ui/Menu.h"
#include "ui/TField.h"
#include "world/Char.h"

namespace {
namespace r = mResources;

constexpr int deputy = 3, leader = 4, longestNotice = 180;
enum Action {
  menu = 14004,
  notice = 140041,
  upgrade = 140042,
  withdraw = 140043,
  openSkill = 140044,
  blockRequests = 11000665,
  noticeTyped = 88832,
  amountTyped = 88834
};

void openMenu() {
  const int role = Char::ownChar()->clanRole;
  if (role != deputy && role != leader) return;
  MyVector<Command> entries;
  const auto add = [&](const std::string& caption, int action) { entries.addElement(make<Command>(caption, action)); };
  if (GameScr::getPanelFocus() == 1) add(r::clanMenu[8], openSkill);
  add(r::clanMenu[2], notice);
  add(r::clanMenu[5], upgrade);
  if (role == leader) add(r::clanMenu[4], withdraw);
  add(text(r::playerMenu[10], ": ", GameScr::getAllowClanRequests() ? r::off : r::on), blockRequests);
  GameCanvas::getMenu()->startAt(entries, 3);
}

void askText(const std::string& prompt, int action, int kind) {
  GameCanvas::getInputDlg()->setInfo(prompt, make<Command>(r::agree, GameCanvas::getInstance(), action), kind);
}

void toggleRequests() {
  const bool areShown = !GameScr::getAllowClanRequests();
  GameScr::setAllowClanRequests(areShown);
  RMS::saveInt8(Char::ownChar()->name + "vci", areShown);
}

const Actions rows{{menu, [](auto&) { openMenu(); }},
                   {notice,
                    [](auto&) {
                      askText(r::enterNotice, noticeTyped, TField::INPUT_ANY);
                      GameCanvas::getInputDlg()->field->maxLength = longestNotice;
                    }},
                   {upgrade, [](auto&) { Service::GetCurrent()->upgradeClan(); }},
                   {withdraw, [](auto&) { askText(r::enterXuToWithdraw, amountTyped, TField::INPUT_NUMERIC); }},
                   {openSkill, [](auto&) { Service::GetCurrent()->openClanFeature(); }},
                   {blockRequests, [](auto&) { toggleRequests(); }}};
}  // namespace
