// A voice message in a conversation: its text or length, and a loudspeaker that moves while it is played.
#include "base/text.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "social/ChatManager.h"
#include "social/VoiceChatData.h"
#include "social/messages/rich_text.h"
#include "social/messages/views.h"
#include "social/voice/VoiceChat.h"
#include "ui/GameCanvas.h"
#include "ui/hud_images.h"

namespace {
constexpr int speakerRoom = 14, widestLabel = 120;
constexpr int frames = 4, ticksPerFrame = 4;
HudImage speakers[frames]{HudImage("/hd/speaker-0"), HudImage("/hd/speaker-1"), HudImage("/hd/speaker-2"),
                          HudImage("/hd/speaker-3")};

// The text of the message if it has one, otherwise its length in seconds. width() and paint() both
// use this shortened label, so the measured bubble fits what is drawn.
std::string label(const ChatMessage& message) {
  const auto said = message.text.empty() ? text(message.voice->getSeconds(), '"') : message.text;
  return TinNhan::FitWithEllipsis(said, *mFont::style27, widestLabel);
}

int width(const ChatMessage& message) { return mFont::style27->getWidth(label(message)) + speakerRoom; }

void paint(mGraphics& g, const ChatMessage& message, int x, int y, bool isOwn) {
  // While playing, each picture stays for 4 ticks, so a round takes 16. Otherwise the last picture
  // is shown.
  const int frame = VoiceChat::IsPlaying(*message.voice) ? GameCanvas::gameTick / ticksPerFrame % frames : frames - 1;
  // This is the centre of the loudspeaker, right of the text in own messages and left of it in
  // others. An own label 60 wide at x = 100 gives 100 + 74 - 7 = 167.
  const int speakerX = isOwn ? x + width(message) - speakerRoom / 2 : x + speakerRoom / 2 - 2;
  constexpr int mirrored = 2;
  const Ref<Image>& speaker = speakers[frame];
  g.drawRegion(speaker, 0, 0, mGraphics::getImageWidth(speaker), mGraphics::getImageHeight(speaker),
               isOwn ? mirrored : 0, speakerX, y + 7, mGraphics::CENTER);
  mFont::style27->drawString(g, label(message), isOwn ? x : x + speakerRoom, y, mFont::LEFT);
}

// The first function selects the messages with a voice, which the other functions here rely on
// when they dereference it.
const MessageKinds rows{{[](const ChatMessage& message) { return bool(message.voice); }, width, paint,
                         [](const Ref<ChatMessage>& message) { VoiceChat::TogglePlay(message->voice); }}};
}  // namespace
