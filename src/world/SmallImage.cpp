/*
 * Draws icons by id, cut from a sheet if the table has a fitting row, otherwise from a separate
 * picture loaded on demand. For those, getEntry starts fetch, which tries the resource files, then
 * the tab's saved pictures, then asks the server; the reply comes to onServerImage, which starts
 * take to decode and save it. Both routines advance only while update is called. The entries are
 * shared by the tabs and hold pictures of one zoom level, and nothing is drawn until reloadTable
 * has found a table.
 */
#include "world/SmallImage.h"

#include <array>
#include <unordered_map>
#include <unordered_set>

#include "base/routine.h"
#include "base/text.h"
#include "net/Session_ME.h"
#include "platform/Image.h"
#include "platform/ImageLoader.h"
#include "platform/RMS.h"
#include "platform/mGraphics.h"
#include "platform/mSystem.h"
#include "platform/server_tables.h"
#include "port/port.h"
#include "requests/Service.h"
#include "tabs/ClientManager.h"
#include "ui/GameCanvas.h"

namespace {
constexpr int askAgainMs = 60'000, withoutConnectionMs = 5000, unusedMs = 180'000;
constexpr int picturesInAFrame = 4;  // at most this many saved or received pictures are loaded in one frame
constexpr int framesFrom = 35;       // in drawSmallImageFrame(), a taller separate picture consists of three frames

struct IconRow {  // where an icon is in the sheets
  int sheet = 0, x = 0, y = 0, w = 0, h = 0;
};
Array<IconRow> table;
const ServerTables shared{table};
bool hasTable = false;  // no icon is drawn until there is a table
std::array<Ref<Image>, 5> sheets;

std::unordered_map<int, Ref<MyImage>> entries;
// Ids with a running fetch; getEntry doesn't start a second one for them.
std::unordered_set<int> loading;
int entriesZoom = 0;
Routines routines;
int turnFrame = -1, turns = 0;

std::int64_t now() { return mSystem::currentTimeMillis(); }

// The place of an icon in the sheets; null if it is a separate picture.
const IconRow* rowOf(int id) {
  if (id < 0 || id >= table.size()) return nullptr;
  const IconRow& r = table[id];
  // Refuses rows that reloadTable left at zero and sheets that don't exist. Together with the size
  // check below, this keeps drawRegion inside the sheet; a refused icon is loaded as a separate
  // picture.
  if (r.w <= 0 || r.h <= 0 || r.x < 0 || r.y < 0 || r.sheet >= int(sheets.size())) return nullptr;
  const auto& sheet = sheets[std::size_t(r.sheet)];
  return sheet && r.x + r.w <= sheet->getWidth() && r.y + r.h <= sheet->getHeight() ? &r : nullptr;
}

void forgetOtherZooms() {
  // exchange() stores the new zoom level and returns the old one, so the entries are cleared once
  // per change.
  if (std::exchange(entriesZoom, mGraphics::zoomLevel) != mGraphics::zoomLevel) entries.clear();
}

Ref<MyImage> tableEntry(int id) {
  forgetOtherZooms();
  auto& entry = entries[id];
  if (!entry) entry = make<MyImage>(id);
  return entry;
}

// True if the picture is still wanted, and the zoom level hasn't changed since it was requested.
bool isCurrent(const Ref<MyImage>& entry, int zoom) {
  // Comparing the id alone isn't enough: after a purge or a zoom change, the same id can have a
  // new entry.
  const auto it = entries.find(entry->id);
  return zoom == mGraphics::zoomLevel && it != entries.end() && it->second == entry;
}

// If six routines ask in one frame, four get true and the other two must ask again in the next
// frame.
bool takeTurn() {
  const int frame = port::get().host.frame();
  if (std::exchange(turnFrame, frame) != frame) turns = 0;
  return turns++ < picturesInAFrame;
}

// Takes the id out again at whichever co_return the routine ends. Otherwise getEntry would wait
// for it forever.
struct Loading {
  explicit Loading(int id) : id(id) { loading.insert(id); }
  ~Loading() { loading.erase(id); }
  int id;
};

// The parameters are passed by value because the routine goes on after its caller has returned.
Routine fetch(Ref<MyImage> entry, int tab, int zoom) {
  const Loading running(entry->id);
  const auto load = ImageLoader::load(text("res/x", zoom, "/Small", entry->id));
  while (!load->isDone) co_await frames(1);
  // The zoom level may have changed during the wait, and this file was chosen for the old one.
  if (!isCurrent(entry, zoom)) co_return;
  entry->image = load->image;
  while (!entry->image && !takeTurn()) co_await frames(1);
  // Set by the resource file, or by a server reply that came in while this waited for its turn.
  if (entry->image) co_return;
  ClientManager::runInTab(tab, [&] {
    entry->image = Image::fromBytes(RMS::loadRecord(std::to_string(entry->id)));
    if (entry->image) return;
    if (!Session_ME::isCurrentConnected()) {  // not connected: try again after five seconds, not a minute
      // Dates the request 55 seconds back, which leaves 5 of the 60 that getEntry waits.
      entry->lastRequest = now() - askAgainMs + withoutConnectionMs;
      return;
    }
    // Noted before the request goes out, as onServerImage accepts a reply only in the tab named
    // here.
    entry->askedBy = tab;
    Service::GetCurrent()->requestSmallImage(entry->id);
  });
}

Routine take(Ref<MyImage> entry, Array<std::int8_t> file, int tab, int zoom) {
  while (!takeTurn()) co_await frames(1);
  if (!isCurrent(entry, zoom)) co_return;
  ClientManager::runInTab(tab, [&] {
    const auto image = Image::fromBytes(file);
    // Bytes that can't be decoded aren't saved, so a later fetch doesn't find them in the store
    // and asks the server again.
    if (!image) return;
    entry->image = image;
    entry->lastUse = now();
    RMS::savePicture(std::to_string(entry->id), file);
  });
}

void draw(mGraphics& g, int id, int x, int y, int transform, int anchor, int frame) {
  if (id < 0 || !hasTable) return;
  if (const IconRow* r = rowOf(id))
    return g.drawRegion(sheets[std::size_t(r->sheet)], r->x, r->y, r->w, r->h, transform, x, y, anchor);
  // The returned Ref is temporary, but entries holds the object too, so this reference stays valid
  // while drawing.
  const auto& image = SmallImage::getEntry(id)->image;
  if (!image) return;
  int top = 0, height = image->getHeight();
  // A height of 36 gives frames of 12, and frame 2 starts at 24. A picture of 35 or less is drawn
  // whole, as are icons from a sheet, whatever the frame.
  if (frame >= 0 && height > framesFrom) {
    height /= 3;
    top = frame * height;
  }
  g.drawRegion(image, 0, top, image->getWidth(), height, transform, x, y, anchor);
}
}  // namespace

