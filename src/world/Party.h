#pragma once
// Entries in the lists of people: parties, clan members, friends, enemies, duels, and ranked players to challenge.
#include <string>

#include "base/ref.h"

class Char;

class Party : public Object {
 public:
  Party(int classId, int level, std::string name, int size);      // a party to join, or a player who asks to join
  Party(int charId, int classId, std::string name, bool isLock);  // a member of the own party

  int charId = 0;
  int classId = 0;
  int level = 0;
  int classIconId = -1;
  std::string name;
  std::string clanName;  // the clan of a player who asks to join
  bool isLock = false;
  Weak<Char> member;  // null if this player isn't on the own character's map
  int size = 0;

  static int classIcon(int classId);  // -1 outside 0-6
  static void relinkAll();
  static void link(const Ref<Char>& c);
  static void unlink(int charId);
};

class Member : public Object {
 public:
  Member(int classId, int level, int type, std::string name, int pointClan, bool isOnline);

  int classIconId = 0;
  int level = 0;
  int type = 0;  // a ClanRole
  std::string name;
  bool isOnline = false;
  int pointClan = 0;
  int pointClanWeek = 0;
};

class Friend : public Object {
 public:
  Friend(std::string friendName, int type) : friendName(std::move(friendName)), type(type) {}
  std::string friendName;
  int type = 0;  // 3: online; 4: has asked to become a friend
};

class Ranked : public Object {
 public:
  Ranked() = default;
  Ranked(int id, std::string name, int rank, std::string info)
      : id(id), rank(rank), name(std::move(name)), info(std::move(info)) {}
  int id = 0;
  int rank = 0;
  std::string name;
  std::string info;
};

class DunItem : public Object {
 public:
  DunItem() = default;
  DunItem(int id, std::string nameA, std::string nameB) : id(id), nameA(std::move(nameA)), nameB(std::move(nameB)) {}
  int id = 0;
  std::string nameA, nameB;
};
