// An ordinary round of play, with only the keyboard or only the mouse, on the practice server: leave the village,
// fight, pick up, drink, die, come back, go home.
#include "practice.h"
#include "screen/hud/combat_hud.h"
#include "screen/hud/hud_areas.h"
#include "ui/Menu.h"
#include "world/characters/own_action.h"
#include "world/items/ItemMap.h"

namespace {
struct BasicRound : Practice {
  // Key down and key up get a tick each, so the program sees the key held for a frame before it is
  // released.
  void press(int key) {
    rig.program.event({.type = port::Event::Type::KeyDown, .key = key});
    tick();
    rig.program.event({.type = port::Event::Type::KeyUp, .key = key});
    tick();
  }
  // Walks in one direction until the condition is true, and jumps now and then to get over steps.
  template <class F>
  void run(int key, const char* where, F isThere) {
    rig.program.event({.type = port::Event::Type::KeyDown, .key = key});
    int ticks = 0;
    until(where, [&] {
      // The direction key stays down during this press, so the jump on every 20th check carries
      // the character forward over the step.
      if (++ticks % 20 == 0) press('w');
      return isThere();
    });
    rig.program.event({.type = port::Event::Type::KeyUp, .key = key});
  }
  void beginFight() {
    until("the fight", [&] {  // the target may disappear before the fight begins, so keep trying
      if (Char::ownChar()->mobFocus) press(port::Enter);
      // Enter alone proves nothing; the fight counts as begun only once the auto attack state is
      // above zero.
      return GameScr::getAutoAttackState() > 0;
    });
  }
};

TEST_F(BasicRound, IsDoneWithTheKeyboardAlone) {
  enter();
  const auto me = Char::ownChar();
  run('d', "the field", [] { return isIn(field); });
  run('d', "something to fight", [&] { return bool(me->mobFocus); });
  beginFight();
  until(
      "a drop", [] { return !GameScr::getItemMaps().isEmpty(); }, 300);
  // Auto attack is switched off first, so that the character can come to rest and pick up the drop
  // instead of fighting on.
  GameScr::setAutoAttackState(0);

  for (int i = 0; i < 9 && !me->itemFocus; i++) press(port::F2);
  ASSERT_TRUE(me->itemFocus);
  // Kept apart from the focus, because the wait below must still recognise this item after the
  // focus has moved on or been cleared.
  const auto item = me->itemFocus.get();
  until("the item that the character picks up", [&] {
    // Space is pressed only while the character stands with no move pending, so a walk already
    // under way to the item is not disturbed.
    if (me->itemFocus && me->state == Char::STATE_STAND && !me->currentMove) press(' ');
    return !GameScr::getItemMaps().contains(item) || item->status == 2;
  });

  GameCanvas::altKeyMap = true;
  // With hp at 1, any healing at all satisfies the check that follows.
  me->hp = 1;
  press('1');
  until(
      "the effect of the potion", [&] { return me->hp > 1; }, 1);

  Service::GetCurrent()->chat("/die");
  // Being dead is not enough: the center command must exist too, since the next Enter is what
  // opens the menu through it.
  until("the death", [&] { return me->state == Char::STATE_DEAD && GameScr::instance()->center; });
  press(port::Enter);
  ASSERT_TRUE(GameCanvas::getMenu()->isShowing);
  // Two steps to the right go from the first menu entry to the third, the same one that the mouse
  // test taps.
  press(port::Right);
  press(port::Right);
  press(port::Enter);
  until("the revival", [&] { return me->hp > 0 && me->state == Char::STATE_STAND; });

  run('a', "home", [] { return isIn(village); });
}

TEST_F(BasicRound, CharacterLandsAfterAZoneChangeDuringAJump) {
  enter();
  const auto me = Char::ownChar();
  const int ground = me->y, zone = TileMap::getZoneId();
  press('w');
  // y grows downwards, so being more than 30 above the ground means a smaller y: with ground at
  // 300, below 270.
  until("the height of the jump", [&] { return me->y < ground - 30; });
  Service::GetCurrent()->changeZone(zone + 1);
  until("the other zone", [&] { return TileMap::getZoneId() != zone && !GameCanvas::isLoading(); });
  // The character must still be in the air in the new zone, otherwise the landing checked next
  // would prove nothing.
  EXPECT_LT(me->y, ground);
  until(
      "the ground", [&] { return me->state == Char::STATE_STAND && me->y == ground; }, 3);
}

// Leads three accounts to the field and leaves each of them there fighting.
TEST_F(BasicRound, FightsGoOnInHiddenAccounts) {
  const std::string names[] = {"Naruto1", "Sakura1", "Sasuke1"};
  for (int tab = 0; tab < 3; tab++) {
    rig.show(tab);
    enter(names[tab]);
    run('d', "the field", [] { return isIn(field); });
    run('d', "something to fight", [] { return bool(Char::ownChar()->mobFocus); });
    beginFight();
  }
  // No tab is shown again in this loop, so the first two accounts must gain experience while
  // hidden behind the third. Each starting value is read just before its own wait, so earlier
  // gains do not count.
  for (int tab = 0; tab < 3; tab++) {
    const auto own = rig.in(tab, Char::ownChar);
    const auto before = own->totalExp;
    until(
        text("experience for ", names[tab]).c_str(), [&] { return own->totalExp > before; }, 300);
  }
}

// Plays with the mouse: uses the stick and the buttons on the screen, and taps on the world.
struct BasicRoundByMouse : BasicRound {
  void pointer(port::Event::Type type, int x, int y) {
    // Callers give positions in the game's own units, while events carry scaled ones: at scale 2,
    // x = 65 is sent as 130.
    const float scale = float(ScaleGUI::getDrawScale());
    rig.program.event({.type = type, .x = float(x) * scale, .y = float(y) * scale});
    tick();
  }
  void tap(int x, int y) {
    pointer(port::Event::Type::PointerDown, x, y);
    pointer(port::Event::Type::PointerUp, x, y);
  }
  void tap(const Area& area) { tap(area.x + area.w / 2, area.y + area.h / 2); }
  void tapFightButton(int button) { tap(GameScr::layoutCombatHud().buttons.at(std::size_t(button))); }

