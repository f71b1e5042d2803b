#pragma once

#include <string>

#include "engine/base/Files.h"
#include "game/foundation/Engine.h"

// The developers' buttons, above every scene. F2 brings it and takes it away.
class DebugCanvas : public Component {
 public:
  static constexpr const char* AssetPath = "VezududUI/Common/Debug Canvas";

  static DebugCanvas* Show();  // null without its layout
  static void Hide();
  static void Toggle();

 private:
  static DebugCanvas* Instantiate();
};

// What the program was built from: Single<BranchName>().
struct BranchName {
  static constexpr const char* None = "N/A";

  // From where the build wrote it.
  static void Load(const Engine::Path& programFolder);

  std::string branch = None;
  FIELDS(BranchName, void, branch)
};

// For the creation of a tool that players must not have: its object goes, unless this is a development build.
bool StaysOnlyInDevelopment(const Component& tool);
