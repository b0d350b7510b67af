#pragma once
// Makes sure that a login ends, with the character list or with a notice, even if the server doesn't reply. Each step
// sets a timeout for the next one. A player who has cancelled the login isn't told of a timeout. For the current
// account.
#include <string>

#include "login/account.h"

constexpr int replyTimeoutMs = 30000, packageTimeoutMs = 120000;

void sendClientDetails();  // tells the server about this client; call it before the first request about an account
bool isOnGprs();           // what sendClientDetails() has told the server
void startConnecting();    // connects and shows "please wait"; a login or another request follows
void sendLogin(const Account& account);
void dropPendingLogin();  // call it when a login form opens: cancels a login, whose character list would replace the
                          // form
void startLoginTimeout(int withinMs);
void restartLoginTimeout();  // the server has asked to wait, for example because it is full: restarts the timeout
void stopLoginTimeout();
void cancelLogin();  // closes the connection, so that a late reply can't log in
// Cancels the login and shows the reason; an account that reconnects just tries again.
void failLogin(const std::string& reason);
