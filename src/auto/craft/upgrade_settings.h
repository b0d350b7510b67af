#pragma once
// What the automatic upgrade may do: a full screen with three tabs.
void openUpgradeSettings();
