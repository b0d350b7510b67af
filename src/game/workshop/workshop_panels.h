#pragma once
// Tells which workshop the current account has open.
namespace GameScr {
bool getIsUpgradePanel();
void setIsUpgradeWithGold(bool isWithGold);  // true: upgrades cost more and succeed more often
bool getIsStoneRefinePanel();
bool getIsEssenceRefinePanel();  // refines crystals
bool getIsSplitStonePanel();
}  // namespace GameScr
