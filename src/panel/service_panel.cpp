/*
 * Runs panels whose content is blocks of item cells, from the description in their
 * ServicePanel::Kind. Focus 0 is the title and focus n is block n - 1, while the item selection is
 * a cell within that block. Keys and taps end in selectPanelCell() or showPanelSide(), which
 * change this shared selection and renew the soft keys; painting only reads it. On a panel with
 * exactly two sides, the second one shows the character's bag as a single scrolled block instead
 * of the panel's own blocks.
 */
#include "panel/service_panel.h"

#include <algorithm>
#include <cstdlib>
#include <utility>
#include <vector>

#include "base/text.h"
#include "panel/GameScr.h"
#include "panel/Panel.h"
#include "panel/items/item_cells.h"
#include "panel/items/item_info.h"
#include "panel/panel_frame.h"
#include "panel/panel_state.h"
#include "panel/soft_keys.h"
#include "platform/Sound.h"
#include "platform/mFont.h"
#include "platform/mGraphics.h"
#include "platform/mResources.h"
#include "ui/Command.h"
#include "ui/GameCanvas.h"
#include "ui/Paint.h"
#include "ui/Scroll.h"
#include "ui/area.h"
#include "ui/direction_keys.h"
#include "world/characters/Char.h"
#include "world/items/Item.h"

