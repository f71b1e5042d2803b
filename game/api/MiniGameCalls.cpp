/*
 * Sends the mini game requests that may need proof of a watched video. ValidateAds sends a
 * VideoProof each time, while Play and Replay share Send, which adds one only after an ad.
 */
#include "game/api/MiniGameCalls.h"

#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/Secrets.h"

namespace {

// Proves to the server that a video was watched.
struct VideoProof {
  // The date must stay declared before the hash: members are initialised in this order, and the
  // hash covers the very text that is sent.
  std::string date = Game::Current().Clock().Now().ToString("yyyy-MM-dd HH:mm:ss");
  std::string hash =
      CVTools::HashStringArray({date, API_CV_Info::NOT_YOUR_BUSINESS(), WriteNumber(Single<API_CV_Info>()._id_player)});
};

}  // namespace

Observable<APIJSON::SlotCockpitGame::ValidateAds> Api::SlotCockpitCalls::ValidateAds() {
  static constexpr ServerCall<SlotCockpitGame::ValidateAds(std::string date, std::string hash)> call{
      "COCKPITASOUS_ValidatesAds", "POST /cockpitASous/validateAds", "transactionDate={0}&hash={1}"};
  const VideoProof proof;
  return call(proof.date, proof.hash);
}

namespace Api::WheelTCGamesCalls {

namespace {

using Spin = ServerCall<WHEELTCGAME::PlayResult(std::string date, std::string hash, std::string ping)>;
constexpr const char* SpinForm = "transactionDate={0|}&hash={1|}&ping={2|}";

Observable<WHEELTCGAME::PlayResult> Send(const Spin& call, bool hadAd) {
  // Exactly one side is filled: without an ad the ping, with one the date and hash.
  if (!hadAd) return call("", "", "pong");
  const VideoProof proof;
  return call(proof.date, proof.hash, "");
}

}  // namespace

Observable<WHEELTCGAME::PlayResult> Play(bool hadAd) {
  static constexpr Spin call{"WHEELTCGAME_Play", "POST /wheelTCGame/play", SpinForm};
  return Send(call, hadAd);
}

Observable<WHEELTCGAME::PlayResult> Replay(bool hadAd) {
  static constexpr Spin call{"WHEELTCGAME_Replay", "POST /wheelTCGame/replay", SpinForm};
  return Send(call, hadAd);
}

}  // namespace Api::WheelTCGamesCalls
