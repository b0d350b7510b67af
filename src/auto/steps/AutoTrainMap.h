#pragma once
// Takes the running TAB's character to the map where the player wants it to train, before its mode begins there.
// Preferences: TrainMapEnabled, TrainMapId and TrainZoneId, -1: none chosen.
namespace AutoTrainMap {
void TellOfReturn();  // why it doesn't stay where its player has it begin, or has sent it
void Cancel();        // after another choice
}  // namespace AutoTrainMap
