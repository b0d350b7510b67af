#pragma once
// What a TAB logs in with, and which character of it played last: kept over a restart, one for all servers of the list.
// An address from the command line has its own. Everything here is about the running TAB. Main thread.
#include <string>

struct Account {
  enum Kind {
    Saved,
    Typed,       // into a form: saved as soon as the server lets it in
    Registering  // by a guest, without an answer so far: it may have the guest's characters by now
  };
  std::string name, password;
  Kind kind = Saved;

  bool isGuest() const;  // none, or one that the server has made up for quick play

  static const Account& current();   // "continue" logs in with it
  static void load();                // the one that is kept for the chosen server; a typed one stays
  static void use(Account account);  // from now on, without saving it
  static void keep(Account account);

  // A guest who registers has several names until a login shows the characters.
  static void alsoTry(Account account);
  static void refused();                     // the next login tries another one
  static bool accepted(bool hasCharacters);  // false: another one is tried first

  static const std::string& character();  // the last one that was chosen; a TAB with one opens with the program
  static void setCharacter(const std::string& name);
};
