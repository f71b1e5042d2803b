/*
 * Checks that work runs on worker threads while its reply or error is handed over inside Poll, on
 * the polling thread. Without a poll, no reply runs.
 */
#include "engine/base/Threads.h"

#include <gtest/gtest.h>

#include <stdexcept>

using namespace Engine;

void PollUntilIdle(Workers& workers) {
  // Idle must stay false until the replies have been delivered, or the sum would be checked too
  // early.
  while (!workers.Idle()) {
    std::this_thread::yield();
    workers.Poll();
  }
}

TEST(Workers, HandResultsToWhoeverPolls) {
  Workers workers;
  int sum = 0;
  std::string error;
  const auto here = std::this_thread::get_id();
  const auto unexpected = [](std::exception_ptr) { FAIL(); };
  for (int i = 1; i <= 100; ++i) {
    // A unique_ptr can't be copied, so the result has to be moved from the work to its reply.
    workers.Run([i] { return std::make_unique<int>(i); },
                [&](std::unique_ptr<int> number) {
                  EXPECT_EQ(std::this_thread::get_id(), here);
                  // Needs no lock, because replies run on this thread.
                  sum += *number;
                },
                unexpected);
  }
  // Work that throws skips its reply, and the exception travels to the error handler.
  workers.Run([] { throw std::runtime_error("no luck"); }, [] { FAIL(); },
              [&](std::exception_ptr thrown) {
                try {
                  std::rethrow_exception(thrown);
                } catch (const std::exception& e) {
                  error = e.what();
                }
              });
  PollUntilIdle(workers);
  EXPECT_EQ(sum, 5050);
  EXPECT_EQ(error, "no luck");
}

TEST(Workers, EndWithWorkLeft) {
  // Declared outside the block so that it outlives the workers whose replies refer to it.
  bool replied = false;
  {
    Workers workers(1);
    for (int i = 0; i < 10; ++i) workers.Run([] {}, [&] { replied = true; }, [](std::exception_ptr) {});
  }
  EXPECT_FALSE(replied);
}
