#include "platform/ImageLoader.h"

#include <condition_variable>
#include <map>
#include <mutex>
#include <thread>
#include <vector>

#include "base/guard.h"
#include "platform/Image.h"

namespace {
constexpr int workerCount = 2;

struct Pool {
  std::mutex lock;
  std::condition_variable_any wake;
  std::multimap<int, std::string, std::greater<>> waiting;  // by priority, then in order
  std::vector<std::pair<std::string, Ref<Image>>> finished;
  std::vector<std::jthread> workers;

  void work(std::stop_token stop) {
    std::unique_lock hold(lock);
    while (wake.wait(hold, stop, [&] { return !waiting.empty(); })) {
      const std::string path = std::move(waiting.begin()->second);
      waiting.erase(waiting.begin());
      hold.unlock();
      Ref<Image> image;
      guard("ImageLoader", [&] { image = Image::createImage(path); });
      hold.lock();
      finished.emplace_back(path, std::move(image));
    }
  }
};

Pool& pool() {
  static Pool pool;
  return pool;
}
std::map<std::string, Ref<ImageLoad>, std::less<>> running;
}  // namespace

Ref<ImageLoad> ImageLoader::load(std::string_view path, int priority) {
  if (auto it = running.find(path); it != running.end()) return it->second;
  auto load = make<ImageLoad>();
  load->path = path;
  running[load->path] = load;
  Pool& p = pool();
  {
    std::lock_guard hold(p.lock);
    p.waiting.emplace(priority, load->path);
  }
  while (p.workers.size() < workerCount) p.workers.emplace_back([&p](std::stop_token stop) { p.work(stop); });
  p.wake.notify_one();
  return load;
}

void ImageLoader::update() {
  if (running.empty()) return;
  std::vector<std::pair<std::string, Ref<Image>>> finished;
  {
    std::lock_guard hold(pool().lock);
    finished.swap(pool().finished);
  }
  for (auto& [path, image] : finished) {
    const auto it = running.find(path);
    if (it == running.end()) continue;
    it->second->isDone = true;
    it->second->image = std::move(image);
    running.erase(it);
  }
}

void ImageLoader::stop() {
  pool().workers.clear();
  running.clear();
}
