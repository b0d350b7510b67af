#pragma once
// Uses passes and scrolls that take the current account's character to another map. Journeys and automatic play use
// them only through here, so that the next one isn't used before the last one has worked or failed.
namespace Passes {
// Uses one from the bag; `choice` is one of the places that it offers. False: not now, or the bag has none.
bool Use(int itemTemplate, int choice = -1);
bool AreRefused();  // true for ten minutes after ten in a row have failed
}  // namespace Passes
