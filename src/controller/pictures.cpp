// Pictures that the client has requested: icons, and monsters when the first one of a kind appears.
#include <set>

#include "base/base.h"
#include "base/guard.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "platform/Image.h"
#include "platform/KavroUtil.h"
#include "requests/commands.h"
#include "tabs/tab.h"
#include "world/SmallImage.h"
#include "world/monsters/Mob.h"
#include "world/monsters/MobTemplate.h"
#include "world/readers.h"

namespace {
// Turns picture messages into images. An icon goes straight to SmallImage with its id, while a
// monster message passes through onPictures(), which checks that its template waits for pictures,
// makes room if memory is low and lets readPictures() fill the template. The readers consume the
// message strictly in sequence, so their order is the message format. The templates serve all
// accounts, so freeing looks at the monsters of each account first.
constexpr int firstWithLayers = 236;

bool sharesOnePicture(int templateId) { return templateId == 98 || templateId == 99; }

Array<int> readSequence(myReader& in) {
  // The length is an unsigned byte, so a sequence has 0 to 255 frames, one byte each.
  const Bytes frames = in.readBytes(in.readUnsignedByte());
  return {frames.begin(), frames.end()};
}

Array<Ref<Image>> readImages(Message& m, int templateId) {
  const int count = m.reader().readUnsignedByte();
  const auto read = [&] { return Image::fromBytes(readByteArray(m)); };
  // The count has been read by now, which moves the reader on to the picture. read() runs once
  // here, and the three entries refer to the same image.
  if (sharesOnePicture(templateId)) return Array<Ref<Image>>(3, read());
  Array<Ref<Image>> images(count);
  for (auto& image : images) image = read();
  return images;
}

// Reads how the frames are composed of parts of one picture.
void readAtlas(myReader& in, MobTemplate& t) {
  t.imageInfos = Array<ImageInfo>(in.readByte());
  for (auto& r : t.imageInfos) {
    r.id = in.readByte();
    for (int* value : {&r.x, &r.y, &r.w, &r.h}) *value = in.readUnsignedByte();
  }
  t.frames = Array<Frame>(in.readShort());
  for (auto& frame : t.frames) {
    // A count of zero or less leaves the frame without pieces.
    for (int pieces = in.readByte(); pieces > 0; pieces--) {
      // Braces evaluate their reads from left to right, so this takes dx, dy and rectId in the
      // order of the message.
      Frame::Piece p{.dx = in.readShort(), .dy = in.readShort(), .rectId = in.readByte()};
      if (t.mobTemplateId >= firstWithLayers) {
        // These two bytes exist only from template 236 on: a piece takes 5 bytes for template 235
        // and 7 for 236. Reading them for a lower id would shift everything after it.
        p.flip = in.readByte();
        p.layer = in.readByte();
      }
      frame.pieces.push_back(p);
    }
  }
}

void readPictures(Message& m, MobTemplate& t) {
  auto& in = m.reader();
  const int flyMode = in.readByte();
  auto images = readImages(m, t.mobTemplateId);
  if (in.readBoolean()) {
    auto moving = readSequence(in);
    Array<Array<int>> attacks(in.readUnsignedByte());
    for (auto& attack : attacks) attack = readSequence(in);
    // Stored only after all sequences have been read, so an error in between leaves the template's
    // old sequences in place.
    t.moveSequence = std::move(moving);
    t.attackSequences = std::move(attacks);
  }
  t.images = std::move(images);
  t.flyMode = flyMode;
  if (in.readInt() >= 1) readAtlas(in, t);
}

// Frees the pictures of monsters that are on no map of the six accounts. They are requested again when needed.
void freeUnusedMobPictures() {
  std::set<int> used;
  // getMobs() answers for the current account, so the ids are collected by running in each tab in
  // turn.
  for (int tab = 0; tab < ClientManager::tabCount; tab++)
    ClientManager::runInTab(tab, [&] {
      for (auto& mob : GameScr::getMobs())
        if (mob) used.insert(mob->templateId);
    });
  for (auto& t : Mob::arrMobTemplate)
    if (t && !used.contains(t->mobTemplateId)) t->images = {};
}

void onPictures(Message& m) {
  const int id = m.reader().readShort();
  const int tab = ClientManager::getCurrentTab() + 1;
  const auto t = Mob::templateAt(id);
  if (Mob::arrMobTemplate.empty()) logError(text("[Pelq][MOB IMAGE] arrMobTemplate NULL TAB=", tab));
  else if (id < 0 || id >= Mob::arrMobTemplate.size())
    logError(
        text("[Pelq][MOB IMAGE] TEMPLATE INVALID TAB=", tab, " TEMPLATE=", id, " MAX=", Mob::arrMobTemplate.size()));
  // The checks above only write to the log; this line is what ends the handling.
  if (!t || t->imagesAskedAt == 0 || Mob::hasImages(id)) return;  // not requested, or already there
  if (Image::isPictureMemoryLow()) freeUnusedMobPictures();
  guard(text("[Pelq][MOB IMAGE ERROR] TAB=", tab, " TEMPLATE=", id, " "), [&] { readPictures(m, *t); });
  // Also runs after a failed read, since guard() returns instead of passing the error on.
  Mob::onImagesReply(id);
  log(text("[Pelq][MOB IMAGE LOADED] TAB=", tab, " TEMPLATE=", id, " COUNT=", t->images.size(),
           " VALID=", Mob::hasImages(id)));
}

void onIcon(Message& m) {
  const int id = m.reader().readInt();
  SmallImage::onServerImage(id, readByteArray(m));
}

const Incoming rows({{Cmd::MobPictures, onPictures}, {Cmd::SmallImage, onIcon}});
}  // namespace
