#pragma once
// Uses passes and scrolls that take the current account's character to another map. Journeys and automatic play use
// these items only through here, so that no item is used before the last one has worked or timed out.
namespace Passes {
// Uses one item of this template from the bag; `choice` is one of the places that it offers. False: the item can't be
// used now, or the bag has none.
bool Use(int itemTemplate, int choice = -1);
bool AreRefused();  // true for ten minutes after ten uses in a row have failed
}  // namespace Passes
