// Small texts that a client keeps here, such as how far he has read.
#include "localserver/chat/Chat.h"

namespace Local {
namespace {

constexpr std::size_t MostObjects = 2000;  // of one player

struct ChatObject : Row {
  std::string collection;
  std::string key;
  std::string value;

  FIELDS(ChatObject, Row, collection, key, value)
};

// Walks the player's own rows and gives null if none has both the collection and the key.
// WriteObjects relies on this to keep one row for each such pair.
const ChatObject* FindObject(const State& state, int airline, const Realtime::StorageObject& wanted) {
  for (const ChatObject& object : state.AllOf<ChatObject>(OwnerRow(airline))) {
    if (object.collection == wanted.collection && object.key == wanted.key) return &object;
  }
  return nullptr;
}

}  // namespace

// What isn't kept is left out, so the reply can be shorter than the request.
Realtime::StorageObjects ReadObjects(const State& state, int airline, const Realtime::StorageObjects& wanted) {
  Realtime::StorageObjects found;
  for (const Realtime::StorageObject& object : wanted.objects) {
    if (const ChatObject* kept = FindObject(state, airline, object)) {
      found.objects.push_back({kept->collection, kept->key, ChatIdOf(state, airline), kept->value});
    }
  }
  return found;
}

void WriteObjects(State& state, int airline, const Realtime::StorageObjects& written) {
  for (const Realtime::StorageObject& object : written.objects) {
    if (!IsShortObject(object.value)) throw Refusal(Refused, "Only short JSON objects can be kept", 400);
    const ChatObject* const kept = FindObject(state, airline, object);
    // The limit holds for new keys alone: with 2000 rows kept, an existing one can still be
    // overwritten.
    if (!kept && state.AllOf<ChatObject>(OwnerRow(airline)).size() >= MostObjects) {
      throw Refusal(Refused, "There is no more room", 400);
    }
    // Starting from the kept row carries its Row fields over, so that Put writes to that row
    // rather than to a new one.
    ChatObject row = kept ? *kept : ChatObject();
    row.collection = object.collection;
    row.key = object.key;
    row.value = object.value;
    kept ? state.Put(row) : state.Add(OwnerRow(airline), row);
  }
}

}  // namespace Local
