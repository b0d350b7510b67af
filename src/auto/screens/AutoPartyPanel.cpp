#include "auto/screens/AutoPartyPanel.h"

#include "app/ClientSettings.h"
#include "auto/Handle.h"
#include "auto/own_accounts.h"
#include "auto/steps/party_bonds.h"
#include "auto/steps/party_reunion.h"
#include "base/text.h"
#include "game/people/social_state.h"
#include "requests/Service.h"
#include "tabs/ClientManager.h"
#include "world/Char.h"
#include "world/Party.h"
#include "world/player_name.h"

namespace {
using AutoPartyPanel::Name;
using namespace party;

void forget(const std::string& name) {
  auto& settings = ClientSettings::getPreferences();
  if (isSameName(followed(), name)) settings.PartyRequestEnabled = false;
  stopInviting(name);
  companions().names.erase(name);
  Handle::SaveSettings();
}

// Nor does it belong to who is elsewhere just now: for them it would make the next party at once.
void partFromAll() {
  for (auto& name : std::set(companions().names)) forget(name);
  for (auto& name : invited()) forget(name);
  for (int tab = 0; tab < ClientManager::tabCount; tab++)
    ClientManager::runInTab(tab, [own = Name(Char::ownChar()->name)] {
      if (companions().names.contains(own) || wantsToJoin(own)) forget(own);
    });
  companions() = {};
}

// A friend who leads it has lost his link, and somebody else leads until he is back.
bool isHostAway() {
  const auto name = host();
  return !name.empty() && !isPlayedHere(name) && !isInParty(name);
}

// What the player has joined two of his accounts for stays together, whatever link is lost.
void keepWith(const std::string& leader) {
  const int tab = tabOf(leader), own = ClientManager::getCurrentTab();
  companions().host = tab < 0 ? Name(leader) : "";
  if (tab < 0) return;
  auto& settings = ClientSettings::getPreferences();
  settings.PartyPanelRole = AutoPartyPanel::Member;
  settings.PartyLeaderName = Name(leader);
  settings.PartyRequestEnabled = true;
  Handle::SaveSettings();
  ClientManager::runInTab(tab, [&] {
    const int followed = wanted().PartyRequestEnabled ? tabOf(wanted().PartyLeaderName) : -1;
    if (isLeader() || (followed >= 0 && followed != own)) return;
    ClientSettings::getPreferences().PartyPanelRole = AutoPartyPanel::Leader;
    Handle::SaveSettings();
  });
}
}  // namespace

void AutoPartyPanel::Join(int inviter, const std::string& name) {
  Service::GetCurrent()->acceptPartyInvitation(inviter);
  keepWith(name);
}

void AutoPartyPanel::Decline(int inviter, const std::string& name) {
  Service::GetCurrent()->declinePartyInvitation(inviter);
  if (tabOf(name) >= 0) Part(name);
}

void AutoPartyPanel::Ask(const std::string& leader) {
  Service::GetCurrent()->requestJoinParty(leader);
  keepWith(leader);
}

void AutoPartyPanel::Create() {
  beFounder();
  Service::GetCurrent()->createParty();
}

void AutoPartyPanel::Invite(const std::string& name) {
  if (GameScr::getPartyMembers().isEmpty()) beFounder();  // the server makes one
  Service::GetCurrent()->inviteToParty(name);
}

void AutoPartyPanel::Part(const std::string& name) {
  forget(Name(name));
  const auto own = Char::ownChar()->name;
  if (const int tab = tabOf(name); tab >= 0) return ClientManager::runInTab(tab, [&] { forget(Name(own)); });
  for (int other = 0; other < ClientManager::tabCount; other++)  // he can't take in another account instead
    ClientManager::runInTab(other, [&] { companions().names.erase(Name(name)); });
}

// Whoever of its player's accounts has followed this one goes on with the first that stays.
void AutoPartyPanel::Leave() {
  const auto own = Name(Char::ownChar()->name);
  std::string heir;
  std::vector<int> followers;
  for (auto& member : GameScr::getPartyMembers()) {
    const int tab = member ? tabOf(member->name) : -1;
    if (tab < 0 || tab == ClientManager::getCurrentTab()) continue;
    if (heir.empty()) heir = member->name;
    else
      ClientManager::runInTab(tab, [&] {
        if (wantsToJoin(own)) followers.push_back(tab);
      });
  }
  partFromAll();
  for (int tab : followers) ClientManager::runInTab(tab, [&] { keepWith(heir); });
  leaveForGood();
}

// Its player's others stay with a leader whom one of them follows, has invited or joined, and with who leads in his
// place. They leave a stranger with it, but for the one that is being played.
void AutoPartyPanel::BeExpelled() {
  const auto head = GameScr::getPartyMembers().elementAt(0);
  const auto leader = head ? Name(head->name) : "";
  const auto own = Char::ownChar()->name;
  std::vector<int> others;
  const auto isFriend = [&] { return isSameName(host(), leader) || isInvited(leader) || isHostAway(); };
  bool isNamed = tabOf(leader) >= 0 || isFriend();
  for (int tab : ownCompanions()) {
    if (!isInParty(ClientManager::contextAt(tab)->ownChar->name)) continue;
    others.push_back(tab);
    ClientManager::runInTab(tab, [&] { isNamed |= isFriend(); });
  }
  if (isNamed) return partFromAll();
  // Nor does it follow another member by its party box: he may lead next, and let it in again.
  if (const auto named = followed(); isInParty(named) && tabOf(named) < 0) forget(named);
  if (others.empty()) return void(companions() = {});
  Part(leader);
  for (int tab : others)
    ClientManager::runInTab(tab, [] {
      if (!isPlayerHere()) leaveForGood();
    });
}

std::string AutoPartyPanel::Name(const std::string& typed) {
  const auto name = trim(withoutVipTag(composed(trim(typed))));
  const int tab = tabOf(name);
  return tab < 0 ? name : withoutVipTag(ClientManager::contextAt(tab)->ownChar->name);
}
