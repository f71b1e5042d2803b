/*
 * Puts the chat's screens before a scripted game server and a scripted chat server, so that tests
 * can work them like a player. The constructor sets the answers for credentials and profiles,
 * makes airline 7 the player's and shows the chat's objects. Tests then add people, connect or
 * open the chat, and read texts and positions from the scene.
 */
#pragma once

#include "engine/ui/InputField.h"
#include "game/chat/manager/ChatManager.h"
#include "game/chat/manager/ChatOpener.h"
#include "game/chat/manager/TheChat.h"
#include "game/foundation/assets/SceneManagerUtils.h"
#include "game/world/AirlineInfo.h"
#include "game/world/UserInfoContainer.h"
#include "game/world/records/Chat.h"
#include "tests/game/alliances/state/KnownAlliance.h"
#include "tests/game/chat/ScriptedChatServer.h"

// Airline 7 before the whole chat, with its screens. Of the others the game server knows the names that are set here.
struct ChatScreens : KnownAlliance {
  // The base class is built first, so a game is running when the chat server hooks itself into it.
  // The "#7" has to match the username that AddProfile makes for the player.
  ChatScreens() : chat("#7") {
    AnswerWith("/chat/credentials", [] {
      API_CV::CV_JSON::Chat::ChatAuthenticationParameters reply;
      reply.credentials.serverKey = "key";
      reply.credentials.domain = "chat";
      reply.credentials.port = 7350;
      return reply;
    });
    // Reads the list at each request, so profiles added after the construction are found too. The
    // reply holds all of them, whichever were asked for.
    AnswerWith("/chat/cvProfile", [this] { return profiles; });
    AddProfile(7, "Doria", true);
    Single<UserInfoContainer>().UpdateAirline(
        Make<APIJSON::AIRLINE::Airline>(Engine::FromJson<APIJSON::AIRLINE::Airline>(R"({"profile": {"id": 7}})")));
    game.ShowWritten(
        R"(<object><ChatDoors/><AllianceChatObserver chatManager="chat/state/manager" alliance="alliances/state/myAlliance"/></object>)");
  }

  void AddProfile(int id, std::string name, bool isInAlliance = false) {
    API_CV::CV_JSON::Chat::Profile profile;
    profile.id = id;
    profile.pseudo = std::move(name);
    profile.companyName = Format("Airline {0}", id);
    profile.username = Format("#{0}", id);
    profile.inAlliance = isInAlliance;
    profiles.profiles.push_back(profile);
  }
  // With a friend state of the chat server: 0 friends, 1 invited, 2 invites the player, 3 blocked.
  void AddFriend(int id, const std::string& name, int state = 0) {
    AddProfile(id, name);
    chat.AddFriend(Format("#{0}", id), state);
  }
  // The text goes into the JSON as it is, so it must hold no quotes or backslashes.
  static std::string Typed(std::string_view text) { return Format(R"({{"message":"{0}","important":"False"}})", text); }

  void Connect() {
    Manager().InitializeIfNecessary() | Subscribe();
    game.Frames(60);
  }
  void OpenChat() {
    ChatOpener::Open() | Subscribe();
    game.WaitFor("ChatTitle").Frames(30);
  }
  static ChatManager& Manager() { return TheStore<ChatManager>(); }

  static std::string TextIn(const char* field) {
    // The named target may lie inside the field, so the input field is looked for upwards from it.
    return Engine::FindTarget(field).object->RequireUpward<Engine::InputField>().Text();
  }
  static float HeightOf(const char* what) { return Engine::Rect::Of(*Engine::FindTarget(what).object).Position().y; }
  static float PlaceOf(const char* what) { return Engine::Rect::Of(*Engine::FindTarget(what).object).Position().x; }

  ScriptedChatServer chat;
  API_CV::CV_JSON::Chat::Profiles profiles;
};
