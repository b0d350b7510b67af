#pragma once
// A login ends at the characters or at a notice, whatever the server leaves out. Each step of it says by when the next
// one has to come; a player who has given up waiting is left alone. Of the running TAB.
#include <string>

#include "login/account.h"

constexpr int serverAnswerMs = 30000, packageAnswerMs = 120000;

void introduceClient();  // before an account is sent or registered
bool isOnGprs();         // as the server has been told
void startConnecting();  // a login follows
void sendLogin(const Account& account);
void leaveLogin();  // for another account's form: late characters of this one would take its place
void awaitLoginStep(int withinMs);
void awaitLoginLonger();  // the server has said that it takes a while: a full one keeps a queue
void endLoginWait();
void cancelLogin();  // by the player: what has been asked for isn't wanted any more, so the link goes with it
void failLogin(const std::string& reason);  // back at the start screen, the connection closed
