/*
 * Builds a full-screen settings page and stores each choice in the current account's Preferences.
 * fillPage() starts at the top and runs one of three fill functions, which place their controls at
 * the shared height y_ and move it down themselves. The controls carry lambdas that run later,
 * when the player presses them. Many of those hold the value read while the page was filled, so a
 * page has to be filled again after a change before its controls show and step from the new value.
 */
#include "auto/craft/upgrade_settings.h"
#include "auto/craft/upgrade_plan.h"
#include "ui/canvas_dialogs.h"

#include <algorithm>
#include <array>

#include "auto/craft/AutoEquipmentUpgrade.h"
#include "base/text.h"
#include "game/settings/settings_screen.h"
#include "platform/mResources.h"
#include "settings/ClientSettings.h"
#include "tiles/TileMap.h"
#include "world/kinds.h"

namespace {
using P = Preferences;
// Heights: `line` is the distance between two rows of controls, `high` the height of most labels
// and buttons.
constexpr int line = 27, high = 22;
// Sets of bits for UpgradeSlots, where bit n stands for slotNames[n]. 0x155 has bits 0, 2, 4, 6
// and 8, and 0x2A8 has bits 3, 5, 7 and 9. The weapon is bit 1 and belongs to neither side.
constexpr int leftSide = 0x155, rightSide = 0x2A8, weapon = 1 << 1;
// The highest bag slot that askId() accepts. The texts there spell out 126 as well, so change them
// together.
constexpr int lastIndex = 126;

// Indexed by the slot's place on the body; the index is also the bit in UpgradeSlots, so the order
// must stay.
constexpr std::array slotNames{"Nón",  "Vũ khí", "Áo",       "Dây chuyền", "Găng tay",
                               "Nhẫn", "Quần",   "Ngọc bội", "Giày",       "Bùa"};
// The order in which the single slots are shown. Slot 1, the weapon, is left out because it has
// its own box above them.
constexpr std::array slotOrder{3, 5, 7, 4, 9, 8, 0, 2, 6};
// Levels an attempt starts from, not the levels it leads to: 5 stands for the step from +5 to +6.
// A level that isn't listed here gets no box.
constexpr std::array insuredLevels{5, 6, 7, 9, 10, 11, 13, 15};
// Indexed by insurance kind. The index is also the bit in UpgradeBuyInsurance and the place in
// UpgradeInsuranceBuyAmounts, so reordering the names would change what saved settings mean.
constexpr std::array insuranceNames{"BH.Sơ cấp", "BH.Trung cấp", "BH.Cao cấp", "BH.Như ý"};
// The index is the value stored in UpgradeFarmMode.
constexpr std::array farmModes{"Ra map train theo cài đặt đánh quái", "Dừng ở làng, chờ nhận đồ"};

// Looked up anew on each call, so a pressed control writes to the preferences that are current at
// that moment, not to those from which the page was filled.
P& settings() { return ClientSettings::getPreferences(); }

// Gives only the label for a starting level: 7 gives "BH.Sơ", 9 to 11 "BH.Trung", 13 "BH.Cao" and
// 15 "BH.Như ý".
std::string insuranceOf(int level) {
  return level < 8 ? "BH.Sơ" : level < 12 ? "BH.Trung" : level < 14 ? "BH.Cao" : "BH.Như ý";
}

// Falls back to the bare number when the map is outside the table of names or its name is empty,
// so a button never lacks a text.
std::string nameOfMap(int map) {
  const bool isKnown = map >= 0 && map < TileMap::mapNames.size() && !TileMap::mapNames[map].empty();
  return isKnown ? text(map, " - ", TileMap::mapNames[map]) : text(map);
}

class Screen : public SettingsScreen {
 public:
  // fillPage() gets the index of a tab, so the order of these titles must match its branches.
  Screen()
      : SettingsScreen({.title = "CÀI ĐẶT AUTO NÂNG CẤP", .tabs = {"Cài đặt chung", "Đồ trong túi", "Chọn bảo hiểm"}}) {
  }

