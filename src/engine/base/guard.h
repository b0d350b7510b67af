#pragma once
// One failing step ends alone: guard() catches it, logs it and says whether the step went well. Repeats of one tag in
// one TAB are logged at most once in five seconds; a tag that ends in a blank begins the line as it stands. Nothing
// else in the program catches everything.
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

// Every element of a list under a guard of its own. Walks a copy, so that elements may leave.
template <class T, class F>
void each(const MyVector<T>& list, std::string_view tag, F&& f) {
  for (auto& e : list.copy())
    if (e) guard(tag, [&] { f(*e); });
}
