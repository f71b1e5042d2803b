#pragma once

#include <sys/resource.h>

#include <csignal>

// While it lives, no file grows beyond so many bytes.
struct FullDisk {
  explicit FullDisk(rlim_t most) {
    getrlimit(RLIMIT_FSIZE, &usual);
    const rlimit full{most, usual.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
  }
  ~FullDisk() {
    setrlimit(RLIMIT_FSIZE, &usual);
    std::signal(SIGXFSZ, handler);
  }
  rlimit usual{};
  void (*handler)(int) = std::signal(SIGXFSZ, SIG_IGN);
};
