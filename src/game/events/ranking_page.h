#pragma once
// One table of the rankings: what the server sends of it, and how it is drawn.
#include <string>
#include <vector>

#include "ui/area.h"

class mGraphics;
class myReader;

struct RankingRow {
  int rank = 0, id = -1, classId = 0;
  std::string name, text1, text2, text3, power;
  bool isOwn = false;
};

struct RankingPage {
  int tab = -1, subTab = -1;  // that it was sent for, when it says so
  bool isHidden = false;      // the server keeps the values to itself
  std::vector<std::string> columns;
  std::vector<RankingRow> rows;

  static RankingPage read(myReader& in);  // throws when it doesn't fit together
};

// The tables that differ from the others, by the index of their tab.
enum RankingTab { BestFighters = 1, Clans = 2, GreatBattle = 4, Accumulated = 5 };

void paintRankingHead(mGraphics& g, const RankingPage& page, int tab, int subTab, const Area& table);
void paintRankingRow(mGraphics& g, const RankingPage& page, int row, int tab, int subTab, const Area& place);
