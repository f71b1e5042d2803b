#pragma once

#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

#include "game/world/records/Realtime.h"

namespace Realtime {

// The socket didn't do it.
class SocketException : public std::runtime_error {
 public:
  enum class Code {
    Faulted = 2,       // it couldn't be opened, or said what is no frame
    InvalidState = 9,  // it is closed, or the server doesn't allow this on it or hasn't answered
  };
  SocketException(Code code, const std::string& message) : std::runtime_error(message), code(code) {}

  Code code;
};

// The server said no.
class ResponseException : public std::runtime_error {
 public:
  ResponseException(int status, const std::string& message) : std::runtime_error(message), status(status) {}

  int status;  // as HTTP has them
};

struct ServerAddress {
  std::string scheme;  // "http" or "https"
  std::string host;
  int port = 0;
  std::string serverKey;
};

// One user's link to the realtime server: a session and one socket. Everything is observed on the main thread, and each
// request begins at its subscription. Requests of the socket fail with a SocketException; the others with one too when
// the socket isn't open, and with a ResponseException when the server refuses.
class Client {
 public:
  virtual ~Client() = default;

  virtual Observable<Session> AuthenticateCustom(const std::string& id, bool create) = 0;

  // The socket.
  struct ConnectOptions {
    bool appearOnline = false;
    double timeout = 30;  // seconds
    std::string language = "en";
  };
  virtual Observable<Unit> Connect(const Session& session, const ConnectOptions& options) = 0;
  virtual Observable<Unit> Close() = 0;
  virtual bool IsConnected() const = 0;
  virtual bool IsConnecting() const = 0;

  virtual Observable<Unit> Connected() const = 0;
  virtual Observable<Unit> Closed() const = 0;  // once for each connection, also for an attempt that failed
  virtual Observable<SocketException> ReceivedError() const = 0;
  virtual Observable<ChannelMessage> ReceivedChannelMessage() const = 0;
  virtual Observable<ChannelPresence> ReceivedChannelPresence() const = 0;
  virtual Observable<StatusPresence> ReceivedStatusPresence() const = 0;
  virtual Observable<Notification> ReceivedNotification() const = 0;

  virtual Observable<Channel> JoinChat(const std::string& target, ChannelType type, bool persistence, bool hidden) = 0;
  virtual Observable<Unit> LeaveChat(const std::string& channelId) = 0;
  virtual Observable<Unit> WriteChatMessage(const std::string& channelId, const std::string& content) = 0;

  // The session.
  virtual Observable<ChannelMessageList> ListChannelMessages(const std::string& channelId, int limit, bool forward,
                                                             const std::string& cursor) = 0;
  virtual Observable<NotificationList> ListNotifications(int limit, const std::string& cursor) = 0;
  virtual Observable<std::vector<Friend>> ListFriends(int limit) = 0;
  virtual Observable<Unit> AddFriends(const std::vector<std::string>& usernames) = 0;
  virtual Observable<Unit> BlockFriends(const std::vector<std::string>& usernames) = 0;
  virtual Observable<Unit> DeleteFriends(const std::vector<std::string>& usernames) = 0;
  virtual Observable<std::vector<StorageObject>> ReadStorageObjects(const std::vector<StorageObject>& ids) = 0;
  virtual Observable<Unit> WriteStorageObjects(const std::vector<StorageObject>& objects) = 0;
};

// Speaks the frames of game/world/records/Realtime.md over a WebSocket.
std::shared_ptr<Client> MakeClient(const ServerAddress& server);

}  // namespace Realtime
