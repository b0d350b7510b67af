// The settings of the fame mode: a full screen with three tabs, opened from the advanced settings.
#include <algorithm>
#include <array>

#include "auto/glory/AutoGlory.h"
#include "auto/modes/Hunt.h"
#include "base/text.h"
#include "game/settings/settings.h"
#include "game/settings/settings_screen.h"
#include "game/settings/values.h"
#include "settings/ClientSettings.h"
#include "ui/canvas_dialogs.h"

namespace {
constexpr int rowHeight = 34, longestName = 30;
// Negative, so that they can't collide with an index of `entries`.
constexpr int enabled = -1, opponent = -2;  // values in `pages` that aren't indexes in GloryConfig
constexpr int cancels = 1, stops = 2;
// One list for each tab, in the order of the titles in Screen. The numbers are indexes in
// `entries` and in GloryConfig alike, so rows can be rearranged here without touching stored
// settings.
const std::array<std::vector<int>, 3> pages{
    {{enabled, 0, 1, 2, 3, 4, 5, 6, 7, 8, 9}, {15, 14, 10, 11, 12, 13, opponent}, {16, 17}}};

// Decides how a row is edited: Number asks for a number, Switch flips between 0 and 1, and the
// others open a list. Task offers to do or cancel, HardTask also to stop, Refusal just to cancel
// or stop.
enum Editor { Number, Switch, Task, HardTask, Purchase, Refusal };
// low and high are the bounds of the number prompt; the other editors don't use them.
struct Entry {
  const char* name;
  const char* hint;
  Editor editor = Number;
  int low = 0, high = 1;
};
constexpr auto doOrCancel = "Gặp nhiệm vụ này: làm, hay hủy để nhận việc khác.";
constexpr auto doOrStop = "Gặp nhiệm vụ này: làm, hủy để nhận việc khác, hay dừng lại.";
// The position of an entry is the index of its value in GloryConfig. Inserting or moving one would
// attach the names to other stored values, and `pages` would show the wrong rows.
constexpr std::array<Entry, 18> entries{
    {{"Map đánh quái (-1: tự động)", "Đánh quái của nhiệm vụ ở bản đồ này; -1 là để tự chọn.", Number, -1, 188},
     {"Khu đánh quái (-1: tự động)", "Đánh quái ở khu vực này của bản đồ; -1 là để tự chọn.", Number, -1, 29},
     {"Map lưu tọa độ (-1: bỏ qua)", "Lưu tọa độ ở bản đồ này, để khi chết thì về đó; -1 là bỏ qua.", Number, -1, 188},
     {"Mua danh vọng phù (tối đa/lượt)", "Số danh vọng phù mua nhiều nhất trong mỗi lượt; 0 là không mua.", Number, 0,
      999},
     {"Dùng danh vọng phù", "Dùng danh vọng phù có trong hành trang.", Switch},
     {"Tách đồ tự mua đến cấp (+0: tắt)",
      "Món tự mua cho nhiệm vụ, nâng tới cấp này, được tách để lấy lại đá; 0 là không tách.", Number, 0, 16},
     {"Chỉ nhận đồ max cấp (+0: tất cả)", "Chỉ nhận nhiệm vụ nâng đồ lên tới cấp này; 0 là nhận tất cả.", Number, 0,
      16},
     {"Chỉ nâng đồ có level đến", "Bỏ qua nhiệm vụ nâng những món cần trình độ cao hơn mức này.", Number, 1, 200},
     {"Bán đá ≤ cấp 7 trước nâng", "Trước khi nâng cấp, bán đá cấp 7 trở xuống.", Switch},
     {"Bán đá ≤ cấp 7 khi trả NV", "Khi trả nhiệm vụ, bán đá cấp 7 trở xuống.", Switch},
     {"Nhiệm vụ quái tinh anh", doOrCancel, Task},
     {"Nhiệm vụ quái thủ lĩnh", doOrCancel, Task},
     {"Nhiệm vụ lôi đài", doOrCancel, Task},
     {"Nhiệm vụ cừu sát", doOrCancel, Task},
     {"Quái thường / nhặt yên", doOrStop, HardTask},
     {"Nhiệm vụ nâng cấp", doOrStop, HardTask},
     {"Tự mua đồ danh vọng", "Tự mua món mà nhiệm vụ nâng cấp cần, cho tới trình độ này.", Purchase},
     {"Không có / không mua được đồ", "Khi không có món để nâng: hủy nhiệm vụ, hay dừng lại.", Refusal}}};
// Indexed by the stored value, so the order must agree with `cancels` and `stops`; 0 is to do the
// task.
constexpr std::array choices{"Nhận và làm", "Hủy nhiệm vụ", "Dừng auto"};

Preferences& settings() { return ClientSettings::getPreferences(); }

// The level is cut to its tens: 59 gives "1x-5x", since 59 / 10 is 5. From 200 on there is no
// upper bound, and 0 buys nothing.
std::string purchase(int level) {
  if (level == 0) return "Không mua";
  return level > 199 ? "Mua tất cả" : text("Mua đồ từ 1x-", level / 10, "x");
}

std::string valueOf(const Entry& entry, int value) {
  switch (entry.editor) {
    case Task:
    // Clamped, because at() would throw for a stored value outside the list; 5 is shown like 2.
    case HardTask: return choices.at(std::size_t(std::clamp(value, 0, stops)));
    case Purchase: return purchase(value);
    // Whatever isn't `cancels` is shown as stopping, including 0, which isn't among the options of
    // this row.
    case Refusal: return choices.at(value == cancels ? cancels : stops);
    default: return text(value);
  }
}

class Screen : public SettingsScreen {
 public:
  Screen()
      : SettingsScreen({.title = "AUTO DANH VỌNG",
                        .tabs = {"Cài đặt chung", "Nhiệm vụ", "Đồ danh vọng"},
                        .width = 540,
                        .hasHeader = true}) {}