 private:
  std::string status() const override { return AutoEquipmentUpgrade::StatusText(); }
  void changed() override { AutoEquipmentUpgrade::ClearStop(); }

  void fillPage(int tab) override {
    // Without this, a page filled again would begin below the end of the previous one.
    y_ = 0;
    if (tab == 0) fillGeneral();
    else if (tab == 1) fillBag();
    else fillInsurance();
  }

  // ---- Controls
  void label(int x, int width, const std::string& text, int height = high) {
    add({.kind = Control::Label, .place = {x, y_, width, height}, .text = text});
  }
  // The change comes before save(), so that the new value is the one saved.
  void check(const Area& place, const std::string& text, bool isOn, std::function<void()> flip) {
    const auto press = [this, flip] { flip(), save(); };
    add({.kind = Control::Check, .place = place, .text = text, .press = press, .isOn = isOn});
  }
  void check(int x, int width, const std::string& text, bool P::*field) {
    check({x, y_, width, 24}, text, settings().*field, [field] { settings().*field ^= true; });
  }
  // The box is ticked only if all of `bits` are set. With UpgradeSlots at 5, the box for 0x155 is
  // off, and a press adds the missing bits 4, 6 and 8. The next press, on the refilled page,
  // clears all five and leaves other bits, such as the weapon's, alone.
  void checkBit(const Area& place, const std::string& text, int P::*field, int bits) {
    const bool isOn = (settings().*field & bits) == bits;
    check(place, text, isOn, [field, bits, isOn] {
      if (isOn) settings().*field &= ~bits;
      else settings().*field |= bits;
    });
  }
  // `text` is what the button shows and `value` is the option now chosen; the caller must pass a
  // matching pair. The list and the function are captured by copy because they are used after the
  // fill function has returned.
  void choice(int x, int width, const std::string& text, std::vector<Option> options, int value,
              std::function<void(int)> set) {
    const auto press = [this, options, value, set] { openList(options, value, set); };
    add({.kind = Control::Choice, .place = {x, y_, width, high}, .text = text, .press = press});
  }
  // Both ends are included: numbers(1, 16, "+", "") gives sixteen options from "+1" to "+16", each
  // with its number as value.
  static std::vector<Option> numbers(int low, int high, const std::string& before, const std::string& after) {
    std::vector<Option> all;
    for (int i = low; i <= high; i++) all.push_back({text(before, i, after), i});
    return all;
  }
  // A press opens a list of the whole range, while a step moves by `direction` and stays within
  // the limits. A stored 75 in a range of 0 to 60 is shown as it is, and the next step in either
  // direction brings it to 60.
  void stepper(int x, int width, int P::*field, int low, int most, const std::string& unit) {
    const int value = settings().*field;
    const auto set = [field](int chosen) { settings().*field = chosen; };
    add({.kind = Control::Stepper,
         .place = {x, y_, width, high},
         .text = text(value, unit),
         .press = [=, this] { openList(numbers(low, most, "", unit), value, set); },
         .step = [=](int direction) { set(std::clamp(value + direction, low, most)); }});
  }
  // Puts a titled frame around the controls that `fill` adds.
  template <class F>
  void section(const std::string& title, F fill) {
    // The frame's height is known only after fill() has moved y_, so the frame is added last, at
    // the position noted before. With top 0 and two rows of 27, y_ reaches 78, the frame is 80
    // high and the next section begins at 88.
    const int top = y_;
    y_ += 24;
    const auto first = countControls();
    fill();
    addBehind(first, {.kind = Control::Section, .place = {0, top, pageWidth(), y_ - top + 2}, .text = title});
    y_ += 10;
  }