  template <class F>
  void pushStick(int side, const char* where, F isThere) {
    // The centre of the stick, from which side pushes right with 1 and left with -1.
    const int x = 65, y = GameCanvas::height - 60;
    pointer(port::Event::Type::PointerDown, x, y);
    int ticks = 0;
    until(where, [&] {
      // True for 3 of every 20 checks, when the remainder is 0, 1 or 2. The stick then points up
      // and sideways, (80, y - 25) for side 1, and otherwise straight to the side at (90, y).
      const bool jumps = ++ticks % 20 < 3;
      pointer(port::Event::Type::PointerMove, x + side * (jumps ? 15 : 25), y - (jumps ? 25 : 0));
      return isThere();
    });
    pointer(port::Event::Type::PointerUp, x, y);
  }
};

TEST_F(BasicRoundByMouse, IsDoneWithTheMouseAlone) {
  enter();
  const auto me = Char::ownChar();
  tap(GameScr::pageButton());
  pushStick(1, "the field", [] { return isIn(field); });
  pushStick(1, "something to fight", [&] { return bool(me->mobFocus); });
  until(
      "a drop",
      [&] {
        // The button is tapped again only when no skill is being drawn, so one attack finishes
        // before the next is asked for.
        if (!me->skillPaint) tapFightButton(GameScr::AttackButton);
        return !GameScr::getItemMaps().isEmpty();
      },
      300);

  const auto item = GameScr::getItemMaps().elementAt(0);
  // The tap below needs a fixed target, so the item must have settled and the character must have
  // stopped attacking and moving.
  until("the item at rest on the ground",
        [&] { return item->status == 1 && !me->skillPaint && me->state == Char::STATE_STAND; });
  for (int i = 0; i < 30; i++) tick();
  // Subtracting the camera turns world into screen coordinates, and half the size moves the tap up
  // from the item's base to its middle. An item at x = 500 with the camera at 420 is tapped at 80.
  tap(item->getX() - GameScr::getCameraX(), item->getY() - GameScr::getCameraY() - item->size / 2);
  EXPECT_EQ(me->itemFocus.get(), item);
  until("the item that the character picks up", [&] {
    // The tap on the item only focused it; the attack button then does the picking up.
    if (!me->currentMove) tapFightButton(GameScr::AttackButton);
    return !GameScr::getItemMaps().contains(item) || item->status == 2;
  });

  Service::GetCurrent()->chat("/tasks 2");  // the potion button appears only after these tasks
  until("the button", [&] { return GameScr::isCombatButtonUsable(GameScr::HpButton); });
  me->hp = 1;
  tapFightButton(GameScr::HpButton);
  until(
      "the effect of the potion", [&] { return me->hp > 1; }, 1);

  Service::GetCurrent()->chat("/die");
  until("the death", [&] { return me->state == Char::STATE_DEAD && GameScr::instance()->center; });
  rig.tick();
  tap(GameCanvas::halfWidth, GameCanvas::height - 13);
  const auto menu = GameCanvas::getMenu();
  ASSERT_TRUE(menu->isShowing);
  tick();
  // Entries are 64 wide, so this lands 30 inside the third one: with menuX at 20, x is 20 + 128 +
  // 30 = 178.
  tap(menu->menuX + 2 * 64 + 30, menu->menuY + 30);
  until("the revival", [&] { return me->hp > 0 && me->state == Char::STATE_STAND; });
  pushStick(-1, "home", [] { return isIn(village); });
}
}  // namespace
