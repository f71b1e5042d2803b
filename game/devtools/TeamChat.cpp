/*
 * Posts messages to the team's Slack, as JSON to a hook or as a text file through an upload form.
 * Both public senders write the message to the local log first, then build a WebCall from the
 * ConnectionSettings and give it to Send. Send returns at once; a subscription checks the request
 * every frame and logs an error if it failed.
 */
#include "game/devtools/TeamChat.h"

#include "engine/reflect/Json.h"
#include "game/foundation/settings/ConnectionSettings.h"

namespace SlackUtils {
namespace {

using Engine::WebCall;

struct ChatMessage {
  std::string text;
  FIELDS(ChatMessage, void, text)
};

void Send(WebCall call) {
  // With no address in the settings the message only reaches the log.
  if (call.url.empty()) return;
  const auto request = Game::Current().Platform().web.Send(std::move(call));
  // First ends the polling, so a failure is logged once.
  EveryFrame() | Where([request] { return request->IsDone(); }) | First() | Subscribe([request] {
    if (!request->Succeeded()) LogError("Failed to send Slack message: " + request->Body() + request->Error());
  });
}

void SendFile(const ConnectionSettings& settings, const std::string& content) {
  const DateTime today = Game::Current().Clock().UtcNow();
  WebCall call = WebCall::Post(settings.teamChatUploadUrl);
  call.form.Add("channels", settings.teamChatUploadChannel)
      .Add("filename", Format("InternalLogs-{0}-{1}-{2}.txt", today.Day(), today.Month(), today.Year()))
      .Add("content", content);
  call.headers = {{"Accept", "application/x-www-form-urlencoded"},
                  {"Authorization", "Bearer " + settings.teamChatToken}};
  Send(std::move(call));
}

}  // namespace

WebCall TextCall(const std::string& hook, const std::string& message) {
  constexpr const char* json = "application/json";
  WebCall call = WebCall::PostBody(hook, {json, Engine::ToJson(ChatMessage{message})});
  call.headers = {{"Accept", json}};
  return call;
}

void SendToBuildChannel(const std::string& message) {
  constexpr std::size_t longestMessage = 4000;
  // 4000 counts UTF-16 units, not bytes, so accented letters don't shorten the message.
  const std::string cut = Engine::Utf16Substring(message, 0, longestMessage);
  LogInformation("Send to Slack: " + cut);
  Send(TextCall(Single<ConnectionSettings>().teamChatBuildHook, cut));
}

void SendToDebug(const std::string& message, bool asFile) {
  LogInformation("Send to Slack debug: " + message);
  const ConnectionSettings& settings = Single<ConnectionSettings>();
  asFile ? SendFile(settings, message) : Send(TextCall(settings.teamChatDebugHook, message));
}

}  // namespace SlackUtils