  // ---- The tabs
  void fillGeneral() {
    const int w = pageWidth(), half = w / 2, box = half - 14;
    const bool isNarrow = w < 360;
    section("Tùy chọn auto", [&] {
      check(8, half - 12, "Auto đập đồ", &P::AutoUpgradeEnabled);
      explain("Đủ đá thì tự đến thợ rèn nâng cấp, trong lúc nhân vật đang tự chơi.");
      // The value is used as an index, and at() would throw on a stored number other than 0 or 1.
      const int farm = std::clamp(settings().UpgradeFarmMode, 0, 1);
      choice(half, box + 6, farmModes.at(std::size_t(farm)), {{farmModes[0], 0}, {farmModes[1], 1}}, farm,
             [](int mode) { settings().UpgradeFarmMode = mode; });
      explain("Trong lúc chờ đủ đá: đi đánh quái, hay đứng ở làng chờ bạn đưa đồ.");
      y_ += line;
      const int caption = isNarrow ? 70 : 88;
      label(8, caption, "Đập đồ kiểu:");
      const bool isCareful = settings().UpgradeCareful;
      choice(8 + caption, half - caption - 18, isCareful ? "Cẩn thận" : "Thường", {{"Thường", 0}, {"Cẩn thận", 1}},
             isCareful, [](int way) { settings().UpgradeCareful = way == 1; });
      explain("Cẩn thận: tốn thêm lượng, đổi lại tỉ lệ thành công cao gấp 1,5 lần.");
      // Needs its own function because a press in either direction also turns UpgradeGold off.
      check({half, y_, box, 24}, isNarrow ? "Dùng xu" : "Dùng xu đập đồ", settings().UpgradeUseXu, [] {
        settings().UpgradeUseXu ^= true;
        settings().UpgradeGold = false;
      });
      explain("Thiếu yên thì trả phần còn thiếu bằng xu.");
      y_ += line;
      label(8, caption, "Map đập đồ:");
      std::vector<Option> maps;
      for (int map : upgrade::smithMaps) maps.push_back({nameOfMap(map), map});
      // The button shows the stored map even if it isn't one of smithMaps; the list offers only
      // those.
      choice(8 + caption, half - caption - 18, nameOfMap(settings().UpgradeMap), maps, settings().UpgradeMap,
             [](int map) { settings().UpgradeMap = map; });
      explain("Đến thợ rèn ở bản đồ này.");
      check(half, box, "Đập lãng phí đá", &P::UpgradeWaste);
      explain("Cho phép viên đá cuối lớn hơn mức cần; phần thừa bị mất.");
      y_ += line;
      const int value = 86, left = w - value - 8;
      check(8, left - 12, "Tích đủ X lượt mới đập:", &P::UpgradeBatchEnabled);
      explain("Gom đủ đá cho nhiều lượt rồi mới đi nâng một lần.");
      stepper(left, value, &P::UpgradeBatch, 1, 20, " lượt");
      explain("Số lượt cần đủ đá trước khi đi nâng.");
      y_ += line;
      label(8, left - 12, "Nghỉ giữa lượt (giây):");
      stepper(left, value, &P::UpgradeDelay, 0, 60, " giây");
      explain("Số giây nghỉ trước lượt tiếp theo.");
      y_ += line;
      label(8, left - 12, "Tỉ lệ thường (% tối đa):");
      stepper(left, value, &P::UpgradeRate, 1, 100, "%");
      explain("Kiểu thường: đặt đá tới khi đạt số phần trăm này của tỉ lệ cao nhất.");
      y_ += line;
    });
    section("Cài đặt nâng cấp", [&] {
      const int caption = isNarrow ? 74 : 92, value = half - caption - 18;
      label(8, caption, "Đập lên cấp:");
      choice(8 + caption, value, text("+", settings().UpgradeTarget), numbers(1, 16, "+", ""), settings().UpgradeTarget,
             [](int level) { settings().UpgradeTarget = level; });
      explain("Nâng tới cấp này rồi thôi.");
      label(half, caption - 24, "Ghép đá:");
      // Here the caption is 24 narrower and the button 26 wider than on the left. At a page width
      // of 400 the left button spans 100 to 190 and this one 268 to 384.
      choice(half + caption - 24, value + 26, text(settings().UpgradeStoneLimit, " viên"), numbers(1, 18, "", " viên"),
             settings().UpgradeStoneLimit, [](int stones) { settings().UpgradeStoneLimit = stones; });
      explain("Số viên đá nhiều nhất đặt trong mỗi lượt.");
      y_ += line;
    });
    // The three group boxes and the single ones below edit the same bits of UpgradeSlots, so
    // ticking a side also ticks its single slots.
    section("Đập các đồ", [&] {
      const int third = (w - 16) / 3;
      checkBit({8, y_, third, 24}, "Vũ khí", &P::UpgradeSlots, weapon);
      explain("Nâng vũ khí đang cầm.");
      checkBit({8 + third, y_, third, 24}, "Bên trái", &P::UpgradeSlots, leftSide);
      explain("Nâng cả cột bên trái của trang bị đang mặc.");
      checkBit({8 + 2 * third, y_, third, 24}, "Bên phải", &P::UpgradeSlots, rightSide);
      explain("Nâng cả cột bên phải của trang bị đang mặc.");
      y_ += line;
      add({.kind = Control::Heading, .place = {8, y_, w - 16, 18}, .text = "Hoặc chọn từng món"});
      y_ += 20;
      const int columns = w >= 390 ? 4 : 3, width = (w - 16) / columns, count = int(slotOrder.size());
      for (int i = 0; i < count; i++) {
        const int slot = slotOrder.at(std::size_t(i));
        // y_ stays put during the loop, and the place follows from i. With four columns, i = 5 is
        // column 1 of row 1.
        checkBit({8 + i % columns * width, y_ + i / columns * line, width, 24}, slotNames.at(std::size_t(slot)),
                 &P::UpgradeSlots, 1 << slot);
        explain("Nâng món đang mặc ở vị trí này.");
      }
      // Rounds up to whole rows: nine slots take three rows with either three or four columns.
      y_ += (count + columns - 1) / columns * line;
      notes({"Ưu tiên đồ đang mặc, sau đó đến đồ trong túi.", "Cẩn thận: thêm lượng, tỉ lệ x1.5."});
    });
  }

