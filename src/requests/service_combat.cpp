/*
 * Sends the choice of skills and targets, the spending of points and the PK mode. Waiting for the
 * reply to spent points is left to the caller.
 */
#include "requests/request.h"

using namespace request;

void Service::selectSkill(int skillTemplate) { send(Cmd::SelectSkill, i16(skillTemplate)); }
void Service::useSkillOnChar(int charId) { send(Cmd::SkillOnPlayer, i32(charId)); }
void Service::focusMob(int mobIndex) { send(Cmd::FocusMob, i8(mobIndex)); }
void Service::giveCandy(int mobTemplate) { send(Cmd::GiveCandy, i16(mobTemplate)); }

void Service::addPotentialPoints(int stat, int amount) { send(Cmd::PotentialPoints, i8(stat), i16(amount)); }
// The amount has 8 bits here but 16 in addPotentialPoints(): 256 would arrive as 0.
void Service::addSkillPoints(int skillTemplate, int amount) { send(Cmd::SkillPoints, i16(skillTemplate), i8(amount)); }
void Service::setPkMode(int mode) { send(Cmd::PkMode, i8(mode)); }
