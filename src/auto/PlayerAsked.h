#pragma once
// Whether the running TAB's player is being asked something now, so that the automatic play had better not begin
// anything that would disturb the answer. A notice is no question, nor is what nobody has answered for long: then the
// player isn't there. Steps ask this, never for a dialog.
bool IsPlayerAsked();

// Somebody has touched a key or the mouse within a minute: a panel that is open is in use.
bool IsPlayerThere();

// He walks the character himself or is talking to a townsman, or is about to talk or to fetch something.
bool IsPlayerSteering();
void LeaveToPlayer();  // for a moment: he moves it by a line or a menu

// He has taken it to a village himself, or on foot to another map, though it hunts: it stays until he has touched
// nothing for a minute, or sends it hunting again.
void BeginErrand();
bool IsPlayerOnErrand();
void EndErrand();  // he has called it to the hunt

// He is at the settings: what he has ticked by mistake there has cost him nothing yet.
bool IsPlayerSetting();