  void notes(std::initializer_list<const char*> lines) {
    for (auto* note : lines) label(8, pageWidth() - 16, note, 16), y_ += 16;
    y_ += 2;
  }

  void fillBag() {
    const int w = pageWidth();
    const bool isByIndex = settings().UpgradeBagByIndex;
    section("Chọn trang bị trong túi", [&] {
      label(8, 66, "Kiểu chọn:");
      choice(76, w - 84, isByIndex ? "IndexItem (ô túi từ 0)" : "ID vật phẩm",
             {{"ID vật phẩm", 0}, {"IndexItem (ô túi bắt đầu từ 0)", 1}}, isByIndex, [](int way) {
               // Choosing the kind already in use must not empty the list.
               if (settings().UpgradeBagByIndex == (way == 1)) return;
               settings().UpgradeBagByIndex = way == 1;
               // The same number means something else under the other kind: item template 12 would
               // turn into bag slot 12.
               settings().UpgradeBagIds.removeAllElements();
             });
      explain("Chọn món trong túi theo ID vật phẩm, hay theo số thứ tự của ô.");
      y_ += line;
      notes({"Mỗi dòng một ID / IndexItem.", "Ưu tiên nâng đồ đang mặc trước.",
             "IndexItem đổi khi sắp xếp hoặc chuyển đồ."});
    });
    section("Danh sách nâng trong hành trang", [&] {
      const auto& ids = settings().UpgradeBagIds;
      add({.kind = Control::Button, .place = {8, y_, 80, high}, .text = "+ Thêm", .press = [this] { askId(); }});
      explain("Nhập ID hoặc số ô của món cần nâng.");
      label(100, w - 108, text(ids.size(), " mục"));
      y_ += line;
      // An empty list leaves room for its hint here; otherwise the loop below moves y_ by one row
      // per entry.
      if (ids.isEmpty()) label(8, w - 16, "Chưa chọn vật phẩm. Bấm Thêm để nhập.", 24), y_ += 60;
      for (int i = 0; i < ids.size(); i++, y_ += line) {
        label(8, w - 80, text(i + 1, ". ", ids.elementAt(i)));
        // Removes by position, not by number. The position dates from when the page was filled, so
        // it holds only while the list is unchanged.
        add({.kind = Control::Button, .place = {w - 68, y_, 60, high}, .text = mResources::remove, .press = [this, i] {
               settings().UpgradeBagIds.removeElementAt(i);
               save();
             }});
        explain("Bỏ món này khỏi danh sách.");
      }
    });
  }

