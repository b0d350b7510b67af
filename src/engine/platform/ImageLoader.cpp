/*
 * Runs picture jobs on two worker threads and completes them on the main thread. load() and
 * decode() queue a job in the one shared pool. The job does the slow work on a worker and returns
 * a Result, which waits in finished until update() calls it. So the map of running loads and the
 * images handed in are touched on the main thread alone and need no lock.
 */
#include "platform/ImageLoader.h"

#include <condition_variable>
#include <functional>
#include <map>
#include <mutex>
#include <thread>
#include <vector>

#include "base/guard.h"
#include "platform/ArrayCast.h"
#include "platform/Image.h"
#include "port/port.h"

namespace {
constexpr int workerCount = 2;

using Result = std::function<void()>;  // called by update() on the main thread

struct Pool {
  std::mutex lock;
  std::condition_variable_any wake;
  std::multimap<int, std::function<Result()>, std::greater<>> waiting;  // highest priority first, then the oldest
  std::vector<Result> finished;
  std::vector<std::jthread> workers;

  void add(int priority, std::function<Result()> job) {
    {
      std::lock_guard hold(lock);
      waiting.emplace(priority, std::move(job));
    }
    while (workers.size() < workerCount) workers.emplace_back([this](std::stop_token stop) { work(stop); });
    wake.notify_one();
  }
  void work(std::stop_token stop) {
    std::unique_lock hold(lock);
    while (wake.wait(hold, stop, [&] { return !waiting.empty(); })) {
      const auto job = std::move(waiting.begin()->second);
      waiting.erase(waiting.begin());
      // Other threads can add jobs, deliver results or collect them while this job runs.
      hold.unlock();
      Result result = job();
      hold.lock();
      finished.push_back(std::move(result));
    }
  }
};

Pool& pool() {
  static Pool pool;
  return pool;
}
std::map<std::string, Ref<ImageLoad>, std::less<>> running;

void finish(const std::string& path, const Ref<Image>& image) {
  // Taking the load out of the map lets a later load() of the same path start afresh.
  const auto load = running.extract(path);
  if (load.empty()) return;
  load.mapped()->isDone = true;
  load.mapped()->image = image;
}
}  // namespace

Ref<ImageLoad> ImageLoader::load(std::string_view path, int priority) {
  if (auto it = running.find(path); it != running.end()) return it->second;
  auto load = make<ImageLoad>();
  load->path = path;
  running[load->path] = load;
  pool().add(priority, [path = load->path]() -> Result {
    Ref<Image> image;
    guard("[ImageLoader] ", [&] { image = Image::createImage(path); });
    return [path, image] { finish(path, image); };
  });
  return load;
}

void ImageLoader::decode(Ref<Image> image, Array<std::int8_t> file) {
  pool().add(0, [image, file = std::move(file)]() -> Result {
    std::shared_ptr<port::Texture> texture;
    guard("[ImageLoader] ", [&] {
      if (const auto bitmap = port::decodeImage(ArrayCast::view(file))) texture = port::get().painter.upload(*bitmap);
    });
    return [image, texture] { image->texture = texture; };
  });
}

void ImageLoader::update() {
  std::vector<Result> finished;
  {
    // Held just for the swap, so that workers can deliver while the results are being completed.
    std::lock_guard hold(pool().lock);
    finished.swap(pool().finished);
  }
  for (auto& complete : finished) complete();
}

void ImageLoader::stop() {
  // Destroying a jthread requests a stop and joins it. wait() still returns true while jobs are
  // waiting, so the workers empty the queue first.
  pool().workers.clear();
  running.clear();
}
