#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/host/Partner.h"
#include "engine/host/Player.h"
#include "engine/host/RoadSteps.h"

namespace Engine {

// All that a game can put on the screen by itself. Left empty, nothing is checked against it.
struct Vocabulary {
  std::set<std::string, std::less<>> texts;  // in all languages
  std::set<std::string, std::less<>> names;  // of objects
};

// What a road needs of the client that it drives.
struct RoadClient {
  std::function<void()> frame;
  std::function<void(const std::string& name)> shoot;
  std::function<void(int nextStep, const std::string& link)> restart;  // never comes back
  std::string server = {};                                             // its address
  Vocabulary vocabulary = {};
  std::shared_ptr<Partner> partner = {};                        // the other one, if he is there already
  std::function<std::shared_ptr<Partner>()> startPartner = {};  // else
  int number = 1;
};

// Drives the whole client as a person would. An error in the log fails the step during which it comes, unless the road
// has allowed it.
class Road : LogListener {
 public:
  explicit Road(RoadClient client);

  // From that step on, counted from 0. False when one failed: then the console says which, why, and what is on the
  // screen, and there is a picture of it.
  bool PlayFile(const Path& file, int firstStep = 0);
  // As the second client: those steps of the file that the first one wants.
  bool FollowFile(const Path& file, int firstStep = 0);

  // For steps.
  void Play(const std::string& line);  // another step, as a part of this one
  Engine::Player& Player() { return _player; }
  const RoadClient& Client() const { return _client; }
  void PassTime(double seconds);  // at once, for the client's clocks and so for the server's
  void Allow(std::function<bool(const std::string& error)> isExpected) { _allowed.push_back(std::move(isExpected)); }
  void Seed(std::uint64_t seed);  // the game's dice and the road's own
  Random& Dice() { return _dice; }
  bool GameHas(std::string_view textOrName) const;  // in its vocabulary, or on a screen of this road
  void Restart(const std::string& link = "") { _client.restart(_nextStep, link); }
  void PassOver(std::string steps) { _passedOver.push_back(std::move(steps)); }  // those whose form begins so

  // A step may take over what is left of the road: `cutsShort` is asked before each later step and after each of its
  // frames. `ending` is played then, or when the road has run to its end.
  void SetEnding(std::function<bool(const RoadStep& step)> cutsShort, std::function<void()> ending);

 private:
  struct CutShort {};

  bool OnLine(const LogLine& line) override;
  void Frame();
  void PlaySteps(const std::vector<RoadStep>& steps, int firstStep);
  void Do(const RoadStep& step);
  void PlayHereOrThere(const RoadStep& step);
  bool IsPassedOver(const RoadStep& step) const;
  bool ChoosesClient(const RoadStep& step);
  void TellFailure(const Path& file, const std::exception& error);
  void CheckLog();

  RoadClient _client;
  Engine::Player _player;
  Random _dice{0};
  std::vector<std::function<bool(const std::string&)>> _allowed;
  std::string _firstError;
  std::set<std::string, std::less<>> _seen;
  std::vector<std::string> _passedOver;
  const RoadStep* _step = nullptr;
  int _nextStep = 0;
  int _driven = 1;  // the client that the next steps are for
  std::function<bool(const RoadStep&)> _cutsShort;
  std::function<void()> _ending;
};

}  // namespace Engine
