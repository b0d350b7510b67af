#pragma once
// The messages of one conversation as bubbles: other players at the left, the player at the right, notices of the game
// without a frame. Bubbles are made once and kept while the conversation is shown. Coordinates count from the top left
// corner of the conversation.
#include <vector>

#include "base/ref.h"
#include "social/messages/rich_text.h"
#include "ui/area.h"

class ChatTab;
class Image;
struct ChatMessage;

namespace TinNhan {
struct Bubble {
  Ref<ChatMessage> message;
  std::vector<TextLine> lines;  // empty for a message that isn't text, see MessageKinds
  bool isOwn = false, isNotice = false;
  std::string name;
  Ref<Image> avatar;
  int level = 0;
  int top = 0, height = 0;
  Area frame, portrait;
  int textX = 0, textY = 0;
};

class Bubbles {
 public:
  // Adds new messages and drops removed ones. Returns by how many pixels the remaining bubbles have moved up.
  int update(const Ref<ChatTab>& conversation, int width);
  const std::vector<Bubble>& all() const { return all_; }
  int height() const { return all_.empty() ? 0 : all_.back().top + all_.back().height; }

 private:
  Ref<ChatTab> conversation_;
  int width_ = 0;
  std::vector<Bubble> all_;
};

void PaintBubble(mGraphics& g, const Bubble& bubble);
const Piece* FindPiece(const Bubble& bubble, int x, int y);  // the piece of text at this point, or null
}  // namespace TinNhan
