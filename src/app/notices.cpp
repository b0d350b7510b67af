/*
 * Queues messages and shows the oldest in an OK dialog once nothing else is open. Failed writes
 * are retried on each update, even while messages wait.
 */
#include "app/notices.h"

#include <deque>

#include "app/SplashScr.h"
#include "platform/RMS.h"
#include "ui/GameCanvas.h"
#include "ui/Menu.h"

namespace {
std::deque<std::string> waiting;

bool isScreenFree() {
  return !as<SplashScr>(GameCanvas::getCurrentScreen()) && !GameCanvas::getCurrentDialog() &&
         !GameCanvas::getMenu()->isShowing;
}
}  // namespace

void Notices::add(const std::string& text) { waiting.push_back(text); }

void Notices::update() {
  if (RMS::retryFailedWrite())
    add("Không lưu được tài khoản và cài đặt: ổ đĩa đầy hoặc thư mục không cho ghi. Hãy sửa trước khi thoát, nếu không "
        "những thay đổi mới sẽ mất.");
  if (waiting.empty() || !isScreenFree()) return;
  // front() is a reference into the queue, so the text is removed only after its use.
  GameCanvas::startOKDlg(waiting.front());
  waiting.pop_front();
}
