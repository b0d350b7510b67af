/*
 * Passes web addresses to the host; a link that it can't open, or that has another scheme, is
 * shown as text in a dialog.
 */
#include "ui/links.h"

#include "base/text.h"
#include "platform/mResources.h"
#include "port/port.h"
#include "ui/canvas_dialogs.h"

namespace {
bool isWebLink(const std::string& url) {
  return startsWithIgnoreCase(url, "http://") || startsWithIgnoreCase(url, "https://");
}
}  // namespace

namespace GameMidlet {
// The check comes first, so an address such as "file:..." never reaches the host.
bool platformRequest(const std::string& url) { return isWebLink(url) && port::get().host.openUrl(url); }
void openLink(const std::string& link) {
  if (!platformRequest(link)) GameCanvas::startOKDlg(link);
}

void showSmsInstruction(std::string sms, std::string number) {
  number = replaceAll(number, "sms://", "");
  GameCanvas::endDialog();
  GameCanvas::startOKDlg(sms + mResources::sendTo + number);
}
}  // namespace GameMidlet