// Counts as used from the start, so that purgeUnused doesn't drop a new entry at once.
MyImage::MyImage() : lastUse(now()) {}

// True once for each request: a second reply, or one that arrives in another tab, is turned away.
bool MyImage::endRequest() {
  if (askedBy != ClientManager::getCurrentTab()) return false;
  askedBy = -1;
  return true;
}

void SmallImage::loadSheets() {
  for (int i = 0; i < int(sheets.size()); i++)  // if a sheet is missing, its icons are loaded one by one
    sheets[std::size_t(i)] = Image::createImage(text("res/x", mGraphics::zoomLevel, "/img/Big", i));
}

void SmallImage::reloadTable() {
  const Bytes record = RMS::loadRecord("tirn_image");
  // Without a usable record, the table loaded before stays in force.
  if (record.size() < 2) return;
  myReader in(record);
  table = Array<IconRow>(std::max(0, in.readShort()));
  hasTable = true;
  constexpr int rowBytes = 9;
  // A row is one byte for the sheet and four shorts, 9 bytes. If the record ends early, the
  // remaining rows stay zero, and rowOf refuses them.
  for (int i = 0; i < table.size() && in.available() >= rowBytes; i++) {
    IconRow& r = table[i];
    r.sheet = in.readUnsignedByte();
    for (int* field : {&r.x, &r.y, &r.w, &r.h}) *field = in.readShort();
  }
}

void SmallImage::drawSmallImage(mGraphics& g, int id, int x, int y, int transform, int anchor) {
  draw(g, id, x, y, transform, anchor, -1);
}

void SmallImage::drawSmallImageFrame(mGraphics& g, int id, int x, int y, int transform, int anchor, int frame) {
  draw(g, id, x, y, transform, anchor, frame);
}

// Asking also starts the loading of a separate picture, through getEntry.
bool SmallImage::isReady(int id) { return id >= 0 && (rowOf(id) || getEntry(id)->image); }

// Unlike isReady, this only looks and loads nothing; 0 means that the height isn't known yet.
int SmallImage::getHeightOf(int id) {
  if (id >= 0 && id < table.size() && table[id].h > 0) return table[id].h;
  const auto it = entries.find(id);
  return it != entries.end() && it->second->image ? it->second->image->getHeight() : 0;
}

Ref<MyImage> SmallImage::getEntry(int id) {
  const auto entry = tableEntry(id);
  // Also renewed while the picture is missing, so an entry that is still being drawn isn't purged.
  entry->lastUse = now();
  if (id < 0 || entry->image || loading.contains(id)) return entry;
  // Drawing comes here again and again, so a missing picture is requested at the first call and
  // then at most once a minute.
  if (entry->lastRequest == 0 || entry->lastUse - entry->lastRequest >= askAgainMs) {
    entry->lastRequest = entry->lastUse;
    routines.start(fetch(entry, ClientManager::getCurrentTab(), mGraphics::zoomLevel));
  }
  return entry;
}

void SmallImage::onServerImage(int id, const Array<std::int8_t>& file) {
  const auto it = entries.find(id);
  if (it == entries.end() || !it->second->endRequest()) return;
  // Restarts the minute, so that getEntry doesn't request the picture again while take waits for
  // its turn.
  it->second->lastRequest = now();
  routines.start(take(it->second, file, ClientManager::getCurrentTab(), mGraphics::zoomLevel));
}

void SmallImage::update() {
  // Runs first, so that a load finished here can be picked up by its fetch in the same call.
  ImageLoader::update();
  routines.step();
}

// A routine still working on a purged entry holds its own Ref, and isCurrent then tells it to
// stop.
void SmallImage::purgeUnused() {
  std::erase_if(entries, [limit = now() - unusedMs](auto& e) { return e.second->lastUse < limit; });
}
