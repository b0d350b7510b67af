#pragma once
// Blows that are still under way to the running TAB's character: the server has counted them when it tells of them, the
// hit points on the screen fall when they arrive. A number from the server has them in it already.
class Char;

void announceBlow(int hpLoss);
int landBlow(int hpLoss);     // what of it the hit points on the screen don't know yet
void landAllBlows();          // nobody sees them arrive any more
void setHp(Char& c, int hp);  // as the server says
