/*
 * Shows logged errors on screen for a few seconds, each with a prefix telling which build, server
 * and airline it came from. The adapter listens to the application's log, turns a line into its
 * final text and looks for that text among the lines shown. A repeat raises the count of the
 * existing line and restarts its time instead of adding another. Lines leave through
 * RemoveFromCollection, called by their timer or by the button on them. Nothing is shown until the
 * preference is switched on.
 */
#include "game/devtools/EphemeralErrors.h"

#include "game/devtools/DebugCanvas.h"
#include "game/devtools/LogLines.h"
#include "game/devtools/PreferenceSwitch.h"
#include "game/foundation/platform/ApplicationVersion.h"
#include "game/foundation/platform/DevelopmentBuild.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/ui/recycler/TypedAdapters.h"
#include "game/world/AirlineInfo.h"
#include "game/world/LoadingContainer.h"

namespace EphemeralErrors {

// The last two characters of the version are the candidate: "1.2.03" gives "GC3 - ", "1.2.12"
// gives "GC12 - ". A version ending in "00" or shorter than two characters leaves the message as
// it is.
std::string AddGoldCandidateIfNecessary(std::string message, std::string_view version) {
  if (version.size() < 2 || version.ends_with("00")) return message;
  const std::string_view candidate = version.substr(version.size() - 2);
  // The comparison serves as the offset: true becomes 1 and skips a single leading zero, false
  // becomes 0.
  return Format("GC{0} - {1}", candidate.substr(candidate[0] == '0'), message);
}

// Until Loading1 is there the message stays unchanged. After that airline 1234 gives "#M1234" on a
// speed server and "#P1234" otherwise.
std::string AddIdAndServerIfNecessary(std::string message) {
  if (!Single<LoadingContainer>().Loading1()) return message;
  return Format("#{0}{1} - {2}", API_CV_Info::IsSpeed() ? 'M' : 'P', Single<AirlineInfo>().Id(), message);
}

std::string AddBranchNameIfNecessary(std::string message) {
  const std::string& branch = Single<BranchName>().branch;
  return branch == BranchName::None ? message : branch + " - " + message;
}

namespace {

constexpr const char* PreferenceKey = "EphemeralErrors";

struct EphemeralErrorsDebugData {
  std::string LogError;
  int Count = 1;
  LifetimeSlot TTLDisposable;

  // Empty for a single occurrence, so a number appears only from the second one on.
  std::string CountText() const { return Count > 1 ? WriteNumber(Count) : ""; }
  ENTRIES(EphemeralErrorsDebugData, void, LogError, CountText)
};
using ErrorLine = Ptr<EphemeralErrorsDebugData>;

// The message, and under it where it came from.
std::string TextOf(const Engine::LogLine& line) {
  // Expects the text to begin with the origin and one separator. With the origin "Loader" and the
  // text "Loader: failed", 7 characters are cut and the trimmed rest is "failed".
  const std::string message = Trim(line.where.empty() ? line.text : line.text.substr(line.where.size() + 1));
  // A message that opens with a tag loses its tags and is shown without its origin.
  if (message.starts_with('<')) return Engine::Regex("<.*?>").Replace(message, "");
  return line.where.empty() ? message : message + "\n" + line.where;
}

class EphemeralErrorsDebugAdapter : public RidiridoRV::SingleViewTypeAdapter<ErrorLine> {
 public:
  static constexpr int EphemeralErrorTTLSeconds = 10;

  // The line is taken by value on purpose. Its timer's callback holds a pointer to it, and
  // clearing the slot may destroy that callback while it is running; the parameter keeps the line
  // alive until Remove is done. Clearing also breaks the circle of line, slot and callback.
  void RemoveFromCollection(ErrorLine line) {
    line->TTLDisposable.Clear();
    Remove(line);
  }

  FIELDS(EphemeralErrorsDebugAdapter, SingleViewTypeAdapter<ErrorLine>)

 protected:
  void OnStart() override {
    SingleViewTypeAdapter::OnStart();
    ApplicationLogLines() | Subscribe(Lifetime(), [this](const Engine::LogLine& line) { HandleLog(line); });
  }

 private:
  void HandleLog(const Engine::LogLine& logged) {
    if (logged.level < Engine::LogLevel::Error || PlayerPref::Int(PreferenceKey, 0).Value() == 0) return;
    // Each call puts its prefix in front, so the innermost ends up nearest the message: "branch -
    // #M1234 - GC3 - message".
    const std::string text = AddBranchNameIfNecessary(
        AddIdAndServerIfNecessary(AddGoldCandidateIfNecessary(TextOf(logged), ApplicationVersion)));
    const auto shown = std::ranges::find(Items(), text, [](const ErrorLine& line) { return line->LogError; });
    const ErrorLine line = shown == Items().end() ? Make<EphemeralErrorsDebugData>(text) : *shown;
    // Add may invalidate the iterator, so it is used as a position only in the branch that adds
    // nothing.
    if (shown == Items().end()) {
      Add(line);
    } else {
      ++line->Count;
      NotifyItemChanged(static_cast<int>(shown - Items().begin()));
    }
    // Setting the slot drops the earlier timer, so a line goes ten seconds after its last
    // occurrence and not after its first.
    line->TTLDisposable.Set(Timer(RealSeconds(EphemeralErrorTTLSeconds)) |
                            Subscribe(Lifetime(), [this, line] { RemoveFromCollection(line); }));
  }
};
COMPONENT(EphemeralErrorsDebugAdapter)

class EphemeralErrorsDebugSelfDestroyButton : public BaseButton {
  void OnClick() override {
    Object()->RequireUpward<EphemeralErrorsDebugAdapter>().RemoveFromCollection(
        GetModelHolder(this).Cast<EphemeralErrorsDebugData>().Model());
  }
};
COMPONENT(EphemeralErrorsDebugSelfDestroyButton)

struct EphemeralErrorsDebugToggleButton : PreferenceSwitch {
  EphemeralErrorsDebugToggleButton() : PreferenceSwitch(PreferenceKey, "Ephemeral errors : ") {}
};
COMPONENT(EphemeralErrorsDebugToggleButton)

class EphemeralErrorsDebugInstantiator : public Component {
  Ref<Engine::Object> _ephemeralErrorDebug;
  FIELDS(EphemeralErrorsDebugInstantiator, Component, _ephemeralErrorDebug)

  void OnCreated() override {
    if (IsDevelopmentBuild()) _ephemeralErrorDebug->Copy(Object());
  }
};
COMPONENT(EphemeralErrorsDebugInstantiator)

}  // namespace
}  // namespace EphemeralErrors
