#pragma once
// Short menus for the automatic play of the running TAB: whom to slaughter, how to pick up, whom to talk to.
namespace AutoCommand {
void OpenSlaughterMenu();
void OpenLootModeMenu();
void OpenNpcMenu();
}  // namespace AutoCommand
