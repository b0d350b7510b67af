#pragma once
// Keeps the current account in a party, as set in the HUD's party box: a leader invites the names that are ticked
// there, a member joins the ticked leader. If both are accounts of this window, a tick in the leader's box is enough;
// while they hunt together, no tick is needed. After a lost connection, the party comes together again.
// If the player leaves the party, or its leader removes the account, the account stays out until the player brings it
// into a party again or uses the box. The leader's box then loses the tick for a removed member.
// The box is saved in the Preferences PartyPanelRole, PartyInviteNames, PartyInviteEnabled, PartyLeaderName and
// PartyRequestEnabled.
#include <string>

namespace AutoParty {
enum Role { Leader, Member };
constexpr int places = 6;

// Call it when the player uses the party box. The account then joins parties again, but waits for waitMs first, because
// a half-typed name could be another player's.
void OnBoxUsed(int waitMs);

// Call it when the server reports an invitation. True: accepted automatically, so don't ask the player.
bool OnInvitation(int inviter, const std::string& name);
}  // namespace AutoParty
