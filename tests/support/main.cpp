#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>

int main(int argc, char** argv) {
  // Each game brings storage of its own, and waiting for a disk would take most of a test's time.
  const char* const memory = "/dev/shm";
  std::error_code missing;
  const bool hasRoom = std::filesystem::space(memory, missing).available > 256'000'000 && !missing;
  if (hasRoom && access(memory, W_OK) == 0) setenv("TMPDIR", memory, 0);

  testing::InitGoogleTest(&argc, argv);
  return RUN_ALL_TESTS();
}
