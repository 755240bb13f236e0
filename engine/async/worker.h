#pragma once
#include <functional>
#include <memory>
#include <type_traits>

#include "engine/async/task.h"

// The way to other threads and back.
namespace engine {

// Any thread: runs f on the main thread, in order. What is posted while the posts run belongs to the same frame.
void Post(std::function<void()> f);
void RunPosts();  // for the frame loop
bool IsMainThread();

void RunOnWorker(std::function<void()> job);
void FinishWorkers();  // waits for all jobs: before the program ends

// For tests: jobs begin only in FinishWorkers, one after the other. So what they bring comes in the same frame and in
// the same order on each device, however much it has to do.
void HoldWorkers(bool hold);
void WriteOnWorker(std::function<void()> job);  // brings nothing, and is never held: the game may wait for the file

// Runs f on a worker. Its result or exception arrives on the main thread.
template <class F>
auto OnWorker(F f) {
  using T = std::invoke_result_t<F>;
  Completion<T> completion;
  struct Job {  // made and destroyed on the main thread, as the completion must be
    F f;
    Completion<T> completion;
    std::exception_ptr error;
    std::conditional_t<std::is_void_v<T>, char, std::optional<std::conditional_t<std::is_void_v<T>, char, T>>> result{};
  };
  auto* job = new Job{std::move(f), completion, nullptr};
  RunOnWorker([job] {
    try {
      if constexpr (std::is_void_v<T>) job->f();
      else job->result.emplace(job->f());
    } catch (...) {
      job->error = std::current_exception();
    }
    Post([job] {
      std::unique_ptr<Job> done(job);
      if (done->error) done->completion.Fail(done->error);
      else if constexpr (std::is_void_v<T>) done->completion.Complete();
      else done->completion.Complete(std::move(*done->result));
    });
  });
  return completion;
}

}  // namespace engine
