#pragma once
// Names of modes without steps of their own: starting one only switches the running TAB's automatic play on, and what
// ran before goes on.
#include "Functions/Auto/auto_state.h"

template <int>
struct NamedMode {
  static bool IsEnabled() { return Handle::IsEnabled(); }
  static void SetEnabled(bool on) { Handle::SetEnabled(on); }
  static void Start() { SetEnabled(true); }
};
using As20 = NamedMode<0>;
using As20S = NamedMode<1>;
using AutoChoBoss = NamedMode<2>;
using AutoDanhPK = NamedMode<3>;
using AutoDanhVong = NamedMode<4>;
using AutoNextMap = NamedMode<5>;
using AutoTuDanh = NamedMode<6>;
using AutoDelItem = NamedMode<7>;
using AutoGiaoDo = NamedMode<8>;
using AutoHd9x = NamedMode<9>;
using AutoLogin = NamedMode<10>;
using AutoMoAll = NamedMode<11>;
using AutoNPC = NamedMode<12>;
using AutoPKAm = NamedMode<13>;
using AutoPKBoss = NamedMode<14>;
using AutoSell = NamedMode<15>;
using AutoSellPro = NamedMode<16>;
using AutoStanima = NamedMode<17>;
using AutoTraNV = NamedMode<18>;