namespace {
using namespace GameScr;
using Block = ServicePanel::Block;
using Kind = ServicePanel::Kind;

constexpr int fewestCells = 30;
constexpr int arrowRange = 80;  // how far from the title's middle a tap still counts for its arrows

// Null if no service panel is open. handle(), paint() and updateKeys() use the result unchecked,
// so they may only run while one is open.
const Kind* openKind() {
  const auto panel = Panel::opened<ServicePanel>();
  return panel ? &panel->kind : nullptr;
}

int countSides(const Kind& panel) { return panel.titles()->size(); }

// ---- Cells
std::vector<Block> shownBlocks(const Kind& panel) {
  // Asked for anew at each use, because the blocks depend on the side that is shown and on the
  // items at that moment.
  if (!isBagSide()) return panel.blocks();
  return {{.columns = getGridColumns(), .items = Char::ownChar()->bag, .isScrolled = true}};
}

int countCells(const Block& block) {
  if (!block.isScrolled) return block.columns * block.rows;
  // Fills the last row and shows at least 30 cells: 32 items in 6 columns give 37 / 6 * 6 = 36
  // cells. So there can be more cells than items.
  return std::max(fewestCells, (block.items.size() + block.columns - 1) / block.columns * block.columns);
}

Ref<Item> itemIn(const Block& block, int cell) {
  // Cells behind the last item are treated like empty ones, so callers only have to check for
  // null.
  return cell >= 0 && cell < block.items.size() ? block.items[cell] : nullptr;
}

Area cellArea(const Block& block, int cell) {
  // In 6 columns, cell 8 is in column 2 of row 1. The gap separates columns only; rows touch each
  // other.
  return {getPopupX() + block.x + cell % block.columns * (cellSize + block.gap),
          getPopupY() + block.y + cell / block.columns * cellSize, cellSize, cellSize};
}

// ---- Keys
void moveAlongTitle() {
  if (keys::takeDown()) selectPanelCell(0);
  else if (keys::takeLeft()) showPanelSide(getPanelTab() - 1);
  else if (keys::takeRight()) showPanelSide(getPanelTab() + 1);
}

struct Selection {
  int focus, cell;
};

// Leads to the next or previous cell, or from the edge of a block into the block beside it.
Selection cellBeside(const std::vector<Block>& blocks, Selection from, int step) {
  const auto& block = blocks[std::size_t(from.focus - 1)];
  const int column = from.cell % block.columns, row = from.cell / block.columns, count = countCells(block);
  const int next = from.focus + step;
  // The edge is the last column for a step to the right and the first for one to the left.
  const bool isAtEdge = column == (step > 0 ? block.columns - 1 : 0);
  if (isAtEdge && next >= 1 && next <= int(blocks.size())) {
    const auto& neighbour = blocks[std::size_t(next - 1)];
    // Only a block at the same height counts as beside this one. The row is kept: from cell 5 of a
    // block with 3 columns (row 1), a step right into one with 2 columns leads to cell 1 * 2 + 0 =
    // 2.
    if (neighbour.y == block.y) return {next, row * neighbour.columns + (step > 0 ? 0 : neighbour.columns - 1)};
  }
  // Otherwise the step runs on through the rows and wraps around the block. Adding count keeps the
  // value from going negative: left from cell 0 of 30 leads to 29.
  return {from.focus, (from.cell + step + count) % count};
}

// Leads to the row below or above. After the last row of a block comes the next block below; before the first row, the
// block above or the title.
Selection cellAboveOrBelow(const std::vector<Block>& blocks, Selection from, int step) {
  const auto& block = blocks[std::size_t(from.focus - 1)];
  const int cell = from.cell + step * block.columns;
  if (cell >= 0 && cell < countCells(block)) return {from.focus, cell};
  // Skips blocks at the same height, since those lie beside this one. The new block is entered at
  // its first cell.
  for (int focus = from.focus + step; focus >= 1 && focus <= int(blocks.size()); focus += step)
    if (blocks[std::size_t(focus - 1)].y != block.y) return {focus, 0};
  // Below the last block the selection stays; above the first it goes to the title, which is focus
  // 0.
  return step > 0 ? from : Selection{0, 0};
}

void moveInCells(const std::vector<Block>& blocks) {
  // The stored selection may not fit the blocks, as with a cell of -1 or a focus beyond the last
  // block, so it is limited first. Without any blocks the focus becomes 0 and nothing moves.
  const Selection from{std::min(getPanelFocus(), int(blocks.size())), std::max(getItemSelect(), 0)};
  if (from.focus < 1) return;
  Selection to = from;
  if (keys::takeLeft()) to = cellBeside(blocks, from, -1);
  else if (keys::takeRight()) to = cellBeside(blocks, from, 1);
  else if (keys::takeDown()) to = cellAboveOrBelow(blocks, from, 1);
  else if (keys::takeUp()) to = cellAboveOrBelow(blocks, from, -1);
  else return;
  selectPanelCell(to.cell, to.focus);
  // Scrolls to the row of the new cell, so that moving by keys can't leave the selection out of
  // view: cell 14 of 6 columns is in row 2.
  if (blocks.front().isScrolled) getPanelScroll().moveTo(to.cell / getGridColumns() * getPanelScroll().itemSize);
}

// ---- Taps
int tappedSide(const Kind& panel) {
  const int side = getPanelTab(), fromMiddle = GameCanvas::px() - getPopupX() - getPopupWidth() / 2;
  // The tabs of such a panel are told apart by the popup's halves: left is side 0, right is side
  // 1.
  if (panel.hasTabs) return fromMiddle < 0 ? 0 : 1;
  if (countSides(panel) > 2) {
    const int tapped = tappedPanelTab(countSides(panel));
    return tapped < 0 ? side : tapped;
  }
  if (std::abs(fromMiddle) > arrowRange) return side;
  // May give -1 or the number of sides; showPanelSide() wraps both around.
  return fromMiddle < 0 ? side - 1 : side + 1;
}

bool tapTitle(const Kind& panel) {
  if (!titleStrip().isTapped()) return false;
  const int side = tappedSide(panel);
  if (side != getPanelTab()) showPanelSide(side), Sound::click();
  // The tap is used up even if the side stays the same, so nothing below the title reacts to it.
  GameCanvas::clearPointer();
  return true;
}

void tapGrid(const Block& grid) {
  const auto touch = getPanelScroll().updateKey();
  if (!touch.isDowning && !touch.isFinish) return;
  if (touch.selected < 0 || touch.selected >= countCells(grid)) return;
  // Selecting the same cell again would repeat the sound and rebuild the keys while the finger
  // rests on it. With the focus on the title, the cell isn't really selected yet, so the tap
  // counts.
  if (touch.selected == getItemSelect() && getPanelFocus() > 0) return;
  selectPanelCell(touch.selected);
  Sound::click();
}

void tapCells(const std::vector<Block>& blocks) {
  for (int i = 0; i < int(blocks.size()); i++)
    for (int cell = 0; cell < countCells(blocks[std::size_t(i)]); cell++) {
      if (!cellArea(blocks[std::size_t(i)], cell).isTapped()) continue;
      // Block i has focus i + 1, because 0 is the title.
      selectPanelCell(cell, i + 1);
      Sound::click();
      return GameCanvas::clearPointer();
    }
}

void handle() {
  const auto& panel = *openKind();
  // The panel's own handler comes first and can end the handling by returning true. A tap on the
  // title also ends it, before keys or cells are looked at.
  if ((panel.handle && panel.handle()) || tapTitle(panel)) return;
  if (getPanelFocus() == 0) moveAlongTitle();
  else moveInCells(shownBlocks(panel));
  if (getIsItemInfoOpen()) getDetailScroll().updateKey();
  // Fetched again, because the keys may just have switched to the other side with other blocks.
  const auto blocks = shownBlocks(panel);
  if (!blocks.empty() && blocks.front().isScrolled) tapGrid(blocks.front());
  else tapCells(blocks);
}

// ---- Painting
void paintBlock(mGraphics& g, const Block& block, int selected) {
  const auto first = cellArea(block, 0), last = cellArea(block, countCells(block) - 1);
  g.setColor(block.backColor);
  // Cells without gaps get one common background with a border. With gaps, only the cells
  // themselves are filled, so the frame shows between them.
  if (block.gap == 0)
    g.fillRect(first.x - 1, first.y - 1, last.x - first.x + cellSize + 3, last.y - first.y + cellSize + 3);
  for (int cell = 0; cell < countCells(block); cell++) {
    const auto area = cellArea(block, cell);
    g.setColor(block.backColor);
    g.fillRect(area.x, area.y, cellSize, cellSize);
    paintEmptyCell(g, area.x, area.y);
    const auto item = itemIn(block, cell);
    if (!item) continue;
    paintItemCell(g, item, area.x, area.y);
    if (item->quantity > 1 && block.hasCounts)
      mFont::style17->drawString(g, text(item->quantity), area.x + cellSize,
                                 area.y + cellSize - mFont::style17->getHeight(), mFont::RIGHT);
  }
  // Painted after all the cells, so that a neighbour can't cover the cursor. A selection of -1
  // means that this block hasn't got the focus.
  if (selected < 0 || selected >= countCells(block)) return;
  const auto area = cellArea(block, selected);
  g.setColor(Paint::lightColor);
  g.drawRect(area.x, area.y, cellSize, cellSize);
  paintSelectCursor(g, area.x, area.y);
}

bool isEmpty(const Block& block) {
  // Also true for a block without any items.
  return std::ranges::none_of(block.items, [](auto& item) { return bool(item); });
}

// The text that is shown while no item is selected.
std::string emptyCellHint(const Kind& panel) {
  const auto blocks = shownBlocks(panel);
  // The panel's own hint for the bag goes before the general ones, even if the bag is full.
  if (panel.bagHint && isBagSide()) return panel.bagHint();
  if (!std::ranges::any_of(blocks, isEmpty)) return "";
  if (panel.refuse) return mResources::chooseInBag;  // an item is still missing
  const bool isList = blocks.size() == 1 && blocks.front().isScrolled;
  // A list without cells hasn't arrived yet.
  return isList && !blocks.front().items.empty() ? mResources::nothingHere : "";
}

const std::string* refusal(const Kind& panel, const Ref<Item>& item) {
  // The reason why the item can't be used here, or null if it can. Items on the panel's own side
  // aren't checked.
  return panel.refuse && isBagSide() && item ? panel.refuse(item) : nullptr;
}

void paint(mGraphics& g) {
  const auto& panel = *openKind();
  isBagSide() ? paintBagTab(g, *panel.titles(), panel.refuse) : panel.paint(g);
  const auto why = refusal(panel, selectedItem());
  // A reason for refusal goes before everything else. With an item shown the text stays empty, and
  // only without one does the hint appear.
  paintItemInfo(g, why ? *why : getShownItem() ? "" : emptyCellHint(panel));
}

// A key that leads to the other side of a workshop or the stall. It is shown only while the panel has no other command
// for the left soft key.
Ref<Command> otherSideKey(const Kind& panel) {
  // Swaps 0 and 1, so it is meant for panels with two sides. The command keeps its own copy of the
  // side, as it runs after this function has ended.
  const int side = 1 - getPanelTab();
  return make<Command>((*panel.titles())[side], [side] { showPanelSide(side); });
}

void updateKeys() {
  if (getItemSelect() < 0) return;
  const auto& panel = *openKind();
  const auto item = selectedItem();
  auto& key = instance()->left;
  // For a refused item the panel isn't asked for a command, so none is offered for it from here.
  if (!refusal(panel, item)) key = (isBagSide() ? panel.bagKey : panel.key)(item);
  // While an item in the bag is selected, the key isn't used for switching sides, even if there is
  // no command for the item.
  if (!key && panel.refuse && !(isBagSide() && item)) key = otherSideKey(panel);
  item ? showItemInfo(item) : setIsItemInfoOpen(false);
}
}  // namespace

