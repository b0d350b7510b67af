#pragma once
// The player's actions come before automatic play. The step AutoStep::PlayerActive decides if the player is acting, and
// tells the other features by Moment::PlayerActive in each such tick. The player is acting
// - while moving the character;
// - until a minute has passed without input, if an NPC's menu is open, if something is open that automatic play would
//   close or spoil, or if the player has led the character away from its hunt;
// - until ten minutes have passed without input, if a trade is open.
// The open bag counts only in the shown account.
// While the player is acting, the character doesn't hunt or travel. It still drinks and eats. If the player isn't
// moving it, it also defends itself and keeps away from dangerous monsters.
void PauseForPlayer();      // call when the player moves the character by a chat command, a menu or a map
void ResumeAutoPlay();      // call when a mode starts, so that it may act at once
void RememberPlayersMap();  // call once a tick, after the steps of automatic play
