/*
 * Runs jobs on a few threads and hands actions back to the main thread. Add queues a job and
 * starts a thread if the idle ones don't suffice; threads take jobs until Finish lets them run the
 * queue empty and joins them. What a job brings back goes through Post and runs when RunPosts is
 * called. One mutex guards the pool, another the posts.
 */
#include "engine/async/worker.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/async/wait_outside.h"
#include "engine/core/console.h"

namespace engine {
namespace {

// Set while statics are initialised, which happens on the thread that starts the program.
const std::thread::id mainThread = std::this_thread::get_id();
std::mutex postLock;
std::deque<std::function<void()>> posts;

class Workers {
public:
  void Add(std::function<void()> job, bool mayWait) {
    std::lock_guard lock(mutex);
    if (areHeld && mayWait) return held.push_back(std::move(job));
    jobs.push_back(std::move(job));
    BeginNext();
  }
  void WaitOutside(bool begins) {
    std::lock_guard lock(mutex);
    // Four busy and one of them waiting make the limit 5, so a fifth job may begin; afterwards a
    // queued one waits until fewer than four are busy.
    begins ? ++waiting : --waiting;
    if (begins) BeginNext();
  }
  void Finish() {
    std::unique_lock lock(mutex);
    finishing = true;
    while (!threads.empty() || !held.empty()) {  // the last jobs may bring more, and threads for them
      if (!held.empty()) threads.emplace_back([jobs = std::exchange(held, {})] { std::ranges::for_each(jobs, Do); });
      auto ending = std::exchange(threads, {});
      // The ending threads need the lock to take their last jobs, so joining with it held would
      // hang.
      lock.unlock();
      wake.notify_all();
      for (auto& thread : ending) thread.join();
      lock.lock();
    }
    finishing = false;
  }
  void Hold(bool hold) {
    // Runs what is left first, so held jobs are not stranded when holding ends.
    Finish();
    std::lock_guard lock(mutex);
    areHeld = hold;
  }
  ~Workers() { Finish(); }

private:
  static constexpr std::size_t Most = 4;  // at work: beside those that wait for somebody outside
  std::mutex mutex;
  std::condition_variable wake;
  std::deque<std::function<void()>> jobs, held;
  std::vector<std::thread> threads;
  std::size_t idle = 0, busy = 0, waiting = 0;  // the busy ones include those that wait
  bool finishing = false, areHeld = false;

  // With the lock held.
  void BeginNext() {
    if (idle < jobs.size() && threads.size() < Most + waiting) threads.emplace_back([this] { Work(); });
    wake.notify_one();
  }

  static void Do(const std::function<void()>& job) {
    try {
      job();
    } catch (...) {
      LogCurrentException("worker");
    }
  }
  void Work() {
    std::unique_lock lock(mutex);
    for (;;) {
      ++idle;
      // While finishing the limit is off: a thread takes jobs until none is left, then returns.
      wake.wait(lock, [&] { return (!jobs.empty() && busy < Most + waiting) || finishing; });
      --idle;
      if (jobs.empty()) return;
      auto job = std::move(jobs.front());
      jobs.pop_front();
      ++busy;
      lock.unlock();
      Do(job);
      // Destroys what the job holds before the lock is taken: a destructor that calls the pool
      // would block on it.
      job = nullptr;
      lock.lock();
      --busy;
    }
  }
};
Workers& TheWorkers() {
  static Workers workers;
  return workers;
}

}  // namespace

bool IsMainThread() { return std::this_thread::get_id() == mainThread; }

void Post(std::function<void()> f) {
  std::lock_guard lock(postLock);
  posts.push_back(std::move(f));
}

void RunPosts() {
  for (;;) {
    std::function<void()> f;
    {
      std::lock_guard lock(postLock);
      if (posts.empty()) return;
      // Taken out under the lock but run without it, so an action may post another.
      f = std::move(posts.front());
      posts.pop_front();
    }
    try {
      if (f) f();
    } catch (...) {
      LogCurrentException("posted action");
    }
  }
}

void RunOnWorker(std::function<void()> job) { TheWorkers().Add(std::move(job), true); }
void WriteOnWorker(std::function<void()> job) { TheWorkers().Add(std::move(job), false); }
void FinishWorkers() { TheWorkers().Finish(); }
WaitOutside::WaitOutside() { TheWorkers().WaitOutside(true); }
WaitOutside::~WaitOutside() { TheWorkers().WaitOutside(false); }
void HoldWorkers(bool hold) { TheWorkers().Hold(hold); }

}  // namespace engine
