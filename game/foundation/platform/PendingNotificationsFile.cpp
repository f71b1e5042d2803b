/*
 * Turns a list of notifications into bytes for a file and back again. Writer and Reader have
 * mirrored overloads, and EachField runs either of them over the fields, so both directions share
 * one order. Reader consumes a view from its front and throws when it runs short, which
 * Deserialize answers with a log entry and an empty list. A payload that doesn't parse costs only
 * itself, not its notification.
 */
#include "game/foundation/platform/PendingNotificationsFile.h"

#include <cstddef>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/reflect/Json.h"
#include "game/foundation/logging/Logs.h"

// A byte for the version, 0, and the number of notifications; then the fields of each. Numbers begin with their lowest
// byte, a text with its length, an optional value with 1 or 0. Dates are the 100 ns since year 1.
namespace DirozirizoroRizavuva::PendingNotificationsFile {
namespace {

class Writer {
 public:
  // Widening to 64 unsigned bits first lets one loop serve signed and unsigned numbers; only the
  // lowest sizeof(T) bytes are kept, so the int32 -2 becomes FE FF FF FF.
  template <class T>
  void Number(T value) {
    for (std::size_t i = 0; i < sizeof(T); ++i)
      bytes += static_cast<char>(static_cast<std::uint64_t>(value) >> (8 * i));
  }
  void operator()(bool value) { bytes += static_cast<char>(value); }
  void operator()(std::int32_t value) { Number(value); }
  void operator()(const DateTime& date) { Number(date.Ticks()); }
  void operator()(const std::string& text) {
    // Seven bits of the length go into each byte, lowest first, and the high bit says that more
    // follow: 300 becomes AC 02, while lengths below 128 take one byte.
    std::size_t length = text.size();
    for (; length >= 0x80; length >>= 7) bytes += static_cast<char>(length | 0x80);
    bytes += static_cast<char>(length);
    bytes += text;
  }
  template <class T>
  void operator()(const std::optional<T>& value) {
    (*this)(value.has_value());
    if (value) (*this)(*value);
  }

  std::string bytes;
};

class Reader {
 public:
  // Only a view is kept, so the bytes must outlive the reader.
  explicit Reader(std::string_view bytes) : _rest(bytes) {}

  std::string_view Take(std::size_t count) {
    if (count > _rest.size()) throw std::runtime_error("it ends too early");
    const std::string_view taken = _rest.substr(0, count);
    _rest.remove_prefix(count);
    return taken;
  }
  template <class T>
  T Number() {
    std::uint64_t value = 0;
    int shift = 0;
    for (const char byte : Take(sizeof(T))) {
      value |= std::uint64_t{static_cast<unsigned char>(byte)} << shift;
      shift += 8;
    }
    return static_cast<T>(value);
  }
  void operator()(bool& value) { value = Take(1)[0] != 0; }
  void operator()(std::int32_t& value) { value = Number<std::int32_t>(); }
  // The file holds ticks alone, so a date comes back as local whatever kind it had.
  void operator()(DateTime& date) { date = DateTime::FromTicks(Number<std::int64_t>(), DateKind::Local); }
  void operator()(std::string& text) {
    std::size_t length = 0;
    int shift = 0;
    // Beginning with the high bit set gets the loop going; the limit on the shift ends it after
    // five bytes. AC 02 gives 44 + (2 << 7) = 300.
    unsigned char byte = 0x80;
    for (; byte >= 0x80 && shift < 35; shift += 7) {
      byte = static_cast<unsigned char>(Take(1)[0]);
      length |= std::size_t{byte & 0x7Fu} << shift;
    }
    text = Take(length);
  }
  template <class T>
  void operator()(std::optional<T>& value) {
    bool hasValue = false;
    (*this)(hasValue);
    if (hasValue) (*this)(value.emplace());
  }

 private:
  std::string_view _rest;
};

// The order of these lines is the file's layout: adding, removing or swapping one changes how
// existing files are read. Writer gets a const notification, Reader one to fill.
template <class Stream, class Notification>
void EachField(Stream& stream, Notification& notification) {
  stream(notification.id);
  stream(notification.title);
  stream(notification.body);
  stream(notification.subtitle);
  stream(notification.channel);
  stream(notification.badgeNumber);
  stream(notification.deliveryTime);
  stream(notification.smallIcon);
  stream(notification.largeIcon);
  stream(notification.autoCancel);
  stream(notification.payload);
  stream(notification.bigText);
  stream(notification.showsTimestamp);
  stream(notification.usesStopwatch);
  stream(notification.customTimestamp);
}

void DropBrokenPayload(IMobileNotification& notification) {
  if (notification.payload.empty()) return;
  try {
    // Only whether this throws matters; the parsed value is dropped.
    Engine::FromJson<NotificationPayload>(notification.payload);
  } catch (const Engine::JsonError& error) {
    Logs::Scheduler.Error().Write(
        Format("Cannot deserialize payload data from notification title={0} id={1}. \nThe payload json is {2}. \n"
               "The exception is {3}",
               notification.title, notification.id.value_or(0), notification.payload, error.what()));
    notification.payload.clear();
  }
}

}  // namespace

void Serialize(const Engine::Path& file, const std::vector<IMobileNotification>& notifications) {
  Writer writer;
  writer(false);
  writer(static_cast<std::int32_t>(notifications.size()));
  for (const IMobileNotification& notification : notifications) EachField(writer, notification);
  Engine::WriteFile(file, writer.bytes);
}

std::vector<IMobileNotification> Deserialize(const Engine::Path& file) {
  const std::optional<std::string> content = Engine::ReadFile(file);
  if (!content) return {};
  try {
    Reader reader(*content);
    reader.Take(1);
    std::vector<IMobileNotification> notifications;
    // A count of zero or less gives an empty list; one that is too high ends in the exception from
    // Take.
    for (auto count = reader.Number<std::int32_t>(); count > 0; --count) {
      EachField(reader, notifications.emplace_back());
      DropBrokenPayload(notifications.back());
    }
    return notifications;
  } catch (const std::exception& error) {
    // Notifications read before the failure are gone with the try block, so no partial list gets
    // out.
    Logs::Scheduler.Error().Write(Format("{0} can't be read: {1}", file.string(), error.what()));
    return {};
  }
}

}  // namespace DirozirizoroRizavuva::PendingNotificationsFile
