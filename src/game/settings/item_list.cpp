#include "game/settings/item_list.h"

#include "ui/InfoMe.h"

void GameScr::openAutoUseList() { InfoMe::showSystemMessage("..."); }
