#pragma once
// Hunts with the clone instead of the own body (Preferences::AutoCloneFarm): when the clone is gone, it is called again
// and goes back to where it hunted.
namespace AutoCloneReturn {
bool IsActive();  // calls it or brings it back
}
