#pragma once
// The state of a feature, separate for each account. The feature declares a struct in its .cpp, and tab<State>()
// returns the one of the current account. It is created on first use and never moves. An enum in the struct says how
// long its values are kept before they are reset to their defaults:
//   without an enum                                   until the account leaves the game or changes its character;
//                                                     kept after a lost connection
//   enum { outlivesLogin };                           always kept (settings, backgrounds, the chosen server)
//   enum { endsWithCharacter };                       until the character leaves the game, also by a lost connection
// If some values must be kept longer than others, use several structs. If a reset must do more than restore the
// defaults, give the struct a function `void reset()`; it is called instead.
//
// To give values a getter and a setter, list them in rows of type, getter, setter, field and first value:
//   #define TRADE_STATE(ROW) ROW(int, getTradeMyXu, setTradeMyXu, myXu, 0)                 in the header
//   namespace GameScr { TRADE_STATE(TAB_DECLARE) }
//   namespace { struct State { TRADE_STATE(TAB_FIELD) }; }                                 in the .cpp
//   namespace GameScr { TRADE_STATE(TAB_DEFINE) }
// If a type contains a comma, name it with `using` first, because the macro would split it there.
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