ServicePanel::ServicePanel(const Kind& kind)
    : Panel({.tag = kind.tag,
             .width = kind.width,
             .height = kind.height,
             .freeHeight = 0,
             .isOfPlace = kind.isOfPlace,
             .canPin = kind.canPin,
             .paint = paint,
             .handle = handle,
             .setKeys = updateKeys,
             .closing = kind.closing,
             .requestDetails = kind.requestDetails}),
      kind(kind) {}

namespace GameScr {
bool isBagSide() {
  const auto panel = openKind();
  return panel && countSides(*panel) == 2 && getPanelTab() == 1;
}

Ref<Item> selectedItem() {
  const auto panel = openKind();
  const int focus = getPanelFocus();
  if (!panel || focus < 1) return nullptr;
  const auto blocks = shownBlocks(*panel);
  // The focus can lie beyond the last block; then no item counts as selected.
  return focus <= int(blocks.size()) ? itemIn(blocks[std::size_t(focus - 1)], getItemSelect()) : nullptr;
}

void selectPanelCell(int cell, int focus) {
  setPanelFocus(focus);
  // Focus and cell are both set before the keys are renewed, because updateKeys() finds the item
  // through them.
  setItemSelect(cell);
  setIsItemInfoOpen(false);
  updateSoftKeys();
}

void showPanelSide(int side) {
  const auto panel = openKind();
  if (!panel) return;
  const int sides = countSides(*panel);
  // Wraps in both directions: with two sides, -1 becomes 1 and 2 becomes 0.
  setPanelTab((side + sides) % sides);
  getPanelScroll().clear();
  getDetailScroll().clear();
  // Puts the focus on the title, so no item of the new side is selected yet.
  selectPanelCell(0, 0);
  // Called last, so that the panel finds the new side and the cleared selection in place.
  if (panel->sideChanged) panel->sideChanged();
}

void paintPanelCells(mGraphics& g) {
  const auto panel = openKind();
  if (!panel) return;
  Paint::paintFrame(getPopupX(), getPopupY(), getPopupWidth(), getPopupHeight(), g);
  const auto& titles = *panel->titles();
  paintPanelTitle(g, titles[getPanelTab()], titles.size() > 1);
  // Takes the panel's own blocks and not shownBlocks(), as the bag side is painted by
  // paintBagTab().
  const auto blocks = panel->blocks();
  for (int i = 0; i < int(blocks.size()); i++)
    paintBlock(g, blocks[std::size_t(i)], getPanelFocus() == i + 1 ? getItemSelect() : -1);
}

Ref<Command> chooseKey(Action run, const Ref<Item>& item) {
  // Without an item there is no key, so a panel can pass on the selected item unchecked.
  return item ? make<Command>(mResources::select, std::move(run), item) : nullptr;
}

}  // namespace GameScr
