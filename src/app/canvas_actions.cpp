// What the answers of the standard dialogs do, by the action id of their command.
#include <limits>

#include "app/GameCanvas.h"
#include "app/GameMidlet.h"
#include "base/text.h"
#include "game/character/auto_items.h"
#include "game/clan/storage.h"
#include "game/panel/info_box.h"
#include "game/panel/panel_state.h"
#include "login/LoginScr.h"
#include "login/SelectServerScr.h"
#include "platform/KavroUtil.h"
#include "platform/mFont.h"
#include "platform/mResources.h"
#include "requests/Service.h"
#include "social/ChatPopup.h"
#include "ui/Command.h"
#include "ui/InfoMe.h"
#include "ui/Input2Dlg.h"
#include "ui/InputDlg.h"
#include "ui/Menu.h"
#include "ui/TField.h"
#include "world/Char.h"
#include "world/Item.h"
#include "world/Npc.h"

namespace {
using GameCanvas::endDialog;
using GameCanvas::startOKDlg;
constexpr int codeLength = 6;  // of the account's protection code

Ref<Service> service() { return Service::GetCurrent(); }
// Has the effect of endDialog, because setCurrentDialog hands a null on to it.
void drop() { GameCanvas::setCurrentDialog(nullptr); }
std::string input() { return GameCanvas::getInputDlg()->field->text; }
std::string input1() { return GameCanvas::getInput2Dlg()->firstField->text; }
std::string input2() { return GameCanvas::getInput2Dlg()->secondField->text; }

// Gives nothing for text that is no number or doesn't fit an int. The range is checked before the
// cast, so 3000000000 is refused rather than turned into some other number.
std::optional<int> typedNumber(const std::string& typed) {
  auto n = number(trim(typed));
  if (!n || *n < std::numeric_limits<int>::min() || *n > std::numeric_limits<int>::max()) return std::nullopt;
  return int(*n);
}
int idIn(const Value& param) {  // of a character, given itself or by its id
  auto c = param.object<Char>();
  return c ? c->charId : param.get<int>();
}
void toast(const std::string& text) { InfoMe::showSystemMessageStyled(text, 20, mFont::style11); }

// ---- Talking to a merchant or teacher
Ref<Npc> npc() { return Char::ownChar()->npcFocus.get(); }
int npcTemplate() { return npc() ? npc()->template_->npcTemplateId : 0; }
// The request is also sent when no NPC has the focus, then with template 0.
void chooseNpcEntry(int entry, int option) {
  if (npc()) ChatPopup::addChatPopup("", 1, npc());
  service()->selectNpcMenu(0, npcTemplate(), entry, option);
}

// The first text isn't offered as an option. With texts A, B and C the second menu shows B and C,
// and a tap on C sends option 1. An entry with fewer than two texts is chosen at once with option
// 0.
void openNpcEntry(const Value& param) {
  auto texts = param.object<MyVector<std::string>>();
  if (!npc() || !texts) return;
  // Read before the second menu starts, because both use the same menu object and its selection.
  // The entry then travels as the parameter of action 88821.
  const int entry = GameCanvas::getMenu()->selected;
  if (texts->size() < 2) return chooseNpcEntry(entry, 0);
  MyVector<Command> options;
  for (int i = 1; i < texts->size(); i++)
    options.addElement(make<Command>(texts->elementAt(i), GameCanvas::getInstance(), 88821, entry));
  GameCanvas::getMenu()->startAt(options);
}

// ---- Amounts
void contributeToClan() {
  // The text is taken before endDialog, which may bring up another dialog from beneath.
  const auto typed = input();
  endDialog();
  const auto amount = typedNumber(typed);
  if (!amount) return;
  // With 500 coins, -1 and 501 are refused with a toast. Text that is no number closes the dialog
  // without a word.
  if (*amount < 0 || *amount > Char::ownChar()->coins) return toast(mResources::notEnoughXuToContribute);
  service()->contributeClanXu(*amount);
}
void withdrawFromClan() {
  const auto amount = typedNumber(input());
  endDialog();
  // Zero, negative or unreadable amounts close the dialog and send nothing.
  if (amount && *amount > 0) service()->withdrawClanFunds(*amount);
}
void splitStack(const Value& param) {
  const auto amount = typedNumber(input());
  const auto item = param.object<Item>();
  drop();
  // The bag can change while the dialog is open, so the item is looked for again before its index
  // is used. If it is gone, nothing is sent or said.
  if (!GameScr::isStillInBag(item)) return;
  // Both parts must keep at least one piece: a stack of 10 can give 1 to 9.
  if (amount && *amount > 0 && *amount < item->quantity) return service()->splitItemStack(item->index, *amount);
  startOKDlg(mResources::splitQuantityInvalid);
}

// ---- The account's protection code: six digits, sent as typed and not kept
void askProtectionCode() {
  GameCanvas::getInputDlg()->setInfo(mResources::enterProtectionPassword,
                                     make<Command>(mResources::agree, GameCanvas::getInstance(), 888361),
                                     TField::INPUT_PASSWORD);
  // Together with the check for shorter input in activateProtection, this limit leaves exactly six
  // characters.
  GameCanvas::getInputDlg()->field->maxLength = codeLength;
}
void activateProtection() {
  const auto typed = trim(input());
  // Closed before a refusal can open. This answer doesn't run inside Answering, so endDialog takes
  // the topmost dialog, and after startOKDlg that could be the notice itself.
  endDialog();
  // The length is judged before the digits: 12ab gets the notice about the length, 12ab56 the one
  // about digits.
  if (length(typed) < codeLength) return startOKDlg(mResources::protectionPasswordLength);
  if (auto code = typedNumber(typed)) return service()->activateProtection(*code);
  startOKDlg(mResources::protectionPasswordDigits);
}
// Sends any readable number without a check of its length; other input only closes the dialog.
void unlockProtection() {
  const auto code = typedNumber(input());
  endDialog();
  if (code) service()->unlockProtection(*code);
}
void changeProtection() {
  const auto before = trim(input1()), after = trim(input2());
  endDialog();
  if (length(before) < codeLength || length(after) < codeLength)
    return startOKDlg(mResources::protectionPasswordLength);
  const auto oldCode = typedNumber(before), newCode = typedNumber(after);
  if (!oldCode || !newCode) return startOKDlg(mResources::protectionPasswordDigits);
  // The codes are sent as numbers, which lose leading zeros: 012345 would become 12345. Anything
  // below 100000 is therefore refused.
  if (*oldCode < 100000 || *newCode < 100000) return startOKDlg(mResources::protectionPasswordNoZero);
  service()->changeProtection(*oldCode, *newCode);
}
void askCancelProtection() {
  const auto code = typedNumber(input());
  endDialog();
  if (!code) return toast(mResources::protectionPasswordWrong);
  // The typed code goes along as the parameter of the yes answer, 888391, so it needn't be typed
  // again. The no answer, 8882, only closes the question.
  GameCanvas::startYesNoDlgIds(mResources::askRemoveProtection, 888391, *code, 8882, {});
}

// ---- The way back to the start screen
void toStartScreen() {
  endDialog();
  LoginScr::setAutoLogin(false);
  auto start = ClientManager::currentContext().selectServerScr;
  start->switchToMe();
}

// A desktop can't send one: the player is told what to write, and to whom.
void showSms(const Value& param) {
  drop();
  if (auto sms = param.object<MyVector<std::string>>())
    GameMidlet::showSmsInstruction(sms->elementAt(0), sms->elementAt(1));
}

void renameCharacter(const Value& param) {
  // An empty name sends nothing and leaves the dialog open for another try.
  if (input().empty()) return;
  service()->renameCharacter(input(), param.get<int>());
  GameCanvas::startWaitDlg();
}

// run is a plain function pointer, so the lambdas in the table can't capture anything. What an
// answer needs must come through param or be read from the dialogs and the menu.
struct Action {
  int id;
  void (*run)(const Value& param);
};
// Entries that use typed text read it before they close the dialog. Those that show something new
// close the old dialog first, so that endDialog doesn't hit the new one.
const Action actions[] = {
    {1608, [](auto&) { service()->sendGreeting(input1(), input2(), 0), endDialog(); }},
    {16081, [](auto&) { service()->sendGreeting(input1(), input2(), 1), endDialog(); }},
    {1700, [](auto&) { service()->requestPanelAction(100, input(), GameScr::getLuckyWheelKind()), endDialog(); }},
    {8881, [](auto& link) { drop(), GameMidlet::downloadGame(link.template get<std::string>()); }},
    {8882, [](auto&) { drop(); }},
    {8883, showSms},
    {8884, [](auto&) { toStartScreen(); }},
    {8885, [](auto&) { GameMidlet::exitGame(); }},
    {8887, [](auto& inviter) { drop(), service()->acceptPartyInvitation(idIn(inviter)); }},
    {8888, [](auto& inviter) { endDialog(), service()->declinePartyInvitation(idIn(inviter)); }},
    {8890, [](auto& question) { endDialog(), service()->answerQuestion(question.template get<int>()); }},
    {8891, [](auto&) { drop(), service()->answerQuestion(0); }},
    {88810, [](auto& inviter) { endDialog(), service()->acceptTrade(idIn(inviter)); }},
    {88811, [](auto&) { endDialog(), service()->refuseInvitation(); }},
    {88812, [](auto& challenger) { endDialog(), service()->acceptFight(idIn(challenger)); }},
    {88816, [](auto&) { service()->topUpCard(input1(), input2()), endDialog(); }},
    {88817, [](auto&) { chooseNpcEntry(GameCanvas::getMenu()->selected, 0); }},
    {88818, [](auto& dialog) { service()->replyInput(dialog.template get<int>(), input()), endDialog(); }},
    {88819, [](auto& entry) { service()->selectServerMenu(entry.template get<int>()), GameScr::closeInfoBox(); }},
    {88820, openNpcEntry},
    {88821, [](auto& entry) { chooseNpcEntry(entry.template get<int>(), GameCanvas::getMenu()->selected); }},
    {88822, [](auto&) { chooseNpcEntry(GameCanvas::getMenu()->selected, 0); }},
    {88829, renameCharacter},
    {88830, [](auto& inviter) { endDialog(), service()->acceptClanInvitation(idIn(inviter)); }},
    {88831, [](auto& applicant) { endDialog(), service()->acceptClanApplication(idIn(applicant)); }},
    {88832,
     [](auto&) {
       // An empty notice closes the dialog and leaves the clan's notice as it is.
       const auto notice = input();
       endDialog();
       if (!notice.empty()) service()->setClanNotice(notice);
     }},
    {88833, [](auto&) { contributeToClan(); }},
    {88834, [](auto&) { withdrawFromClan(); }},
    {88835, splitStack},
    {88836, [](auto&) { askProtectionCode(); }},
    {888361, [](auto&) { activateProtection(); }},
    {88837, [](auto&) { unlockProtection(); }},
    {88838, [](auto&) { changeProtection(); }},
    {88839, [](auto&) { askCancelProtection(); }},
    {888391, [](auto& code) { endDialog(), service()->cancelProtection(code.template get<int>()); }},
    {88840, [](auto& challenger) { endDialog(), service()->acceptArenaChallenge(idIn(challenger)); }},
    {88841, [](auto& challenger) { endDialog(), service()->acceptClanChallenge(idIn(challenger)); }},
    {88842, [](auto&) { endDialog(), service()->acceptClanWarInvitation(); }},
    {88843,
     [](auto& item) {
       // The item must still be selectable in the clan's storage when the name is confirmed; if
       // selectStored fails, no request is sent.
       const auto member = input();
       endDialog();
       if (member.empty()) return startOKDlg(mResources::valueInvalid);
       if (clan::selectStored(item.template object<Item>())) service()->giveClanItem(member);
     }},
};

struct Canvas : IActionListener {
  void perform(int id, const Value& param) override {
    // The first entry with the id runs, so an id must stand in the table only once. An id that
    // isn't listed does nothing.
    for (auto& action : actions)
      if (action.id == id) return action.run(param);
  }
};
}  // namespace

// One listener serves all TABs. It keeps no state of its own, and being static it outlives the
// commands that point to it.
IActionListener* GameCanvas::getInstance() {
  static Canvas canvas;
  return &canvas;
}
