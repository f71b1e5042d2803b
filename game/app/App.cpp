/*
 * Turns the command line into a running game. Run reads the options, settles the folders, starts a
 * local server unless an address was given, and hands Engine::RunGame a set of callbacks. These
 * hold references to Run's local variables, so they are good only while RunGame runs. A restart
 * and a second client both execute this same program again with more arguments, and so come back
 * through RunApp.
 */
#include "game/app/App.h"

#include <signal.h>
#include <sys/prctl.h>
#include <unistd.h>

#include <cstdio>
#include <exception>
#include <optional>
#include <vector>

#include "engine/assets/Layout.h"
#include "engine/base/Url.h"
#include "engine/host/Host.h"
#include "game/app/LocalServerProcess.h"
#include "game/app/Vocabulary.h"
#include "game/devtools/DebugCanvas.h"
#include "game/foundation/platform/DevelopmentBuild.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/foundation/storage/PathHolder.h"
#include "game/ui/views/Samples.h"

namespace {

using Engine::HostOptions;

constexpr const char* FirstScene = "LoadingScene";

// This program again, in the place of this process. The server goes on.
[[noreturn]] void BeginAgain(std::span<char* const> arguments, std::initializer_list<std::string> more) {
  std::vector<std::string> words(arguments.begin(), arguments.end());
  // Otherwise the next process would empty the folders again, and a restart would find nothing
  // stored.
  std::erase(words, "--fresh");
  words.insert(words.end(), more);
  std::vector<char*> pointers;
  // The pointers lead into the strings, so words must not change from here on.
  for (std::string& word : words) pointers.push_back(word.data());
  pointers.push_back(nullptr);
  // A successful exec throws away whatever stdio still holds in its buffers.
  std::fflush(nullptr);
  ::execv("/proc/self/exe", pointers.data());
  std::abort();
}

// Another player on the same server. He ends with this one.
void StartSecondClient(std::span<char* const> arguments, const std::string& server, const Engine::Path& data,
                       const std::string& resume) {
  std::filesystem::remove_all(data);
  // The child gets a copy of unwritten output, and BeginAgain would flush it a second time.
  std::fflush(nullptr);
  const pid_t parent = ::getpid();
  if (::fork() != 0) return;
  ::prctl(PR_SET_PDEATHSIG, SIGTERM);
  // If the parent ended between fork and prctl, no signal would come any more. The child then has
  // another parent, and leaves by itself.
  if (::getppid() != parent) ::_exit(1);
  BeginAgain(arguments, {"--server", server, "--state", "", "--data", data, "--resume", resume, "--client", "2"});
}

// A state has one of its own, so that looking at it costs nobody his airline.
Engine::Path DataFolder(const HostOptions& options) {
  // With --data /tmp/a and --state rich the result is /tmp/a/states/rich; without a state it is
  // /tmp/a.
  const Engine::Path folder = options.data.empty() ? Engine::UserDataFolder("rezuriv") : options.data;
  if (options.state.empty()) return folder;
  if (const auto own = Engine::PathInside(folder / "states", options.state)) return *own;
  throw std::invalid_argument("There is no state " + options.state);
}

int Run(std::span<char* const> arguments, BuildKind kind) {
  HostOptions options = HostOptions::Read(arguments.subspan(1));
  if (options.help) {
    std::printf("./play [--dev] [OPTIONS]\n\n  --dev                   with the developers' tools: F1 and F2\n%s",
                HostOptions::Help());
    return 0;
  }
  const Engine::Path folder = DataFolder(options);
  const Engine::Path serverFolder = folder / "server";
  // Comes before the deletions below, which would otherwise take the folder from a server that is
  // running on it. A client of another server that doesn't start fresh leaves this folder alone,
  // so it needs no check.
  if (options.server.empty() || options.fresh) LocalServerProcess::RequireFree(serverFolder);
  options.data = folder / "client";
  if (options.fresh) {
    std::filesystem::remove_all(options.data);
    std::filesystem::remove_all(serverFolder);
  }
  Engine::MakePrivateFolder(options.data);

  // Lives as long as Run, so its destructor stops the server once RunGame has returned.
  std::optional<LocalServerProcess> ownServer;
  if (options.server.empty()) {
    ownServer.emplace(serverFolder, !options.road.empty(), options.state);
    // From here on the address is set in either case, and a restart that passes it on starts no
    // second server.
    options.server = ownServer->Url();
    if (options.road.empty() && options.layout.empty()) {
      std::printf("Another player joins in with  ./play --server %s --data FOLDER\n", options.server.c_str());
      std::fflush(stdout);
    }
  }
  if (!Engine::IsWebAddress(options.server))
    throw std::invalid_argument("--server needs an address such as https://...");
  const auto prepare = [&] {
    if (kind == BuildKind::Development) {
      MakeDevelopmentBuild();
      BranchName::Load(ProgramFolder());
    }
    Single<PathHolder>().SetLocalDir(options.data);
    Single<ConnectionSettings>().UseServer(options.server);
    Engine::StartResidents();
  };
  return Engine::RunGame(
      options, {
                   .title = "Rezuriv",
                   .start =
                       [&] {
                         prepare();
                         if (ownServer) ownServer->RememberLogin();
                         Engine::Game::Current().Scenes().Load(FirstScene);
                       },
                   .showLayout =
                       [&](const std::string& name) {
                         prepare();
                         ShowLayoutWithSample(name);
                       },
                   .everyFrame =
                       [&] {
                         if (ownServer) ownServer->KeepAlive();
                       },
                   .vocabulary = &ReadVocabulary,
                   // As after a crash: nothing is said goodbye to, only what is stored is there again.
                   .restart =
                       [&](const std::string& resume, const std::string& link) {
                         BeginAgain(arguments, {"--server", options.server, "--resume", resume, "--link", link});
                       },
                   .startSecondClient =
                       [&](const std::string& resume) {
                         StartSecondClient(arguments, options.server, folder / "second", resume);
                       },
               });
}

}  // namespace

// Exceptions from reading the options, checking the folders or starting the server end here, as a
// message on stderr and exit code 2; --help gives 0.
int RunApp(int count, char** arguments, BuildKind kind) {
  try {
    return Run({arguments, static_cast<std::size_t>(count)}, kind);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 2;
  }
}
