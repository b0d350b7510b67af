// Results of a cave or an event, with a reward that the player can claim.
#include "base/text.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/Panel.h"
#include "panel/info_box.h"
#include "platform/KavroUtil.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "requests/commands.h"
#include "ui/Command.h"

namespace {
// Turns two server messages into info boxes: the numbers of a cave run, and a text that comes
// ready from the server. Each handler reads its fields in the order of the message, then asks
// claimKey() for the command that sends the claim and closes the panels. The template parameter
// fixes which request that is, so the lambda needs no capture. The table at the end ties the
// handlers to their commands.
template <void (Service::*claim)()>
Ref<Command> claimKey(bool isOffered) {
  if (!isOffered) return nullptr;
  return make<Command>(mResources::claimReward, [] {
    ((*Service::GetCurrent()).*claim)();
    GameScr::closeAllPanels();
  });
}

// Shows what the party has achieved in a cave.
void onRating(Message& m) {
  auto& in = m.reader();
  const int points = in.readShort(), seconds = in.readShort(), spirit = in.readByte(), chests = in.readShort();
  // With no points, the other values are ignored and the box gets no claim command.
  if (points == 0)
    return GameScr::showInfoBox(mResources::rating, std::string(10, ' ') + mResources::noInformation, false);
  const auto time = seconds == 0 ? mResources::notCompleted
                                 : text(mResources::completionTime, ": ", KavroUtil::formatDuration(seconds));
  GameScr::showInfoBox(mResources::rating,
                       text(mResources::accumulated, ": ", points, "\n\n", time, "\n\n", mResources::teamSpirit, ": ",
                            spirit, "\n\n", mResources::claimReward, ": ", chests, " ", mResources::caveChest, "\n\n"),
                       false, claimKey<&Service::claimEvaluationReward>(chests >= 1));
}

void onResult(Message& m) {
  // Read the text in its own statement. The flag follows it in the message, and C++ doesn't fix
  // the order in which arguments are evaluated.
  const auto result = m.reader().readUTF();
  GameScr::showInfoBox(mResources::result, result, false,
                       claimKey<&Service::claimResultReward>(m.reader().readBoolean()));
}

const Incoming rows({{Cmd::Rating, onRating}, {Cmd::Result, onResult}});
}  // namespace
