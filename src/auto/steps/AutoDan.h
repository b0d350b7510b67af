#pragma once
// Renews the effects of four pills: always (Preferences::AutoUseDan), or only in fights with players (PkUseDan).
namespace AutoDan {
bool IsEnabled();
bool IsPill(int itemTemplate);
}  // namespace AutoDan
