// The words of NPCs, and the menus that they and the server offer.
#include "auto/Handle.h"
#include "auto/quests/As10.h"
#include "auto/quests/AutoDeduvevQuest.h"
#include "auto/steps/AutoCloneReturn.h"
#include "game/goods/market.h"
#include "net/Message.h"
#include "net/incoming.h"
#include "panel/GameScr.h"
#include "panel/info_box.h"
#include "requests/Service.h"
#include "requests/awaited.h"
#include "requests/commands.h"
#include "social/ChatPopup.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"
#include "world/characters/Npc.h"

namespace {
constexpr int speechTicks = 1000;

// Sends the chosen entry for the NPC whose menu it is, because the character may stand in front of another NPC by now.
// Sends nothing to the quest master while automatic play uses its menu.
void chooseEntry(const Ref<Npc>& npc, int entry, int option) {
  if (npc) ChatPopup::addChatPopup("", 1, npc);
  const int kind = npc ? npc->template_->npcTemplateId : 0;
  if (AutoDeduvevQuest::holdsNpcMenu(kind)) return;
  Service::GetCurrent()->selectNpcMenu(0, kind, entry, option);
  awaited::begin(awaited::Question);
}

MyVector<Command> readCaptions(myReader& in) {
  const auto npc = Char::ownChar()->npcFocus.get();
  MyVector<Command> menu;
  while (in.available() > 0)
    menu.addElement(make<Command>(in.readUTF(), [npc] { chooseEntry(npc, GameCanvas::getMenu()->selected, 0); }));
  return menu;
}

// True if automatic play or the market panel has answered the menu, so that the player needn't see it.
bool isAnswered(const MyVector<Command>& menu) {
  return As10::AnswerMenu(menu) || AutoDeduvevQuest::AnswerMenu(menu) || AutoCloneReturn::AnswerMenu(menu) ||
         GameScr::answerMarketMenu(menu);
}

// The NPC that the own character talks to. Null if the message is from another NPC, or if the NPC has left the map.
Ref<Npc> npcInTalk(int npcTemplate) {
  const auto npc = Char::ownChar()->npcFocus.get();
  const bool isMeant = npc && npc->template_ && npc->template_->npcTemplateId == npcTemplate;
  return isMeant && GameScr::getNpcs().contains(npc) ? npc : nullptr;
}

// Closes the previous menu, which may belong to another NPC, before a new one opens.
void closeServerMenu() {
  GameCanvas::closeServerMenu();
  GameCanvas::clearGameKeys();
}

void onServerMenu(Message& m) {
  const auto menu = readCaptions(m.reader());
  if (isAnswered(menu)) return;
  GameCanvas::showServerMenu(menu);
}

// Opens a topic of an NPC's menu. texts: the topic, then the questions about it. Without questions, the topic itself is
// chosen.
void openRow(const Ref<Npc>& npc, const MyVector<std::string>& texts) {
  const int entry = GameCanvas::getMenu()->selected;
  if (texts.size() < 2) return chooseEntry(npc, entry, 0);
  MyVector<Command> options;
  for (int i = 1; i < texts.size(); i++)
    options.addElement(
        make<Command>(texts.elementAt(i), [=] { chooseEntry(npc, entry, GameCanvas::getMenu()->selected); }));
  GameCanvas::getMenu()->startAt(options);
}
void addRow(MyVector<Command>& menu, const Ref<Npc>& npc, const MyVector<std::string>& row) {
  menu.addElement(make<Command>(row.firstElement(), [=] { openRow(npc, row); }));
}

// Shows the entries that the server has sent, then those that every NPC of this kind has.
void onNpcMenu(Message& m) {
  closeServerMenu();
  auto menu = readCaptions(m.reader());
  if (isAnswered(menu)) return;
  const auto npc = Char::ownChar()->npcFocus.get();
  if (!npc) return;
  if (npc->template_)
    for (auto& texts : npc->template_->texts)
      if (!texts.empty()) addRow(menu, npc, MyVector<std::string>(std::vector(texts.begin(), texts.end())));
  GameCanvas::showServerMenu(menu);
}

void onNpcRows(Message& m) {
  closeServerMenu();
  const auto npc = Char::ownChar()->npcFocus.get();
  if (!npc) return;
  MyVector<Command> menu;
  for (int rows = m.reader().readByte(); rows > 0; rows--) {
    MyVector<std::string> row;
    for (int texts = m.reader().readByte(); texts > 0; texts--) row.addElement(m.reader().readUTF());
    addRow(menu, npc, row);
  }
  GameCanvas::showServerMenu(menu);
}

void onNpcSpeech(Message& m) {
  const int npcTemplate = m.reader().readShort();
  const auto npc = npcInTalk(npcTemplate);
  if (!npc) return;
  const auto speech = m.reader().readUTF();
  ChatPopup::addPagedChatPopup(speech, speechTicks, npc);
  Handle::NoteServerText(speech);
  AutoDeduvevQuest::OnNpcSpeech(npcTemplate, speech);
}

void onNpcOptions(Message& m) {
  const int npcTemplate = m.reader().readShort();
  const auto npc = npcInTalk(npcTemplate);
  if (!npc) return;
  ChatPopup::addChatPopup(m.reader().readUTF(), speechTicks, npc);
  MyVector<std::string> texts;
  MyVector<Command> menu;
  for (int count = m.reader().readByte(); count > 0; count--) {
    texts.addElement(m.reader().readUTF());
    menu.addElement(make<Command>(texts.lastElement(), [npcTemplate] {
      Service::GetCurrent()->selectNpcOption(npcTemplate, GameCanvas::getMenu()->selected);
      awaited::begin(awaited::Question);
    }));
  }
  if (!As10::AnswerOptions(npcTemplate, texts)) GameCanvas::showServerMenu(menu);
}

void onNumberedMenu(Message& m) {
  const auto text = m.reader().readUTF();
  if (!text.empty()) GameScr::showInfoBox("", text, true);
  MyVector<Command> menu;
  for (int count = m.reader().readByte(); count > 0; count--) {
    const auto caption = m.reader().readUTF();
    menu.addElement(make<Command>(caption, [entry = m.reader().readShort()] {
      Service::GetCurrent()->selectServerMenu(entry);
      GameScr::closeInfoBox();
      awaited::begin(awaited::Question);
    }));
  }
  GameCanvas::showServerMenu(menu);
}

const Incoming rows({{Cmd::ServerMenuChoice, onNumberedMenu},
                     {Cmd::NpcSpeech, onNpcSpeech},
                     {Cmd::NpcOptions, onNpcOptions},
                     {Cmd::NpcMenu, onNpcMenu},
                     {Cmd::ServerMenu, onServerMenu},
                     {Cmd::NpcRows, onNpcRows}});
}  // namespace
