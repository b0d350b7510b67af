#pragma once
// Sends requests to the game server, one function for each. GetCurrent() sends for the current account. A request is
// queued and the function returns at once. If it can't be built, for example because an item is missing, it is logged
// and dropped. A number that is too big for its field loses its high bits.
// Each group below names its file. Requests that look into items, monsters or characters are in
// world/service_objects.cpp instead.
#include <cstdint>
#include <string_view>

#include "base/MyVector.h"
#include "base/array.h"
#include "platform/myReader.h"

class Char;
class Item;
class Message;
class Mob;
class Session_ME;
enum class Cmd : std::int16_t;  // requests/commands.h

class Service : public Object {
 public:
  using Text = std::string_view;
  using Slots = Array<Ref<Item>>;  // the slots of a panel; empty ones are skipped

  explicit Service(int tab);
  static Ref<Service> Get(int tab);  // the service of tab 0 if the number is invalid
  static Ref<Service> GetCurrent();

  // Account and character (service_account.cpp)
  struct Client {
    int zoom;
    bool isGprs;
    int width, height;  // of the window, in logical pixels
    int language, provider;
    Text agent;
  };
  void introduce(const Client& client);      // call it before the first request about an account
  bool isOnGprs() const { return isGprs_; }  // the value that introduce() has sent
  void login(Text account, Text password, Text version, Text deviceCode, int server);
  void requestPassword(Text account);  // the server replies with the text of an SMS that the player must send
  void registerAccount(Text account, Text password, Text phone);
  void sendPersonalInfo(Text fullName, Text birthDate, Text address, Text idCard, Text issued, Text issuedAt,
                        Text contact);
  void selectCharacter(Text name);
  void createCharacter(Text name, int gender, int hairPart);
  void renameCharacter(Text newName, int promptId);
  void activateProtection(int code);
  void changeProtection(int oldCode, int newCode);
  void unlockProtection(int code);
  void cancelProtection(int code);
  void topUpCard(Text serial, Text code);
  void reportToAdmin(Text report);
  void sendLocation();
  void saveRMS(Text record, const Bytes& data, int flag);  // a record that the server keeps for the character
  void loadRMS(Text record);

  // Movement, maps and zones (service_move.cpp)
  void sendMove(int x, int y);  // does nothing if this was the last position sent
  void forgetLastMove();  // the next sendMove() is sent in any case; call it when the server has moved the character
  void requestChangeMap();
  void teleportToMap(int map);
  void requestZoneList();
  void changeZone(int zone, int scrollIndex = -1);
  void returnToVillage();
  void reviveInPlace();
  void setOfflineTraining(bool on, int hours);  // 1 to 72 hours

  // NPCs, menus, questions, rewards and the card game (service_menu.cpp)
  void requestNpcMenu(int npcTemplate);
  void selectNpcMenu(int kind, int npcTemplate, int entry, int option);
  void selectNpcOption(int npcTemplate, int entry, int option = -1);
  void selectServerMenu(int entry);
  void replyInput(int dialog, Text text);
  void requestPanelAction(int action, Text text, int value);
  void answerQuestion(int answer);
  void selectVersusEntry(int entry);
  void challengeListAction(int action, Text name);  // action: 1 challenge the player, 0 show information
  void openUI(int kind);
  void claimEvaluationReward();
  void claimResultReward();
  void sendLatHinh(int card);  // turns this card of the card game
  void sendComboKey(int key);

  // Game data and pictures that this computer doesn't have (service_data.cpp)
  void requestGameData();
  void requestMapData();
  void requestSkillData();
  void requestItemData();
  void sendDataReady();
  void requestSmallImage(int icon);
  void requestMapTemplate(int map);
  void requestMobImage(int mobTemplate);
  void requestEffectAutoData(int kind, int effect);  // kind 0 picture, 1 frames
  void requestEffectImage(int effect);
  void requestSkillEffectData(int effect);

  // Fights and skills (service_combat.cpp). focus is the kind of the main target: 1 a monster, 2 a player. If it is 0,
  // nothing is sent.
  void sendAttack(const MyVector<Mob>& mobs, const MyVector<Char>& chars, int focus);
  void selectSkill(int skillTemplate);
  void useSkillOnSelf();
  void useSkillOnChar(int charId);
  void focusMob(int mobIndex);
  void giveCandy(int mobTemplate);
  void addPotentialPoints(int stat, int amount);
  void addSkillPoints(int skillTemplate, int amount);
  void setPkMode(int mode);

  // Items: bag, box, body, mount (service_item.cpp)
  void pickItem(int groundItem);
  void dropItem(int bagIndex);
  void useItem(int bagIndex);
  void useItemAll(int bagIndex, int itemTemplate);
  void useItemChoice(int bagIndex, int choice);
  void splitItemStack(int bagIndex, int amount);
  void itemBodyToBag(int slot);
  void itemMonToBag(int slot);
  void companionItemToBag(int slot);
  void itemBoxToBag(int boxIndex);
  void itemBagToBox(int bagIndex);
  void bagSort();
  void boxSort();
  void depositBoxXu(int amount);
  void withdrawBoxXu(int amount);
  void requestItemInfo(int place, int index);
  void requestItemPlayer(int charId, int slot);

