#pragma once
// The player's actions come before automatic play. The step AutoStep::PlayerActive decides if the player is acting, and
// tells the other features by Moment::PlayerActive in each such tick.
// The player is acting while moving the character. Three more cases count until there was no input for a minute: the
// player reads an NPC's menu, something is open that automatic play would close or spoil, or the player has led the
// character away from its hunt. An open trade counts until there was no input for ten minutes, the open bag of a
// background account for three seconds.
// While the player is acting, the character doesn't hunt or travel. It still drinks and eats, and defends itself if the
// player isn't moving it.
void PauseForPlayer();  // call when the player moves the character by a chat command, a menu or a map
void ResumeAutoPlay();  // call when a mode starts, so that it may act at once
