#pragma once
// Takes the running TAB's character to the map where the player wants it to train, before its mode begins there.
// Preferences: TrainMapEnabled, TrainMapId and TrainZoneId, -1: none chosen.
namespace AutoTrainMap {
void TellOfReturn();  // its player has sent it elsewhere: why it doesn't stay there
void Cancel();        // after another choice
}  // namespace AutoTrainMap