  // Shops, stalls, upgrades and stones (service_shop.cpp)
  void buyItem(int shop, int index, int quantity, bool isAutomatic = false);
  void sellItem(int bagIndex, int quantity = 1);
  void sellOnStall(const Ref<Item>& item, int price);
  void requestStallEntry(int listing);
  void buyStallEntry(int listing);
  void refineStonesXu(const Slots& stones);
  void refineStonesYen(const Slots& stones);
  void refineHighStones(const Slots& stones);
  void upgradeItem(const Ref<Item>& item, const Slots& stones, bool insurance,
                   const Array<int>& counts = {});  // how many stones of each slot; empty: all of them
  void splitItem(const Ref<Item>& item);
  void refineItem(const Ref<Item>& item, const Slots& materials);
  void transferEquipment(const Ref<Item>& item, const Slots& crystals);  // costs 20 crystals
  void setGem(const Ref<Item>& gem, const Ref<Item>& item, const Slots& stones);
  void feedGem(const Ref<Item>& gem, const Slots& others);
  void cutGem(const Ref<Item>& gem);
  void removeGems(const Ref<Item>& item);
  void transformItem(int bagIndex1, int bagIndex2, int bagIndex3);

  // Chat and voice (service_chat.cpp). A chat line can link an item of the player: source is the list that holds the
  // item, index the item's place in that list.
  void chat(Text text, bool hasItem = false, int source = -1, int index = -1);
  void chatPrivate(Text name, Text text, bool hasItem = false, int source = -1, int index = -1);
  void chatWorld(Text text);
  void chatParty(Text text, bool hasItem = false, int source = -1, int index = -1);
  void chatClan(Text text, bool hasItem = false, int source = -1, int index = -1);
  void sendGreeting(Text to, Text wish, int kind);
  void voiceMap(int durationMs, int codec, const Bytes& sound);  // 1 to 64000 bytes of sound
  void voicePrivate(Text name, int durationMs, int codec, const Bytes& sound);
  void voiceWorld(int durationMs, int codec, const Bytes& sound);
  void voiceParty(int durationMs, int codec, const Bytes& sound);
  void voiceClan(int durationMs, int codec, const Bytes& sound);
  void sendVoice(Cmd channel, Text name, int durationMs, int codec, const Bytes& sound);

  // Other players: party, friends, trade, duels (service_social.cpp)
  void createParty();
  void leaveParty();
  void requestPartySearch();
  void setPartyLocked(bool locked);
  void requestJoinParty(Text leader);
  void acceptJoinRequest(Text name);
  void rejectJoinRequest(Text name);
  void inviteToParty(Text name);
  void acceptPartyInvitation(int inviter);
  void declinePartyInvitation(int inviter);
  void handOverPartyLeader(int row);
  void expelPartyMember(int row);
  void requestFriendList();
  void requestEnemyList();
  void addFriend(Text name);
  void removeFriend(Text name);
  void requestTrade(int charId);
  void acceptTrade(int inviter);
  void lockTradeOffer(int xu, const Slots& offer);
  void confirmTrade();  // agrees to both locked offers
  void refuseInvitation();
  void cancelTrade();
  void requestFight(int charId);
  void acceptFight(int challenger);
  void requestBerserker(int charId);  // begins to hunt this player
  void acceptArenaChallenge(int challenger);
  void acceptClanChallenge(int challenger);
  void requestPlayerInfo(Text name);
  void requestCharsInfo(const MyVector<Char>& chars);  // requests their places and HP

  // Clan (service_clan.cpp)
  void inviteToClan(int charId);
  void acceptClanInvitation(int inviter);
  void requestJoinClan(int charId);
  void acceptClanApplication(int charId);
  void requestClanLog();
  void requestClanInfo();
  void requestClanMembers();
  void requestClanGuardians();
  void setClanNotice(Text notice);
  void setClanRole(Text name, int role);  // 3 deputy, 2 elder, 0 member
  void expelClanMember(Text name);
  void leaveClan();
  void upgradeClan();
  void contributeClanXu(int amount);
  void withdrawClanFunds(int amount);
  void clanMemberCommand(Text name);
  void inviteToClanWar(Text name);
  void inviteAllToClanWar();
  void acceptClanWarInvitation();
  void openClanFeature();
  void giveClanItem(int slot, Text name);  // slot: index in the clan's storage
  void useClanItem(int slot);
  void distributeToClan(const Slots& items);
  void requestClanList();
  void applyToClan(Text clan);
  void requestClanApplications();
  void clearClanApplications();
  void answerClanApplication(Text name, bool accepted);

  // Feature panels, glory, mail and auction (service_panel.cpp)
  void requestWelfareState();
  void buyWelfarePackage(int operation, int tab, int subTab, int package, int price = 0);
  void requestActivityTab(int tab, int subTab);
  void claimActivityReward(int kind, int value);
  void requestRankingConfig();
  void requestRankingPage(int tab, int subTab);
  void requestBetRoom(int room);
  void placeBet(int room, int category, int amount);
  void requestBetHistory(int room);
  void requestBossNotices();
  void requestGloryTask(const Array<int>& choices, Text opponent);
  void endGlory();
  void sendGloryTarget(int charId);
  void requestGloryRoute(int map);
  void reportNoMobsLeft(int map);
  void requestMailList();
  void readMail(int mail);
  void takeMailAttachments(int mail);
  void deleteMail(int mail);
  void clearSelectedMails();
  void clearAllMails();
  void requestAuctionList(int kind);
  void sendAuctionBid(int entry, int amount);
  void buyOutAuction(int entry);

 private:
  template <class... F>
  void send(Cmd command, const F&... fields);

  const Ref<Session_ME> session_;
  int lastMoveX_ = 0, lastMoveY_ = 0;
  bool isGprs_ = true;
};