 private:
  // Switching the mode on isn't enough, since it works within Hunt; until that runs, the status
  // asks for it.
  std::string status() const override {
    return isActive() && !Hunt::IsOn() ? "Bật Tàn sát để bắt đầu" : "Chạm để chỉnh - Vuốt để xem thêm";
  }
  bool isActive() const override { return settings().AutoGloryEnabled; }

  void fillPage(int tab) override {
    int y = 0;
    for (int row : pages.at(std::size_t(tab))) {
      auto control = row == enabled ? enabledRow() : row == opponent ? opponentRow() : entryRow(row);
      control.kind = Control::Row;
      // Each control is 30 high in a row of 34, which leaves a gap of 4. The rows start at 0, 34,
      // 68 and so on.
      control.place = {0, y, pageWidth(), rowHeight - 4};
      add(std::move(control));
      y += rowHeight;
    }
  }

  Control enabledRow() {
    return {.text = "Auto danh vọng",
            .press = [] { AutoGlory::SetEnabled(!settings().AutoGloryEnabled); },
            .isOn = settings().AutoGloryEnabled,
            .hint = "Bật Tàn sát thì làm nhiệm vụ danh vọng, không chỉ đánh quái."};
  }

  Control opponentRow() {
    const auto& name = settings().GloryOpponent;
    const auto press = [this] {
      const auto set = [](auto& typed) { settings().GloryOpponent = typed; };
      // Reads the name again when the row is pressed, so the prompt starts with the current one.
      GameCanvas::askText("Tên đối thủ lôi đài", longestName, saving(set), settings().GloryOpponent);
    };
    return {.text = "Tên đối thủ lôi đài (cùng khu)",
            .press = press,
            .value = name.empty() ? "Nhập tên" : name,
            .hint = "Người cùng khu để thách đấu khi nhiệm vụ là lôi đài."};
  }

  // Joins the entry and the stored value of the same index. The value is read while the page is
  // being filled, and the handlers keep that copy.
  Control entryRow(int index) {
    const auto& entry = entries.at(std::size_t(index));
    const int value = settings().GloryConfig[index];
    // Captures just the index and fetches the preferences when a value is chosen, so no reference
    // to them is kept.
    const auto set = [index](int chosen) { settings().GloryConfig[index] = chosen; };
    Control row{.text = entry.name, .hint = entry.hint};
    if (entry.editor == Switch) {
      // 1 is on; any other value is off, and pressing turns it into 1.
      row.isOn = value == 1;
      row.press = [this, set, value] { set(value == 1 ? 0 : 1), save(); };
      return row;
    }
    row.value = valueOf(entry, value);
    row.hasList = entry.editor != Number;
    // Compares the shown text, which covers all the editors that use `choices`. A Refusal row is
    // therefore marked whatever its value, as it can show nothing but cancelling or stopping.
    row.isWarning = row.value == choices[cancels] || row.value == choices[stops];
    if (row.hasList) row.press = [=, this] { openList(optionsOf(entry.editor), value, set); };
    else
      row.press = [=, this] {
        GameCanvas::askNumber(entry.name, {entry.low, entry.high, "", invalidValue}, saving(set), value);
      };
    return row;
  }

  static std::vector<Option> optionsOf(Editor editor) {
    std::vector<Option> options;
    if (editor == Purchase) {
      // Each level is the value to be stored, not a position in the list. Those ending in 9 are
      // the top of their range: 49 is offered as "1x-4x", and 200 as buying everything.
      for (int level : {0, 49, 59, 69, 79, 200}) options.push_back({purchase(level), level});
      return options;
    }
    // Task gets the choices 0 to 1, HardTask 0 to 2 and Refusal 1 to 2. The stored value is the
    // index in `choices`, as valueOf expects.
    const int first = editor == Refusal ? cancels : 0, last = editor == Task ? cancels : stops;
    for (int choice = first; choice <= last; choice++) options.push_back({choices.at(std::size_t(choice)), choice});
    return options;
  }
};

// toggle switches the mode itself, while change opens the screen with the details. isOn is a
// function rather than a value, because this object is built at program start and the setting
// changes later.
const Settings rows{{.place = {Settings::Advanced, 1, 6},
                     .title = "Auto danh vọng",
                     .hint = "Bật Tàn sát thì làm nhiệm vụ danh vọng; bấm “Cài đặt” để chọn nhận việc nào.",
                     .isOn = [] { return settings().AutoGloryEnabled; },
                     .toggle = [] { AutoGlory::SetEnabled(!settings().AutoGloryEnabled); },
                     .value = [] { return std::string("Cài đặt"); },
                     .change = [] { make<Screen>()->switchToMe(); }}};
}  // namespace
