// The tab with the log of the clan's funds. An entry may begin with the code of its colour, "c0" to "c2".
#include <string>
#include <string_view>
#include <vector>

#include "base/text.h"
#include "game/clan/clan_panel.h"
#include "panel/feature_panel.h"
#include "panel/panel_state.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "social/Clan.h"
#include "tabs/tab.h"
#include "ui/Paint.h"
#include "world/SmallImage.h"
#include "world/characters/Char.h"

namespace {
using namespace GameScr;

struct Line {
  int colour;  // the digit of the colour code: 0 to 2
  std::string text;
};
// Keeps the wrapped lines between frames, since wrapping a long log for every paint would be
// wasteful.
struct State {
  std::string log;  // the text from which the lines were made
  int width = 0;
  std::vector<Line> lines;
};

std::vector<Line> wrap(const std::string& log, int width) {
  std::vector<Line> lines;
  for (auto& entry : split(log, "\n")) {
    // "c1abc" gives colour 1 and the text "abc". "c7abc" isn't marked and keeps its whole text in
    // colour 0. The size is tested first because entry[1] is read.
    const bool isMarked = entry.size() > 1 && entry[0] == 'c' && entry[1] >= '0' && entry[1] <= '2';
    const int colour = isMarked ? entry[1] - '0' : 0;
    if (entry.empty()) continue;
    for (auto& line : mFont::style10->splitToArray(std::string_view(entry).substr(isMarked ? 2 : 0), width))
      lines.push_back({colour, line});
  }
  return lines;
}

const std::vector<Line>& lines() {
  auto& s = ::tab<State>();
  const auto own = Char::getClan();
  // Gives the reference below something lasting to refer to when there is no clan, without copying
  // the log when there is one.
  static const std::string none;
  const auto& log = own ? own->log : none;
  // Of the 34, 12 are the margins of the list, 11 the space for the arrow and 11 stay free on the
  // right.
  const int width = getPopupWidth() - 34;
  // Wraps again only if the text or the panel's width has changed.
  if (s.log != log || s.width != width) s = {log, width, wrap(log, width)};
  return s.lines;
}

void paint(mGraphics& g) {
  const auto& all = lines();
  if (all.empty()) return panel::paintNoRows(g, panel::popupArea(), mResources::noInformation);
  const Ref<mFont> fonts[] = {mFont::style10, mFont::style11, mFont::style15};
  panel::rows().place({getPopupX() + 6, getPopupY() + 35, getPopupWidth() - 12, getPopupHeight() - 44}, int(all.size()),
                      Paint::lineHeight);
  panel::rows().paint(g, [&](int row, const Area& place) {
    const auto& line = all[std::size_t(row)];
    // The index is within the three fonts because wrap() produces only 0 to 2.
    fonts[line.colour]->drawString(g, line.text, place.x + 11, place.y, mFont::LEFT);
    if (clan::isChosen(row)) SmallImage::drawSmallImage(g, SmallImage::arrow, place.x + 2, place.y + 2, 0, 0);
  });
}

}  // namespace

const clan::Tab clan::log{paint, [] {}, [] { clan::chooseRow(); }};
