#pragma once
// Called whenever another account becomes the current one. The game uses it to exchange the tables that differ between
// servers.
extern void (*onCurrentTabChanged)();  // main thread; null if not needed
