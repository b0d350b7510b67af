#pragma once
// State of a TAB. A feature keeps its state in a struct of its own .cpp and reaches it with tab<State>(): made on first
// use, and it never moves. How long it keeps its values, the struct says itself:
//   nothing                                           set back to its defaults at the return to login
//   enum { outlivesLogin };                           kept (backgrounds, shop lists, the chosen server)
//   enum { endsWithCharacter };                       set back also when the TAB forgets its character (resetSkills)
// A feature with some of each has a struct for each. One that has more to do than forget declares `void reset()`, which
// is then called instead.
//
// A getter and its setter are one row, both names in full:
//   #define TRADE_STATE(ROW) ROW(bool, getIsTradePanel, setIsTradePanel, open, false)      in the header
//   namespace GameScr { TRADE_STATE(TAB_DECLARE) }
//   namespace { struct State { TRADE_STATE(TAB_FIELD) }; }                                 in the .cpp
//   namespace GameScr { TRADE_STATE(TAB_DEFINE) }
// A type with a comma needs a name of its own first.
#include "base/routine.h"
#include "tabs/ClientManager.h"

template <class T>
T& tab() {
  return ClientManager::currentContext().state<T>();
}

inline void start(Routine r) { ClientManager::currentContext().routines.start(std::move(r)); }

#define TAB_DECLARE(T, get, set, field, init) \
  T get();                                    \
  void set(T value);
#define TAB_FIELD(T, get, set, field, init) T field = init;
#define TAB_DEFINE(T, get, set, field, init) \
  T get() { return tab<State>().field; }     \
  void set(T value) { tab<State>().field = std::move(value); }
