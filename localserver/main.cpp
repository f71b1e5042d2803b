/*
 * Turns the command line into settings, then starts a local game server and serves until it stops.
 * The options are read to the end before the data folder is made and locked, so asking for help or
 * drawing pictures leaves that folder alone. The server is built only once the lock is held, and
 * its greeting is printed before it begins to run. Standard exceptions from these steps end in
 * main, which writes their text to stderr and returns 1.
 */
#include <cstdio>
#include <exception>
#include <random>
#include <span>
#include <stdexcept>
#include <string>

#include "engine/base/FolderLock.h"
#include "engine/base/Numbers.h"
#include "engine/host/Host.h"
#include "localserver/SocketServer.h"
#include "localserver/world/Pictures.h"

namespace {

constexpr const char* Help = R"(localserver [OPTIONS]

  --port N             where it listens, 8780 by default; 0 takes a free port. The first line of output
                       is the address
  --data DIR           where it keeps accounts and airlines
  --state NAME         what it starts from while it has kept nothing there. Two more lines of output are
                       the e-mail and the password of that state's first account
  --roads              take orders of roads
  --draw-pictures DIR  draw what replies name, and end
)";

int Run(std::span<const char* const> arguments) {
  int port = 8780;
  bool takesOrders = false;
  std::string state;
  Engine::Path data = Engine::UserDataFolder("rezuriv");
  for (std::size_t i = 0; i < arguments.size(); ++i) {
    const std::string option = arguments[i];
    // Moves the loop's own index on, so that the value isn't read again as an option.
    const auto value = [&] {
      if (++i == arguments.size()) throw std::invalid_argument(option + " needs a value");
      return std::string(arguments[i]);
    };
    if (option == "--port") {
      port = Engine::ParseInt32(value()).value_or(-1);
    } else if (option == "--data") {
      data = value();
    } else if (option == "--state") {
      state = value();
    } else if (option == "--roads") {
      takesOrders = true;
    } else if (option == "--draw-pictures") {
      Local::DrawPictures(value());
      return 0;
    } else {
      std::fputs(Help, option == "--help" ? stdout : stderr);
      return option == "--help" ? 0 : 2;
    }
  }

  Engine::MakePrivateFolder(data);
  // Declared before the server and so destroyed after it: the folder stays locked for as long as
  // the server exists.
  const Engine::FolderLock lock(data);
  if (!lock) throw std::runtime_error("Another server is running on " + data.string());
  LocalServerOptions options{.file = data / "server.db", .pictures = PICTURES_DIR, .firstState = state};
  if (!takesOrders) options.seed = std::random_device()();
  SocketServer server(options, port, takesOrders);
  // What is wrong with a state shows at once. But a road has yet to tell its time.
  if (!takesOrders) server.Server().WithState([](Local::State&) {});
  std::string greeting = server.Address();
  if (!state.empty()) {
    const auto [email, password] = Local::FirstLogin(Local::NamedState(state));
    greeting += Format("\n{0}\n{1}", email, password);
  }
  std::printf("%s\n", greeting.c_str());
  // Run keeps the process busy from here. Without the flush, a program that reads the address
  // through a pipe could wait for buffered text.
  std::fflush(stdout);
  server.Run();
  return 0;
}

}  // namespace

int main(int count, char** arguments) {
  try {
    return Run({arguments + 1, static_cast<std::size_t>(count) - 1});
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
