// Runs every test in a process of its own, several at the same time. So no test can influence another, and a crash
// fails only one. The processes are forked from this one, because that is much faster than starting the program again.
#include <fnmatch.h>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>
#include <cstdlib>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <map>
#include <string>
#include <thread>
#include <vector>

#include "base/random.h"
#include "base/text.h"
#include "tabs/moments.h"

namespace {
// Selects the tests that match the filter, forks a child for each and prints the output of those
// that fail. The loop in main() fills the free places, waits until some child ends, judges it by
// its exit status and starts the next. Each child writes into a temporary file that the parent
// opened before the fork. A map from process id to test leads from an ended child back to its
// name, file and start time.
constexpr unsigned timeoutSeconds = 300;  // for one test; the computer may be busy with other things

// An empty list matches no name, so selectedTests() has to treat an empty wanted part as "all"
// itself.
bool matchesOne(const std::string& name, const std::string& patterns) {
  for (auto& pattern : split(patterns, ":"))
    if (fnmatch(pattern.c_str(), name.c_str(), 0) == 0) return true;
  return false;
}

std::vector<std::string> selectedTests() {
  std::string wanted = GTEST_FLAG_GET(filter), unwanted;
  // "Disk.*-Disk.A*" is split into wanted "Disk.*" and unwanted "Disk.A*". With "-Disk.A*" the
  // wanted part is empty, and all other tests run.
  if (auto minus = wanted.find('-'); minus != wanted.npos) {
    unwanted = wanted.substr(minus + 1);
    wanted.resize(minus);
  }
  std::vector<std::string> names;
  auto& all = *testing::UnitTest::GetInstance();
  for (int s = 0; s < all.total_test_suite_count(); s++) {
    auto& suite = *all.GetTestSuite(s);
    for (int t = 0; t < suite.total_test_count(); t++) {
      const std::string name = text(suite.name(), '.', suite.GetTestInfo(t)->name());
      if ((wanted.empty() || matchesOne(name, wanted)) && !matchesOne(name, unwanted)) names.push_back(name);
    }
  }
  return names;
}

struct Running {
  std::string name;
  std::FILE* output;
  std::chrono::steady_clock::time_point since;
};

pid_t startTest(const std::string& name, std::FILE* output) {
  // Text still in a buffer would be copied by fork() and then written by both processes.
  std::fflush(nullptr);
  const pid_t child = fork();
  if (child != 0) return child;
  dup2(fileno(output), STDOUT_FILENO);
  dup2(fileno(output), STDERR_FILENO);
  const char* fuzzSeconds = std::getenv("PELQ_FUZZ_SECONDS");
  const unsigned crossingSeconds = std::getenv("PELQ_CROSS") ? 600 : 0;
  // When the time is over, SIGALRM ends the child and the test counts as failed. With PELQ_CROSS
  // set and 60 fuzz seconds the limit is 300 + 600 + 60 = 960 seconds.
  alarm(timeoutSeconds + crossingSeconds + unsigned(fuzzSeconds ? std::atoi(fuzzSeconds) : 0));
  GTEST_FLAG_SET(filter, name);
  // The child must not return, or it would go on with the parent's loop and start tests itself.
  std::exit(RUN_ALL_TESTS());
}

void printOutput(std::FILE* from) {
  // Parent and child share one file position, which the child's output has moved to the end.
  std::rewind(from);
  char block[4096];
  while (auto n = std::fread(block, 1, sizeof block, from)) std::fwrite(block, 1, n, stdout);
}
}  // namespace

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  const char* seed = std::getenv("PELQ_SEED");
  // The seed is set before the fork, so every child starts with the same one. It is 1 unless
  // PELQ_SEED says otherwise, which makes runs repeatable.
  if (!std::getenv("PELQ_FUZZ_SECONDS")) setRandomSeed(seed ? std::strtoull(seed, nullptr, 10) : 1);
  if (seed) shuffleSteps(unsigned(std::atoi(seed)));
  const auto names = selectedTests();
  if (GTEST_FLAG_GET(list_tests) || names.size() == 1) return RUN_ALL_TESTS();

  const char* jobs = std::getenv("JOBS");
  // hardware_concurrency() may return 0 if the number is unknown.
  const auto atOnce = std::size_t(std::max(1, jobs ? std::atoi(jobs) : int(std::thread::hardware_concurrency())));
  std::map<pid_t, Running> running;
  std::size_t next = 0, passed = 0;
  std::vector<std::string> failed;
  const bool isWatched = isatty(STDOUT_FILENO) == 1;  // show progress in a terminal, list slow tests in a log
  while (next < names.size() || !running.empty()) {
    while (next < names.size() && running.size() < atOnce) {
      auto* output = std::tmpfile();
      const pid_t child = startTest(names[next], output);
      running[child] = {names[next++], output, std::chrono::steady_clock::now()};
    }
    int status = 0;
    // Taking the entry out of the map frees a place for the next test.
    auto test = running.extract(wait(&status));
    if (test.empty()) continue;
    const std::chrono::duration<double> took = std::chrono::steady_clock::now() - test.mapped().since;
    if (WIFEXITED(status) && WEXITSTATUS(status) == 0) {
      passed++;
      if (!isWatched && took.count() > 5) std::printf("slow: %s %.1f s\n", test.mapped().name.c_str(), took.count());
    } else {
      printOutput(test.mapped().output);
      if (WIFSIGNALED(status)) std::printf("ended by signal %d\n", WTERMSIG(status));
      failed.push_back(test.mapped().name);
    }
    std::fclose(test.mapped().output);
    if (isWatched) std::printf("\r%zu of %zu ", passed + failed.size(), names.size()), std::fflush(stdout);
  }
  if (isWatched) std::puts("");
  for (auto& name : failed) std::printf("FAILED %s\n", name.c_str());
  std::printf("%zu passed, %zu failed\n", passed, failed.size());
  // A filter that matches nothing leaves passed at 0, and that counts as a failure.
  return failed.empty() && passed > 0 ? 0 : 1;
}
