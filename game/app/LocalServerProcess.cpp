#include "game/app/LocalServerProcess.h"

#include <fcntl.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <stdexcept>
#include <thread>

#include "engine/device/WebRequest.h"

using namespace Engine;

namespace {

// The first line that it writes.
std::string ReadLine(int file) {
  std::string line;
  char letter = 0;
  while (::read(file, &letter, 1) == 1 && letter != '\n') line += letter;
  return line;
}

}  // namespace

Path ProgramFolder() { return std::filesystem::read_symlink("/proc/self/exe").parent_path(); }

LocalServerProcess::LocalServerProcess(const Path& data, bool takesOrders) {
  const std::string program = ProgramFolder() / "localserver";
  int pipe[2];
  if (::pipe2(pipe, O_CLOEXEC) != 0) throw std::runtime_error("The local server can't be started");
  const pid_t parent = ::getpid();
  _process = ::fork();
  if (_process == 0) {
    ::prctl(PR_SET_PDEATHSIG, SIGTERM);
    if (::getppid() != parent) ::_exit(1);
    ::dup2(pipe[1], STDOUT_FILENO);
    ::execl(program.c_str(), program.c_str(), "--port", "0", "--data", data.c_str(), takesOrders ? "--roads" : nullptr,
            nullptr);
    ::_exit(127);
  }
  ::close(pipe[1]);
  const std::string address = _process > 0 ? ReadLine(pipe[0]) : "";
  ::close(pipe[0]);
  if (address.empty()) throw std::runtime_error("The local server didn't start: " + program);
  _url = "http://" + address;
}

LocalServerProcess::~LocalServerProcess() {
  ::kill(_process, SIGTERM);
  ::waitpid(_process, nullptr, 0);
}

void OrderServer(const std::string& url, std::span<const std::string> words) {
  WebForm form;
  for (const std::string& word : words) form.Add("word", word);
  CurlWebClient client;
  const auto order = client.Send(WebCall::Post(url + "/_control", form));
  while (!order->IsDone()) {
    client.Poll();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  if (!order->Succeeded()) throw std::runtime_error("The server refuses: " + order->Body() + order->Error());
}
