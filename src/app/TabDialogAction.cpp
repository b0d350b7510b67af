/*
 * Remembers session and character when a command is wrapped, and compares them with those of the
 * same context when the answer comes.
 */
#include "app/TabDialogAction.h"

#include "net/Session_ME.h"
#include "tabs/ClientManager.h"
#include "world/Char.h"

TabDialogAction::TabDialogAction(Ref<Command> command)
    : context_(ClientManager::currentContext()),
      session_(context_.session),
      ownChar_(context_.ownChar),
      command_(std::move(command)) {}

Ref<Command> TabDialogAction::wrap(const Ref<Command>& command) {
  if (!command) return nullptr;
  auto action = make<TabDialogAction>(command);
  auto wrapped = make<Command>(command->caption, action, 1);
  wrapped->param = action;  // keeps it alive
  return wrapped;
}

void TabDialogAction::perform(int, const Value&) {
  if (ClientManager::getActiveTab() != context_.tabId) return;
  // context_ is a reference and shows the present state, while session_ and ownChar_ still hold
  // what was there at the question.
  if (context_.session != session_ || context_.ownChar != ownChar_) return;
  ClientManager::runInTab(context_.tabId, [&] { command_->performAction(); });
}
