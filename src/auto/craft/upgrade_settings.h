#pragma once
// The settings of the automatic upgrade: a full screen with three tabs.
void openUpgradeSettings();
