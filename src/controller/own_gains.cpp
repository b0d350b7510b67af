// Server messages about the experience and money of the own character, and about its revival.
#include "base/math.h"
#include "base/text.h"
#include "game/character/experience.h"
#include "game/goods/flip_cards.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "panel/items/receive_notices.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "requests/commands.h"
#include "tabs/moments.h"
#include "ui/GameCanvas.h"
#include "ui/InfoMe.h"
#include "world/actors.h"
#include "world/characters/Char.h"
#include "world/effects/ServerEffect.h"
#include "world/effects/hit_effects.h"

namespace {
constexpr int levelUp = 58;
constexpr std::int64_t smallestNoticedGain = 1'000'000;

// Shows a gain as a text that rises above the head. Money starts a little higher than experience.
void show(const std::string& gain, int style, int higher = 0) {
  const auto own = Char::ownChar();
  GameScr::startFlyText(gain, own->getX(), own->getY() - own->height - higher, 0, -2, style);
}
void showExp(std::int64_t amount) {
  if (!GameScr::getHideReceiveNotice()) show(text("+", amount), mFont::FLY_TEXT_2);
}
void showMoney(int amount) { show(text(amount >= 1 ? "+" : "", amount), mFont::FLY_TEXT_1, 10); }

void onExp(Message& m) {
  const auto own = Char::ownChar();
  const auto amount = m.reader().readLong();
  const int level = own->level;
  own->expDebt = 0;
  own->totalExp += amount;
  GameScr::setOwnExp(own->totalExp, true);
  if (own->level != level) ServerEffect::addOnChar(levelUp, own, 1);
  showExp(amount);
  if (amount < smallestNoticedGain || !GameScr::allowGainNotice()) return;
  InfoMe::showGain(text(mResources::youReceive, " ", amount, " ", mResources::experience), mFont::style11);
}

void onDebtPaid(Message& m) {
  const auto amount = m.reader().readLong();
  Char::ownChar()->expDebt -= amount;
  showExp(amount);
}

void onYen(Message& m) {
  const int amount = m.reader().readInt();
  addTo(Char::ownChar()->yen, amount);
  GameScr::setFlipGain(amount);
  showMoney(amount);
}

void onXu(Message& m) {
  const int amount = m.reader().readInt();
  addTo(Char::ownChar()->coins, amount);
  showMoney(amount);
}

void onExchange(Message& m) {
  const int amount = m.reader().readInt();
  const auto own = Char::ownChar();
  addTo(own->coins, amount);
  addTo(own->yen, -std::int64_t{amount});
  show(text("+", amount), mFont::FLY_TEXT_1, 10);
}

// The character revives where its body lies. If the body is still sliding to that place, it is put there first.
void onRevival(Message&) {
  const auto own = Char::ownChar();
  if (own->state == Char::STATE_DYING) place(*own, own->stateArgA, own->stateArgB);
  own->revive();
  runEvent(Moment::Revived);
}

const Incoming rows({{Cmd::Exp, onExp},
                     {Cmd::DebtPaid, onDebtPaid},
                     {Cmd::GainedYen, onYen},
                     {Cmd::ExchangedYen, onExchange},
                     {Cmd::GainedXu, onXu},
                     {Cmd::Revive, onRevival}});
}  // namespace
