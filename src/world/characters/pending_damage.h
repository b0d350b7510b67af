#pragma once
// Attacks on the player's character that haven't arrived yet. The server subtracts the damage when it announces an
// attack; the HP on the screen fall when the attack arrives. If the server sends the HP in between, the damage is
// already subtracted from them, so the arrival mustn't subtract it again. For the current account.
class Char;

void addPendingDamage(int hpLoss);
int takePendingDamage(int hpLoss);  // returns how much must still be subtracted from the HP on the screen
void applyPendingDamage();          // call when the map is left: subtracts all pending damage at once
void setHp(Char& c, int hp);        // also forgets the pending damage if `c` is the player's character
