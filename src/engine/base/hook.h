#pragma once
// Sets a function that a folder declares and calls, though only a folder above it can do the work:
//   inline void (*showHelp)(int page) = nullptr;  // in a header of the lower folder
//   const SetHook hook{showHelp, openHelpPage};   // in the higher one, beside the function
#include <type_traits>

template <class Hook>
struct SetHook {
  SetHook(Hook& hook, std::type_identity_t<Hook> value) { hook = value; }
};
