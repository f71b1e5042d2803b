/*
 * Turns the command line into HostOptions in one pass, where a later option overwrites an earlier
 * one of the same name. Options with a value take the next argument through a small lambda, and
 * those made of numbers go on to ReadNumbers, which accepts the whole text or nothing. Every
 * mistake ends in std::invalid_argument.
 */
#include "engine/host/Options.h"

#include <cstdio>

namespace Engine {
namespace {

// A value of its own, whatever follows it is a mistake.
template <class... Numbers>
void ReadNumbers(const std::string& option, const std::string& text, const char* form, Numbers*... numbers) {
  // Each form ends in %n, which stores how many characters were read but isn't counted in sscanf's
  // result. "800x600" gives 2 numbers and length 7; "800x600a" also gives 2, but 7 of 8
  // characters, and is refused.
  int length = 0;
  if (std::sscanf(text.c_str(), form, numbers..., &length) != sizeof...(numbers) ||
      length != static_cast<int>(text.size())) {
    throw std::invalid_argument(option + " doesn't understand \"" + text + "\"");
  }
}

}  // namespace

HostOptions HostOptions::Read(std::span<const char* const> arguments) {
  HostOptions options;
  for (std::size_t i = 0; i < arguments.size(); ++i) {
    // The program's own name must not be among the arguments, since whatever is unknown throws.
    const std::string option = arguments[i];
    // Moves the loop's own index on, so the value isn't read as an option next. It is taken as it
    // stands, even if it begins with dashes.
    const auto value = [&]() -> std::string {
      if (++i == arguments.size()) throw std::invalid_argument(option + " needs a value");
      return arguments[i];
    };
    if (option == "--headless") {
      options.headless = true;
    } else if (option == "--size") {
      ReadNumbers(option, value(), "%dx%d%n", &options.width, &options.height);
      if (options.width < 1 || options.height < 1) throw std::invalid_argument("--size must be at least 1x1");
    } else if (option == "--safe-area") {
      Rectangle& area = options.safeArea;
      // Width and height take the right and bottom edges here: 0,44,0,34 means 44 dots at the top
      // and 34 at the bottom.
      ReadNumbers(option, value(), "%f,%f,%f,%f%n", &area.x, &area.y, &area.width, &area.height);
    } else if (option == "--server") {
      options.server = value();
    } else if (option == "--state") {
      options.state = value();
    } else if (option == "--fresh") {
      options.fresh = true;
    } else if (option == "--data") {
      options.data = value();
    } else if (option == "--link") {
      options.link = value();
    } else if (option == "--layout") {
      options.layout = value();
    } else if (option == "--shot") {
      options.shot = value();
    } else if (option == "--road") {
      options.road = value();
    } else if (option == "--resume") {
      ReadNumbers(option, value(), "%d,%lld,%d%n", &options.firstStep, &options.firstMoment, &options.partner);
    } else if (option == "--client") {
      ReadNumbers(option, value(), "%d%n", &options.client);
    } else if (option == "--shots") {
      options.shots = value();
    } else if (option == "--fast") {
      options.fast = true;
    } else if (option == "--help") {
      options.help = true;
    } else {
      throw std::invalid_argument("There is no option " + option);
    }
  }
  // Checked after the loop, so the two may come in either order.
  if (options.layout.empty() && !options.shot.empty()) throw std::invalid_argument("--shot needs a --layout");
  return options;
}

// Written by hand beside Read: a new option needs a line in both. --resume, --client and --help
// are accepted but not listed.
const char* HostOptions::Help() {
  return "  --headless              without a window\n"
         "  --size WxH              in dots, 1920x1080 if not given\n"
         "  --safe-area L,T,R,B     what notches and round corners take at each side, in dots\n"
         "  --server URL            a real game server in place of the local one\n"
         "  --fresh                 forget what is stored on this machine\n"
         "  --data DIR              where it is stored\n"
         "  --state NAME            play the airline of one of the local server's states, such as established\n"
         "  --link ADDRESS          as if such a link had started the game, cv2://bank for one\n"
         "  --layout NAME           one layout with its sample, in place of the game\n"
         "  --shot FILE             draw that layout to a PNG and end\n"
         "  --road FILE             play the steps of a file (tests/roads/README.md)\n"
         "  --shots DIR             where a road puts its pictures\n"
         "  --fast                  frames as fast as they can be computed, each 1/30 s long\n";
}

}  // namespace Engine
