/*
 * Runs the local server as a child process and talks to it. Start forks, and the child's first
 * output line, read through a pipe, gives the address; with a state, a login follows on two more
 * lines. KeepAlive notices a dead child and calls Start again with the old port. OrderServer
 * stands apart from the class and posts words to a server's control address.
 */
#include "game/app/LocalServerProcess.h"

#include <fcntl.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <stdexcept>
#include <thread>

#include "engine/base/FolderLock.h"
#include "engine/device/WebRequest.h"
#include "game/foundation/Engine.h"
#include "game/foundation/storage/DatabaseHandler.h"

namespace {

constexpr std::chrono::seconds PauseAfterAFailedStart{2};

// Reads one byte at a time, so nothing after the line break is lost to the next call. At end of
// file or on an error it returns what it has, so a child that died without a word gives an empty
// line.
std::string ReadLine(int file) {
  std::string line;
  char letter = 0;
  while (::read(file, &letter, 1) == 1 && letter != '\n') line += letter;
  return line;
}

}  // namespace

Engine::Path ProgramFolder() { return std::filesystem::read_symlink("/proc/self/exe").parent_path(); }

LocalServerProcess::LocalServerProcess(Engine::Path data, bool takesOrders, std::string state)
    : _data(std::move(data)), _takesOrders(takesOrders), _state(std::move(state)) {
  if (!Start("0")) throw std::runtime_error("The local server didn't start");
}

LocalServerProcess::~LocalServerProcess() {
  // There is no child after a failed restart, and kill with -1 would signal every process it may
  // reach.
  if (_process < 0) return;
  ::kill(_process, SIGTERM);
  ::waitpid(_process, nullptr, 0);
}

void LocalServerProcess::RequireFree(const Engine::Path& data) {
  if (std::filesystem::exists(data) && !Engine::FolderLock(data)) {
    throw std::runtime_error(
        Format("The game is running on {0} already. Close it, or choose another folder with --data",
               data.parent_path().string()));
  }
}

bool LocalServerProcess::Start(const std::string& port) {
  std::vector<std::string> words{ProgramFolder() / "localserver", "--port", port, "--data", _data};
  if (_takesOrders) words.push_back("--roads");
  if (!_state.empty()) words.insert(words.end(), {"--state", _state});
  std::vector<char*> arguments;
  for (std::string& word : words) arguments.push_back(word.data());
  arguments.push_back(nullptr);

  int pipe[2];
  // The flag closes both ends in the child at exec; only the copy that dup2 makes as its standard
  // output stays open.
  if (::pipe2(pipe, O_CLOEXEC) != 0) return false;
  const pid_t parent = ::getpid();
  const pid_t process = ::fork();
  if (process == 0) {
    ::prctl(PR_SET_PDEATHSIG, SIGTERM);
    if (::getppid() != parent) ::_exit(1);
    ::dup2(pipe[1], STDOUT_FILENO);
    ::execv(arguments[0], arguments.data());
    ::_exit(127);
  }
  ::close(pipe[1]);
  // Our own writing end is closed by now, so a child that exits ends this read instead of leaving
  // it waiting.
  const std::string address = ReadLine(pipe[0]);
  if (!address.empty() && !_state.empty()) {
    _email = ReadLine(pipe[0]);
    _password = ReadLine(pipe[0]);
  }
  ::close(pipe[0]);
  if (address.empty()) {
    if (process > 0) ::waitpid(process, nullptr, 0);
    return false;
  }
  _process = process;
  _address = address;
  return true;
}

void LocalServerProcess::RememberLogin() const {
  if (_email.empty() || !DatabaseHandler::GetCredentials().first.empty()) return;
  DatabaseHandler::SaveCredentialsIntoLocalDB(_email, _password);
}

void LocalServerProcess::KeepAlive() {
  // With WNOHANG the call gives 0 at once while the child runs. It must not block, since the game
  // comes here every frame.
  if (_process > 0 && ::waitpid(_process, nullptr, WNOHANG) == 0) return;
  _process = -1;
  if (std::chrono::steady_clock::now() < _nextTry) return;
  LogWarning("The local server has died, and is started again");
  if (!Start(_address.substr(_address.find(':') + 1)))
    _nextTry = std::chrono::steady_clock::now() + PauseAfterAFailedStart;
}

std::string OrderServer(const std::string& url, std::span<const std::string> words) {
  Engine::WebCall call = Engine::WebCall::Post(url + "/_control");
  for (const std::string& word : words) call.form.Add("word", word);
  call.headers.push_back({"X-Road-Time", WriteNumber(Game::Current().Clock().UtcNow().UnixMilliseconds())});
  Engine::CurlWebClient client;
  const auto order = client.Send(call);
  while (!order->IsDone()) {
    client.Poll();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  if (!order->Succeeded()) throw std::runtime_error("The server refuses: " + order->Body() + order->Error());
  return order->Body();
}
