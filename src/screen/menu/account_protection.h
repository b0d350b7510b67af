#pragma once
// The menu that protects the current account with a code.
namespace GameScr {
void openAccountProtection();
}
