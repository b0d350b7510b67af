#pragma once
// Keeps the effects of four pills going: always (Preferences::AutoUseDan) or while players fight (PkUseDan).
namespace AutoDan {
bool IsEnabled();
bool IsPill(int itemTemplate);
}  // namespace AutoDan
