#pragma once
// Tables whose contents depend on the TAB that is being worked for: they are exchanged whenever that changes.
extern void (*onWorkingTab)();  // main thread; null as long as nobody needs it
