#pragma once
// Passes into special areas and scrolls, whoever needs one: the running TAB uses the next when the last has taken the
// character somewhere, or has had its time for that.
namespace Passes {
bool Use(int itemTemplate, int choice = -1);  // among the places it offers. False: not now, or the bag has none
bool AreRefused();                            // ten in a row have led nowhere: for a while it goes without
}  // namespace Passes
