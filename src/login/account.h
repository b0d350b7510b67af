#pragma once
// The login data of the current account, and the name of the character that played last. Both are saved, once for all
// servers of the list; only a server from the command line has its own. Main thread.
#include <string>

struct Account {
  enum Kind {
    Saved,
    Typed,       // typed by the player; saved when the server accepts it
    Registering  // a guest has registered with it but got no reply; it may own the guest's characters
  };
  std::string name, password;
  Kind kind = Saved;

  bool isGuest() const;  // no account yet, or one that the server has created for quick play

  static const Account& current();  // the login data for "continue" on the start screen
  // The login data that the login form suggests: typed data that the server has refused, otherwise the current login
  // data. If that is a guest's, the form starts empty.
  static Account forForm();
  static void load();  // loads the saved login data and character; keeps login data that the player has typed
  static void use(Account account);   // sets the current login data without saving it
  static void keep(Account account);  // sets and saves the current login data

  // Call it when a guest registers. If the server's reply is lost, the guest's characters may belong to the old or to
  // the new account, so the next logins try one after the other until one has characters.
  static void addPossibleAccount(Account account);
  // Call it when the server has refused the login. Typed login data is replaced with the saved login data, other
  // login data with the next possible account. If there is no replacement, nothing changes.
  static void onRefused();
  static bool onAccepted(bool hasCharacters);  // false: no characters, so log in again with the next account

  // The name of the last chosen character. An account that has one is opened again at the next start.
  static const std::string& character();
  static void setCharacter(const std::string& name);
  static void closed();  // call it when the player closes the account: forgets the character, keeps saved login data
};