  void askId() {
    const bool isByIndex = settings().UpgradeBagByIndex;
    // Hides the member add() within this function. A number already in the list is not added
    // twice.
    const auto add = [](int id) {
      if (!settings().UpgradeBagIds.contains(id)) settings().UpgradeBagIds.addElement(id);
    };
    GameCanvas::askNumber(isByIndex ? "Thêm IndexItem (0-126)" : "Thêm ID vật phẩm (0-32767)",
                          {0, isByIndex ? lastIndex : Rules::highestId, "",
                           isByIndex ? "IndexItem phải từ 0 đến 126." : "ID vật phẩm phải từ 0 đến 32767."},
                          saving(add));
  }

  void fillInsurance() {
    const int w = pageWidth();
    section("Dùng bảo hiểm khi đập cấp", [&] {
      const int columns = w < 275 ? 1 : 2, width = (w - 16) / columns, count = int(insuredLevels.size());
      for (int i = 0; i < count; i++) {
        const int level = insuredLevels.at(std::size_t(i));
        // The bit is the starting level: the box "+5 > +6" is bit 5, value 32.
        checkBit({8 + i % columns * width, y_ + i / columns * 28, width, 24},
                 text("+", level, " > +", level + 1, " (", insuranceOf(level), ")"), &P::UpgradeInsuranceSteps,
                 1 << level);
        explain(text("Dùng ", insuranceOf(level), " mỗi khi nâng lên +", level + 1, "."));
      }
      y_ += (count + columns - 1) / columns * 28;
    });
    section("Tự mua bảo hiểm / số lượng mỗi lần", [&] {
      const int columns = w < 380 ? 1 : 2, width = (w - 16) / columns, count = int(insuranceNames.size());
      const int top = y_;
      for (int kind = 0; kind < count; kind++) {
        const int x = 8 + kind % columns * width;
        // Set from `top` for each kind, because both controls of a row read y_. Four kinds in two
        // columns end at top + 28, so the 30 added after the loop leads below the last row.
        y_ = top + kind / columns * 28;
        checkBit({x, y_, width - 80, 24}, insuranceNames.at(std::size_t(kind)), &P::UpgradeBuyInsurance, 1 << kind);
        explain("Hết loại bảo hiểm này thì tự mua thêm.");
        amount({x + width - 76, y_, 70, high}, kind);
        explain("Số lượng mua mỗi lần.");
      }
      y_ += 30;
      notes({"Tích mốc nào: dùng BH đúng mốc đó.", "Không tích / không có mốc: nâng thường.",
             "Nhận đủ hàng: tiếp tục, không delay mua."});
    });
  }

  void amount(const Area& place, int kind) {
    constexpr int most = 999;
    const int value = AutoEquipmentUpgrade::InsuranceBuyAmount(kind);
    const auto set = [kind](int count) {
      auto& amounts = settings().UpgradeInsuranceBuyAmounts;
      // A list of the wrong length is replaced by four ones before the write, so the index is
      // valid; amounts stored in it before are lost.
      if (amounts.size() != int(insuranceNames.size())) amounts = Array<int>(int(insuranceNames.size()), 1);
      amounts[kind] = count;
    };
    const auto prompt = text("Số lượng mua ", insuranceNames.at(std::size_t(kind)), " mỗi lần (1-999)");
    add({.kind = Control::Stepper,
         .place = place,
         .text = text(value),
         .press =
             [=, this] {
               // A typed number is limited to 1 to 999 by the dialog's bounds, a step by the clamp
               // below.
               GameCanvas::askNumber(prompt, {1, most, "", "Số lượng mua phải từ 1 đến 999."}, saving(set), value);
             },
         .step = [=](int direction) { set(std::clamp(value + direction, 1, most)); }});
  }

  int y_ = 0;  // where the next line of controls begins
};
}  // namespace

void openUpgradeSettings() { make<Screen>()->switchToMe(); }
