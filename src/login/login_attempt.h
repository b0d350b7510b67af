#pragma once
// Connects the current account and logs it in. Each step sets a timeout for the server's next reply. If the reply
// doesn't come in time, failLogin() is called, unless the player has cancelled the login.
#include <string>

#include "login/account.h"

constexpr int replyTimeoutMs = 30000, packageTimeoutMs = 120000;

void sendClientDetails();  // tells the server about this client; call it before the first request about an account
void startConnecting();    // connects and shows "please wait"; a login or another request follows
void sendLogin(const Account& account);
// Call it when a login form opens. Cancels a login that still runs, because its character list would replace the form.
void dropPendingLogin();
void startLoginTimeout(int withinMs);
void restartLoginTimeout();  // call it when the server asks to wait, for example because it is full
void stopLoginTimeout();
void cancelLogin();  // closes the connection, so that a late reply can't log in
// Cancels the login and shows the reason; an account that reconnects just tries again.
void failLogin(const std::string& reason);
