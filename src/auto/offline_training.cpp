/*
 * Sends the setting and its hours in one request, even when the setting is off; 0 hours become 1,
 * and 100 become 72.
 */
#include "auto/offline_training.h"

#include <algorithm>

#include "net/Session_ME.h"
#include "requests/Service.h"
#include "settings/ClientSettings.h"

void SendOfflineTraining() {
  constexpr int longestHours = 72;
  const auto& settings = ClientSettings::getPreferences();
  if (Session_ME::isCurrentConnected())
    Service::GetCurrent()->setOfflineTraining(settings.AutoOffline,
                                              std::clamp(settings.AutoOfflineHours, 1, longestHours));
}
