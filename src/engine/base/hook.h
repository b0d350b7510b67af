#pragma once
// Lets a folder call a function of a higher folder. The lower folder declares a pointer, and the higher one sets it:
//   inline void (*showHelp)(int page) = nullptr;  // in a header of the lower folder
//   const SetHook hook{showHelp, openHelpPage};   // in the higher folder, beside openHelpPage()
#include <type_traits>

template <class Hook>
struct SetHook {
  SetHook(Hook& hook, std::type_identity_t<Hook> value) { hook = value; }
};
