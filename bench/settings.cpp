// The settings of one account, saved and read back.
#include <benchmark/benchmark.h>

#include "port/fake/machine.h"
#include "settings/ClientSettings.h"
#include "tabs/ClientManager.h"

namespace {
// Each iteration changes one preference, saves the settings and loads them again, on a fake
// machine whose tabs are set up first.
void settingsSavedAndLoaded(benchmark::State& state) {
  FakeMachine machine;
  ClientManager::initTabs();
  for (auto _ : state) {
    // The changed value keeps two saves in a row from being identical.
    ClientSettings::getPreferences().aHpValue++;
    ClientSettings::save();
    ClientSettings::load();
  }
  state.SetItemsProcessed(state.iterations());
}
BENCHMARK(settingsSavedAndLoaded)->Unit(benchmark::kMicrosecond);
}  // namespace
