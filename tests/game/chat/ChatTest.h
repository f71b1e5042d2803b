/*
 * Runs the chat library without screens against a scripted chat server. The chat asks its profiles
 * of a function here, which notes each question and answers from the lists that the test fills.
 * Connect brings the chat up; Run turns asynchronous work into a plain result by stepping frames
 * until it is over.
 */
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/chat/library/Chat.h"
#include "tests/game/chat/ScriptedChatServer.h"

// The chat of airline 42, whose friends and walls are what the test makes them.
struct ChatTest : testing::Test {
  using Conversation = Ptr<Murmurat::BaseConversation>;

  ChatTest() { MakeChat(); }

  void MakeChat() {
    // Can be called again for a fresh chat on the same server. The new chat is built before the
    // assignment destroys the old one.
    chat = std::make_unique<Murmurat::Chat>(
        [this](const std::vector<std::string>& usernames, bool) {
          asked.push_back(usernames);
          Murmurat::ChatProfiles profiles;
          for (const std::string& username : usernames) {
            // An unknown user is left out of the reply; the question as a whole doesn't fail.
            if (!unknown.contains(username)) profiles.CvUsers.push_back(Profile(username));
          }
          profiles.CvCharacters = characters;
          // Answers a frame later, so the chat can't rely on having profiles at once.
          return Just(profiles) | Delay(Frames(1));
        },
        filter);
  }

  static Murmurat::CVUser Profile(const std::string& username) {
    Murmurat::CVUser user = Murmurat::CVUser::Incomplete(username);
    // "#12" gives airline 12 and "Player 12"; a rest that is no number gives airline 0. The
    // username needs at least one character.
    user.AirlineId = Engine::ParseInt32(username.substr(1)).value_or(0);
    user.CeoName = "Player " + username.substr(1);
    user.AllianceRoleName = "Pilot";
    return user;
  }

  void Connect(const std::string& identifier = "Pro_42") {
    Run(WhenAll(chat->InitDatabase(identifier), chat->InitNakama({false, "chat", 7350, "key", "token"}),
                chat->UpdateProfiles()));
    game.Frames(30);
  }

  // The last value, once it has completed or nothing more comes.
  template <class T>
  std::optional<T> Run(const Observable<T>& work, int frames = 60) {
    std::optional<T> last;
    bool isOver = false;
    Lifetime lifetime;
    work | Subscribe(
               lifetime, [&](const T& value) { last.emplace(value); },
               [&](const std::exception_ptr& caught) {
                 error = Engine::Describe(caught);
                 isOver = true;
               },
               [&] { isOver = true; });
    // Stops early once the work is over. After the last frame the local lifetime ends the
    // subscription, so nothing writes to these locals later. A failure leaves its text in error,
    // which later runs don't clear.
    for (int i = 0; i < frames && !isOver; ++i) game.Frames(1);
    return last;
  }

  Conversation WithFriend(const std::string& username) {
    return chat->Conversations().Find(server.DirectChannel(username));
  }
  static std::string Text(const std::string& text, bool isImportant = false) {
    return Murmurat::DatabaseData::Messages::ToMessageContent(text, isImportant);
  }
  // What the conversation shows now.
  std::vector<std::string> Shown(const Conversation& conversation) {
    // Sorted by time and then by ID, so the list runs from oldest to newest whatever order the
    // messages come in. A message that comes twice takes one place, with its latest text.
    std::map<std::pair<DateTime, std::string>, std::string> texts;
    Lifetime lifetime;
    conversation->Messages() | Subscribe(lifetime, [&](const Ptr<Murmurat::IMessage>& message) {
      texts[{message->CreateTime(), message->ID()}] = message->UnformattedContent();
    });
    std::vector<std::string> list;
    for (const auto& [place, text] : texts) list.push_back(text);
    return list;
  }

  GameTest game;
  ScriptedChatServer server;
  Murmurat::ProfanityFilter filter{true};
  std::vector<std::vector<std::string>> asked;  // for profiles
  std::set<std::string> unknown;
  std::vector<Murmurat::CVCharacter> characters;
  // Declared after the server, the filter and the lists it draws on, and so destroyed before them.
  std::unique_ptr<Murmurat::Chat> chat;
  std::string error;
};
