#pragma once
// One table of the rankings: reads it from the server's message and paints it.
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
  int tab = -1, subTab = -1;  // the tab and sub-tab of the table; -1 if the server hasn't sent them
  bool isHidden = false;      // the server hides the values
  std::vector<std::string> columns;
  std::vector<RankingRow> rows;

  static RankingPage read(myReader& in);  // throws if the message is damaged
};

// Indexes of the tabs whose tables are painted differently from the rest.
enum RankingTab { BestFighters = 1, Clans = 2, GreatBattle = 4, Accumulated = 5 };

void paintRankingHead(mGraphics& g, const RankingPage& page, int tab, int subTab, const Area& table);
void paintRankingRow(mGraphics& g, const RankingPage& page, int row, int tab, int subTab, const Area& place);
