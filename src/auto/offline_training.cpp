#include "auto/offline_training.h"

#include <algorithm>

#include "app/ClientSettings.h"
#include "net/Session_ME.h"
#include "requests/Service.h"

void TellOfflineTraining() {
  constexpr int longestHours = 72;
  const auto& wanted = ClientSettings::getPreferences();
  if (Session_ME::isCurrentConnected())
    Service::GetCurrent()->setOfflineTraining(wanted.AutoOffline, std::clamp(wanted.AutoOfflineHours, 1, longestHours));
}
