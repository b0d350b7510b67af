#pragma once
// guard() runs a step of the program. If the step throws, guard() logs the error and returns false, and the program
// goes on.
// The tag names the step in the log. Errors with the same tag and account are logged at most once in five seconds. A
// tag that ends with a space is logged as it is; any other is put in brackets, with the number of the current account.
// Any thread.
#include <exception>
#include <string_view>

#include "base/MyVector.h"

void logFailure(std::string_view tag, const std::exception& e);

template <class F>
bool guard(std::string_view tag, F&& f) {
  try {
    f();
    return true;
  } catch (const std::exception& e) {
    logFailure(tag, e);
    return false;
  }
}

// Calls f for each object in the list, each time under its own guard(). f may change the list.
template <class T, class F>
void each(const MyVector<T>& list, std::string_view tag, F&& f) {
  for (auto& e : list.copy())
    if (e) guard(tag, [&] { f(*e); });
}
