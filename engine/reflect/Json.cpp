/*
 * Reads JSON texts into records that Type and Table describe, writes such records as JSON, and
 * keeps free-form JSON as a JsonValue tree. A reading borrows the thread's Workshop, lets simdjson
 * parse the text into a tree held by the Workshop's parser, and walks that tree and the type
 * together; a Plan for the class leads from a key to the place of its field. Writing walks the
 * same plans the other way. A strict reading is the same walk with a Differences beside it. Parsed
 * elements point into the parser, so they are used up before the Workshop goes back.
 */
#include "engine/reflect/Json.h"

#include <simdjson.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <limits>
#include <memory>
#include <unordered_map>

#include "engine/base/Numbers.h"
#include "engine/base/Text.h"

namespace Engine {
namespace {

namespace dom = simdjson::dom;
using dom::element_type;

struct Plan;

struct Entry {
  std::string_view key;
  // From the start of the whole record, even for an inherited field.
  std::uint32_t offset = 0;
  const Type* type = nullptr;
  const Plan* inner = nullptr;  // of the record that the field is, or holds
  const Entry* twin = nullptr;  // an earlier field with the same key
  bool hasLaterTwin = false;
};

// Compares the first and the last Word of both texts, which overlap when the size is less than two
// Words. So the size must be from one Word to two: five characters in four-byte Words are compared
// as 0 to 3 and 1 to 4. With memcpy, no address need be aligned.
template <class Word>
bool SameEnds(const char* a, const char* b, std::size_t size) {
  Word first[2];
  Word last[2];
  std::memcpy(&first[0], a, sizeof(Word));
  std::memcpy(&first[1], b, sizeof(Word));
  std::memcpy(&last[0], a + size - sizeof(Word), sizeof(Word));
  std::memcpy(&last[1], b + size - sizeof(Word), sizeof(Word));
  return first[0] == first[1] && last[0] == last[1];
}

// Most keys are short, and this is much quicker than calling memcmp for each.
bool SameKey(std::string_view a, std::string_view b) {
  const std::size_t size = a.size();
  if (size != b.size()) return false;
  if (size > 16) return a == b;
  if (size >= 8) return SameEnds<std::uint64_t>(a.data(), b.data(), size);
  if (size >= 4) return SameEnds<std::uint32_t>(a.data(), b.data(), size);
  if (size >= 2) return SameEnds<std::uint16_t>(a.data(), b.data(), size);
  return size == 0 || a[0] == b[0];
}

// A class's fields with the inherited ones, prepared for looking keys up.
struct Plan {
  // The slots and twins point into it, so it mustn't grow once Index has run.
  std::vector<Entry> entries;
  std::vector<const Entry*> slots;  // a hash table of the keys

  // Looks at the length and three characters only, so keys may share a value and Find still
  // compares them. For "id" it is 62 + 735 + 13100 + 1700 = 15597, which is slot 5 of 8.
  static std::size_t Hash(std::string_view key) {
    if (key.empty()) return 0;
    const auto at = [&](std::size_t i) { return static_cast<unsigned char>(key[i]); };
    return key.size() * 31 + at(0) * 7 + at(key.size() / 2) * 131 + at(key.size() - 1) * 17;
  }

  void Index() {
    // A power of two, so that a mask picks the slot, and at least three times the entries: 5
    // fields get 16 slots. As some stay empty, the search from slot to slot comes to an end.
    std::size_t size = 8;
    while (size < entries.size() * 3) size *= 2;
    slots.assign(size, nullptr);
    for (Entry& entry : entries) {
      std::size_t slot = Hash(entry.key) & (size - 1);
      while (slots[slot] && slots[slot]->key != entry.key) slot = (slot + 1) & (size - 1);
      // Of fields with one key the last gets the slot and links back to the one before, so that
      // from there a reader reaches them all.
      entry.twin = slots[slot];
      if (entry.twin) entries[entry.twin - entries.data()].hasLaterTwin = true;
      slots[slot] = &entry;
    }
  }

  // Servers write keys in the order of their classes, which are much like ours: `expected` is the likely place.
  const Entry* Find(std::string_view key, const Entry* expected) const {
    // After the last field, `expected` points past the end and mustn't be looked at.
    const bool isExpected = expected != entries.data() + entries.size() && SameKey(expected->key, key);
    // A field with a later twin isn't the head of its chain; the table leads to that.
    if (isExpected && !expected->hasLaterTwin) return expected;
    const std::size_t mask = slots.size() - 1;
    for (std::size_t slot = Hash(key) & mask; slots[slot]; slot = (slot + 1) & mask) {
      if (slots[slot]->key == key) return slots[slot];
    }
    return nullptr;
  }
};

// Bases come first, at their own offset: a field at 4 in a base at 8 is at 12 in the record.
void AddEntries(const Table& table, std::ptrdiff_t offset, std::vector<Entry>& entries) {
  if (table.base) AddEntries(*table.base, offset + table.baseOffset, entries);
  for (const Field& field : table.fields) {
    entries.push_back({field.name, static_cast<std::uint32_t>(offset + field.offset), field.type});
  }
}

class Plans {
 public:
  // The plan of the record at the core of a type: for a list of optional records it is that of the
  // record, for a number null.
  const Plan* For(const Type& type) {
    const Type* inner = &type;
    while (inner->element) inner = inner->element;
    return inner->kind == Kind::Record ? &For(inner->table()) : nullptr;
  }

 private:
  const Plan& For(const Table& table) {
    // The plan is in the map before its fields are looked at, so a class that holds a list of
    // itself finds it there instead of recursing without end.
    const auto [place, isNew] = _plans.try_emplace(&table);
    Plan& plan = place->second;
    if (isNew) {
      AddEntries(table, 0, plan.entries);
      plan.Index();
      for (Entry& entry : plan.entries) entry.inner = For(*entry.type);
    }
    return plan;
  }

  std::unordered_map<const Table*, Plan> _plans;  // whose values stay where they are
};

// What is dear to make and therefore kept: a new parser costs ten times a used one.
struct Workshop {
  dom::parser parser;
  Plans plans;
};

// One for each thread, so no lock is needed; empty while it is lent.
thread_local std::unique_ptr<Workshop> idleWorkshop;

class BorrowedWorkshop {
 public:
  // A reading started within another one finds none and makes its own, so that the parser of the
  // outer one keeps its tree.
  BorrowedWorkshop() : _workshop(std::move(idleWorkshop)) {
    if (!_workshop) _workshop = std::make_unique<Workshop>();
  }
  ~BorrowedWorkshop() { idleWorkshop = std::move(_workshop); }
  Workshop* operator->() const { return _workshop.get(); }

 private:
  std::unique_ptr<Workshop> _workshop;
};

// The parser refuses a whole text for one number that no 64 bits hold. With a fraction it is a double to it.
std::string WithLongIntegersAsDoubles(std::string_view text) {
  // A number of up to 18 digits fits into 64 bits. A longer whole one gets its fraction whether it
  // would fit or not.
  constexpr std::size_t mostDigits = 18;
  std::string result;
  for (std::size_t i = 0; i < text.size();) {
    const std::size_t start = i;
    if (text[i] == '"') {
      // Texts are copied as they are, digits and all; a character after a backslash can't end one.
      for (++i; i < text.size() && text[i] != '"'; ++i) i += text[i] == '\\';
      i = std::min(i + 1, text.size());
      result += text.substr(start, i - start);
      continue;
    }
    i = std::min(text.find_first_not_of("0123456789+-.eE", i), text.size());
    const std::string_view number = text.substr(start, i - start);
    result += number;
    // Any other character goes over singly, which also keeps the loop moving. The e of "true"
    // passes for a number, but a short one.
    if (number.empty()) result += text[i++];
    if (number.size() > mostDigits && number.find_first_of(".eE") == std::string_view::npos) result += ".0";
  }
  return result;
}

// The parser reads a little beyond the text. That is safe within the text's last page of memory; else it gets a copy.
const char* WithPadding(std::string_view text, std::string& copy) {
  constexpr std::size_t page = 4096;
  // For a padding of 64: when the last byte is at 4000 of its page, reading on to 4064 stays
  // inside; at 4050 it would reach 4114, on the next page.
  const auto last = reinterpret_cast<std::uintptr_t>(text.data() + text.size()) - 1;
  if (last / page == (last + simdjson::SIMDJSON_PADDING) / page) return text.data();
  copy.reserve(text.size() + simdjson::SIMDJSON_PADDING);
  copy = text;
  return copy.data();
}

dom::element Parse(dom::parser& parser, std::string_view text, bool isMended = false) {
  std::string copy;
  dom::element root;
  // The false tells simdjson that the padding has been seen to. It puts texts into its own buffer,
  // so our copy may go at the end of this function.
  const simdjson::error_code error = parser.parse(WithPadding(text, copy), text.size(), false).get(root);
  // Once only: a mended text that still fails is reported.
  if (error == simdjson::NUMBER_ERROR && !isMended) return Parse(parser, WithLongIntegersAsDoubles(text), true);
  if (error) throw JsonError("Unreadable JSON: " + std::string(simdjson::error_message(error)));
  return root;
}

// The same leniency for a record's field and for a JsonValue: each kind of value, seen as a number, a bool or a text.
template <class T, class From>
T Nearest(From value) {
  using Limits = std::numeric_limits<T>;
  if constexpr (std::is_same_v<From, bool> || std::is_same_v<T, double>) {
    return static_cast<T>(value);
  } else if constexpr (std::is_same_v<T, float>) {
    return static_cast<float>(std::clamp<double>(static_cast<double>(value), Limits::lowest(), Limits::max()));
  } else if constexpr (std::is_same_v<From, double>) {
    // One above the greatest, which itself may be no double.
    constexpr double end = static_cast<double>(Limits::max() / 2 + 1) * 2;
    // For an 8-bit number the end is (63 + 1) * 2 = 128: 200.0 gives 127, and 127.9 is cut to 127.
    if (value >= end) return Limits::max();
    return value > static_cast<double>(Limits::min()) ? static_cast<T>(value) : Limits::min();
  } else {
    // Compared by value whatever the signs: 300 gives 127 in 8 signed bits, and -1 gives 0 in
    // unsigned ones.
    if (std::cmp_greater(value, Limits::max())) return Limits::max();
    return std::cmp_less(value, Limits::min()) ? Limits::min() : static_cast<T>(value);
  }
}

template <class T>
[[gnu::noinline]] std::optional<T> NumberIn(std::string_view text) {
  if constexpr (std::is_integral_v<T>) {
    // Whole numbers are tried first, as a double holds them exactly only up to 2^53.
    if (const std::optional<std::int64_t> number = ParseInt64(text)) return Nearest<T>(*number);
    if (const std::optional<std::uint64_t> number = ParseUInt64(text)) return Nearest<T>(*number);
  }
  const std::optional<double> number = ParseDouble(text);
  return number ? std::optional(Nearest<T>(*number)) : std::nullopt;
}

template <class T, class From>
std::optional<T> NumberFrom(const From& value) {
  if constexpr (std::is_same_v<From, std::string_view>) {
    return NumberIn<T>(value);
  } else {
    return Nearest<T>(value);
  }
}

template <class From>
std::optional<bool> BoolFrom(const From& value) {
  if constexpr (std::is_same_v<From, std::string_view>) {
    if (EqualsIgnoringCase(value, "true")) return true;
    if (EqualsIgnoringCase(value, "false") || value.empty()) return false;
    // Other texts count as numbers: "2" is true and "0" is false. One that ParseDouble refuses
    // gives no answer.
    const std::optional<double> number = ParseDouble(value);
    return number ? std::optional(*number != 0) : std::nullopt;
  } else {
    return value != 0;
  }
}

template <class From>
std::string TextFrom(const From& value) {
  if constexpr (std::is_same_v<From, std::string_view>) return std::string(value);
  if constexpr (std::is_same_v<From, bool>) return value ? "true" : "false";
  if constexpr (std::is_arithmetic_v<From> && !std::is_same_v<From, bool>) return WriteNumber(value);
}

// Hands a single value to `take`; its answer, or an empty one for null, lists and records.
template <class Take>
auto TakeSingle(dom::element element, Take take) -> decltype(take(true)) {
  // The type has been asked, so the values can be taken unchecked. `take` must return one and the
  // same type for every kind.
  switch (element.type()) {
    case element_type::INT64: return take(element.get_int64().value_unsafe());
    case element_type::UINT64: return take(element.get_uint64().value_unsafe());
    case element_type::DOUBLE: return take(element.get_double().value_unsafe());
    case element_type::BOOL: return take(element.get_bool().value_unsafe());
    case element_type::STRING: return take(element.get_string().value_unsafe());
    default: return {};
  }
}

template <class T, class From>
bool Store(std::optional<From> read, void* value) {
  // Without an answer the value stays as it was, such as a field's default.
  if (read) *static_cast<T*>(value) = std::move(*read);
  return read.has_value();
}

template <class T>
bool ReadNumber(dom::element element, void* to) {
  return Store<T>(TakeSingle(element, [](const auto& value) { return NumberFrom<T>(value); }), to);
}

[[gnu::noinline]] std::optional<std::string> TextIn(dom::element element) {
  return TakeSingle(element, [](const auto& value) { return std::optional(TextFrom(value)); });
}

bool IsEmptyArray(dom::element element) {
  dom::array array;
  // simdjson answers with an error code, which is zero on success; hence the negation.
  return !element.get_array().get(array) && array.begin() == array.end();
}

bool IsOptionalRecord(const Type& type) { return type.kind == Kind::Optional && type.element->kind == Kind::Record; }

// What a strict reading finds, place by place. The plain reading has none.
class Differences {
 public:
  // Every step into a value ends with Leave(what Enter gave).
  std::size_t Enter(std::string_view name) {
    const std::size_t length = _path.size();
    // From "hubs" a step into an element leads to "hubs[]" and one to its price to "hubs[].price";
    // elements have no number, so that a list's faults are told once.
    if (length > 0 && name != "[]") _path += '.';
    _path += name;
    return length;
  }
  void Leave(std::size_t length) { _path.resize(length); }

  // All elements of a list share a path and thus these marks: a field counts as fed when one
  // element had its key.
  std::vector<bool>& FedAt(const Plan& plan) {
    Seen& seen = _records[_path];
    seen.plan = &plan;
    seen.fed.resize(plan.entries.size());
    return seen.fed;
  }
  void AddKeyWithoutField() { AddOnce(_found.keysWithoutField); }
  void AddValueOfWrongKind() { AddOnce(_found.valuesOfWrongKind); }

  // Moves the findings out, so it is for one call after the reading. A record that was never met
  // has no marks, and nothing is said of its fields.
  JsonDifferences Found() {
    for (const auto& [path, seen] : _records) {
      for (std::size_t i = 0; i < seen.fed.size(); ++i) {
        if (seen.fed[i]) continue;
        _path = path;
        Enter(seen.plan->entries[i].key);
        AddOnce(_found.fieldsWithoutKey);
      }
    }
    return std::move(_found);
  }

 private:
  struct Seen {
    const Plan* plan = nullptr;
    std::vector<bool> fed;
  };

  void AddOnce(std::vector<std::string>& paths) const {
    if (std::find(paths.begin(), paths.end(), _path) == paths.end()) paths.push_back(_path);
  }

  std::string _path;
  OrderedMap<std::string, Seen> _records;
  JsonDifferences _found;
};

class Reader {
 public:
  explicit Reader(Differences* differences) : _differences(differences) {}

  // False when the value is of a kind that the type can't take.
  bool Read(dom::element element, const Type& type, const Plan* inner, void* value) const {
    switch (type.kind) {
      case Kind::Integer:
      case Kind::Enum:
        switch (type.size) {
          case 1: return ReadNumber<std::int8_t>(element, value);
          case 2: return ReadNumber<std::int16_t>(element, value);
          case 4: return ReadNumber<std::int32_t>(element, value);
          default: return ReadNumber<std::int64_t>(element, value);
        }
      case Kind::Unsigned:
        switch (type.size) {
          case 1: return ReadNumber<std::uint8_t>(element, value);
          case 2: return ReadNumber<std::uint16_t>(element, value);
          case 4: return ReadNumber<std::uint32_t>(element, value);
          default: return ReadNumber<std::uint64_t>(element, value);
        }
      case Kind::Double: return ReadNumber<double>(element, value);
      case Kind::Float: return ReadNumber<float>(element, value);
      case Kind::Bool:
        return Store<bool>(TakeSingle(element, [](const auto& single) { return BoolFrom(single); }), value);
      case Kind::Text: return ReadText(element, *static_cast<std::string*>(value));
      case Kind::Value: {
        const std::optional<std::string> text = TextIn(element);
        return text && type.text->read(*text, value);
      }
      // Plans::For gives a plan for a type that is a record or holds one, so `inner` is there.
      case Kind::Record: return ReadRecord(element, *inner, static_cast<char*>(value));
      case Kind::List: return ReadList(element, type, inner, value);
      case Kind::Dictionary: return ReadDictionary(element, type, inner, value);
      case Kind::Optional: return ReadOptional(element, type, inner, value);
      case Kind::Reference:
      case Kind::None: return false;
    }
    return false;
  }

 private:
  [[gnu::noinline]] static bool ReadText(dom::element element, std::string& value) {
    std::string_view text;
    // Numbers and bools are taken as texts: 5 becomes "5". Null and lists leave the value alone.
    if (element.get_string().get(text)) return Store<std::string>(TextIn(element), &value);
    value = std::string(text);  // quicker than assign
    return true;
  }

  // What most values are: whole numbers and texts, in fields made for them. Inlined, as it is most of a large reply.
  [[gnu::always_inline]] static bool ReadUsual(dom::element element, const Type& type, void* value) {
    if (type.kind == Kind::Text) return ReadText(element, *static_cast<std::string*>(value));
    std::int64_t number = 0;
    if (type.kind == Kind::Integer && !element.get_int64().get(number)) {
      if (type.size == sizeof(std::int64_t)) {
        std::memcpy(value, &number, sizeof number);
        return true;
      }
      // 5000000000 changes when narrowed, so it goes to Read, which stores the greatest number,
      // 2147483647.
      const auto small = static_cast<std::int32_t>(number);
      if (type.size == sizeof small && small == number) {
        std::memcpy(value, &small, sizeof small);
        return true;
      }
    }
    // Not a refusal: ReadMember then goes the general way.
    return false;
  }

  [[gnu::always_inline]] void ReadMember(dom::element element, const Type& type, const Plan* inner, void* value) const {
    if (ReadUsual(element, type, value)) return;
    // A member of the wrong kind doesn't fail its record: the reading goes on, and a strict one
    // notes it. Null isn't noted.
    const bool isTaken = Read(element, type, inner, value);
    if (_differences && !isTaken && !element.is_null()) _differences->AddValueOfWrongKind();
  }

  void ReadElement(dom::element element, const Type& type, const Plan* inner, void* value) const {
    const std::size_t place = _differences ? _differences->Enter("[]") : 0;
    ReadMember(element, type, inner, value);
    if (_differences) _differences->Leave(place);
  }

  bool ReadRecord(dom::element element, const Plan& plan, char* record) const {
    dom::object object;
    // An empty array passes for a record without keys, which leaves its fields as they are.
    if (element.get_object().get(object)) return IsEmptyArray(element);
    Differences* const differences = _differences;
    std::vector<bool>* const fed = differences ? &differences->FedAt(plan) : nullptr;
    const Entry* expected = plan.entries.data();
    for (const auto [key, value] : object) {
      const std::size_t place = differences ? differences->Enter(key) : 0;
      const Entry* const found = plan.Find(key, expected);
      if (found) {
        // An unknown key leaves the guess in place: with fields hub and price, a text with hub,
        // extra, price still finds price at once.
        expected = found + 1;
      } else if (differences) {
        differences->AddKeyWithoutField();
      }
      for (const Entry* entry = found; entry; entry = entry->twin) {
        ReadMember(value, *entry->type, entry->inner, record + entry->offset);
        if (fed) (*fed)[entry - plan.entries.data()] = true;
      }
      if (differences) differences->Leave(place);
    }
    return true;
  }

  // Nobody who walks a list of shared records meets an empty one.
  bool ReadList(dom::element element, const Type& type, const Plan* inner, void* list) const {
    dom::array array;
    if (element.get_array().get(array)) return false;
    const ListOperations& operations = *type.list;
    // Cleared only now that the value is known to be an array; another kind leaves the list as it
    // was.
    operations.clear(list);
    operations.reserve(list, array.size());
    std::size_t index = 0;
    // In a list of fixed length the index has a meaning, so nothing is left out there.
    const bool dropsEmpty = !operations.fixedCount && IsOptionalRecord(*type.element);
    for (const dom::element item : array) {
      if (dropsEmpty && !item.is_object()) {
        if (_differences && !item.is_null() && !IsEmptyArray(item)) _differences->AddValueOfWrongKind();
        continue;
      }
      // Three items for two places: two are stored, and the answer is false.
      if (operations.fixedCount && index == operations.fixedCount) return false;
      void* const place = operations.fixedCount ? const_cast<void*>(operations.at(list, index)) : operations.add(list);
      ReadElement(item, *type.element, inner, place);
      ++index;
    }
    return true;
  }

  [[gnu::noinline]] bool ReadDictionary(dom::element element, const Type& type, const Plan* inner,
                                        void* dictionary) const {
    dom::object object;
    const bool isObject = !element.get_object().get(object);
    if (!isObject && !IsEmptyArray(element)) return false;
    type.dictionary->clear(dictionary);
    if (!isObject) return true;
    bool isWhole = true;
    for (const auto [key, value] : object) {
      void* const place = type.dictionary->add(dictionary, key);
      if (place) ReadElement(value, *type.element, inner, place);
      // A key that gets no place is passed over, and the rest is still read, but the answer is
      // false.
      isWhole = isWhole && place;
    }
    return isWhole;
  }

  // [] is how a server that knows no empty records writes "none".
  [[gnu::noinline]] bool ReadOptional(dom::element element, const Type& type, const Plan* inner, void* optional) const {
    if (element.is_null() || (type.element->kind == Kind::Record && IsEmptyArray(element))) {
      type.optional->reset(optional);
      return true;
    }
    if (Read(element, *type.element, inner, type.optional->make(optional))) return true;
    // What was made for the value mustn't remain half read.
    type.optional->reset(optional);
    return false;
  }

  Differences* _differences;
};

void ReadWhole(std::string_view text, const Type& type, void* value, Differences* differences) {
  const BorrowedWorkshop workshop;
  const dom::element root = Parse(workshop->parser, text);
  // An unreadable text throws in Parse, before the value is touched; here parts of it may have
  // been stored already.
  if (!Reader(differences).Read(root, type, workshop->plans.For(type), value)) {
    throw JsonError("The JSON text holds another kind of value");
  }
}

class Writer {
 public:
  void Write(const Type& type, const Plan* inner, const void* value) {
    switch (type.kind) {
      case Kind::Bool: _text += *static_cast<const bool*>(value) ? "true" : "false"; return;
      case Kind::Integer:
      case Kind::Enum: return WriteSigned(type.size, value);
      case Kind::Unsigned: return WriteUnsigned(type.size, value);
      case Kind::Float: return WriteReal(*static_cast<const float*>(value));
      case Kind::Double: return WriteReal(*static_cast<const double*>(value));
      case Kind::Text: return WriteText(*static_cast<const std::string*>(value));
      case Kind::Value: return WriteText(type.text->write(value));
      case Kind::Record: return WriteRecord(*inner, static_cast<const char*>(value));
      case Kind::List: return WriteList(type, inner, value);
      case Kind::Dictionary: return WriteDictionary(type, inner, value);
      case Kind::Optional:
        // An absent one leaves the switch and becomes null, as do references.
        if (const void* present = type.optional->get(value)) return Write(*type.element, inner, present);
        break;
      case Kind::Reference:
      case Kind::None: break;
    }
    _text += "null";
  }

  std::string Take() { return std::move(_text); }

 private:
  // Closes its bracket when it goes out of scope, after all that its block has written.
  class Level {
   public:
    Level(Writer& writer, char open, char close) : _writer(writer), _close(close) { _writer._text += open; }
    ~Level() { _writer._text += _close; }

   private:
    Writer& _writer;
    char _close;
  };

  void Separate() {
    // The last character tells whether something came before. A text ends with its quote, so a
    // bracket inside it can't mislead, and a Level has opened before any call.
    if (_text.back() != '{' && _text.back() != '[') _text += ',';
  }

  void WriteRecord(const Plan& plan, const char* record) {
    const Level level(*this, '{', '}');
    for (const Entry& entry : plan.entries) {
      const Type& type = *entry.type;
      const void* value = record + entry.offset;
      // Fields with one key are written once, from the first of them.
      if (type.kind == Kind::None || type.kind == Kind::Reference || entry.twin) continue;
      // Other absent optionals are written as null.
      if (IsOptionalRecord(type) && !type.optional->get(value)) continue;
      WriteEntry(entry.key, type, entry.inner, value);
    }
  }

  void WriteEntry(std::string_view key, const Type& type, const Plan* inner, const void* value) {
    Separate();
    WriteText(key);
    _text += ':';
    Write(type, inner, value);
  }

  void WriteList(const Type& type, const Plan* inner, const void* list) {
    const Level level(*this, '[', ']');
    for (std::size_t i = 0, count = type.list->count(list); i < count; ++i) {
      Separate();
      Write(*type.element, inner, type.list->at(list, i));
    }
  }

  void WriteDictionary(const Type& type, const Plan* inner, const void* dictionary) {
    const Level level(*this, '{', '}');
    // `each` takes a plain function with a context, so what the function needs travels in here.
    struct Visit {
      Writer& writer;
      const Type& element;
      const Plan* inner;
    } visit{*this, *type.element, inner};
    type.dictionary->each(
        dictionary,
        [](void* context, std::string_view key, const void* value) {
          const Visit& visit = *static_cast<Visit*>(context);
          visit.writer.WriteEntry(key, visit.element, visit.inner, value);
        },
        &visit);
  }

  template <class T>
  void WriteWhole(const void* value) {
    // The longest, -9223372036854775808, has 20 characters.
    char digits[24];
    _text.append(digits, std::to_chars(digits, digits + sizeof digits, *static_cast<const T*>(value)).ptr);
  }

  void WriteSigned(std::uint32_t size, const void* value) {
    switch (size) {
      case 1: return WriteWhole<std::int8_t>(value);
      case 2: return WriteWhole<std::int16_t>(value);
      case 4: return WriteWhole<std::int32_t>(value);
      default: return WriteWhole<std::int64_t>(value);
    }
  }

  void WriteUnsigned(std::uint32_t size, const void* value) {
    switch (size) {
      case 1: return WriteWhole<std::uint8_t>(value);
      case 2: return WriteWhole<std::uint16_t>(value);
      case 4: return WriteWhole<std::uint32_t>(value);
      default: return WriteWhole<std::uint64_t>(value);
    }
  }

  template <class T>
  void WriteReal(T value) {
    _text += std::isfinite(value) ? WriteNumber(value) : "null";  // JSON knows no infinity
  }

  void WriteText(std::string_view text) {
    constexpr std::string_view hex = "0123456789abcdef";
    _text += '"';
    for (const char character : text) {
      switch (character) {
        case '"': _text += "\\\""; break;
        case '\\': _text += "\\\\"; break;
        case '\n': _text += "\\n"; break;
        case '\r': _text += "\\r"; break;
        case '\t': _text += "\\t"; break;
        default:
          if (const auto code = static_cast<unsigned char>(character); code < ' ') {
            (_text += "\\u00") += {hex[code >> 4], hex[code & 15]};
          } else {
            _text += character;
          }
      }
    }
    _text += '"';
  }

  std::string _text;
};

}  // namespace

void ReadJson(std::string_view text, const Type& type, void* value) { ReadWhole(text, type, value, nullptr); }

// Fills the value just as ReadJson does and throws for the same texts; what it returns are the
// smaller misfits.
JsonDifferences ReadJsonStrictly(std::string_view text, const Type& type, void* value) {
  Differences differences;
  ReadWhole(text, type, value, &differences);
  return differences.Found();
}

std::string WriteJson(const Type& type, const void* value) {
  const BorrowedWorkshop workshop;
  Writer writer;
  writer.Write(type, workshop->plans.For(type), value);
  return writer.Take();
}

// One line for each difference; empty when there are none.
std::string JsonDifferences::Text() const {
  std::string text;
  for (const std::string& path : keysWithoutField) text += "no field takes " + path + "\n";
  for (const std::string& path : fieldsWithoutKey) text += "no key feeds " + path + "\n";
  for (const std::string& path : valuesOfWrongKind) text += "wrong kind of value for " + path + "\n";
  return text;
}

struct JsonValueAccess {
  // Copies texts and all, as the element is good only until its parser goes on to another text.
  // Entries keep the order of the text, and a repeated key stays twice.
  static JsonValue Copy(dom::element element) {
    JsonValue copy;
    switch (element.type()) {
      case element_type::NULL_VALUE: break;
      case element_type::BOOL: copy._value = element.get_bool().value_unsafe(); break;
      case element_type::INT64: copy._value = element.get_int64().value_unsafe(); break;
      case element_type::UINT64: copy._value = element.get_uint64().value_unsafe(); break;
      case element_type::DOUBLE: copy._value = element.get_double().value_unsafe(); break;
      case element_type::STRING: copy._value = std::string(element.get_string().value_unsafe()); break;
      case element_type::ARRAY: {
        JsonValue::List list;
        for (const dom::element item : element.get_array().value_unsafe()) list.push_back(Copy(item));
        copy._value = std::move(list);
        break;
      }
      case element_type::OBJECT: {
        JsonValue::Entries entries;
        for (const auto [key, value] : element.get_object().value_unsafe()) entries.emplace_back(key, Copy(value));
        copy._value = std::move(entries);
        break;
      }
    }
    return copy;
  }

  template <class Take>
  static auto Single(const JsonValue& value, Take take) {
    using Answer = decltype(take(true));
    return std::visit(
        [&](const auto& single) -> Answer {
          using Single = std::remove_cvref_t<decltype(single)>;
          // Bools, too, are arithmetic. Null, lists and entries fall through to an empty answer.
          if constexpr (std::is_arithmetic_v<Single>) return take(single);
          if constexpr (std::is_same_v<Single, std::string>) return take(std::string_view(single));
          return {};
        },
        value._value);
  }
};

JsonValue JsonValue::Parse(std::string_view text) {
  const BorrowedWorkshop workshop;
  // The qualified name is needed, as this function hides the other Parse. The copy is complete
  // before the Workshop goes back.
  return JsonValueAccess::Copy(Engine::Parse(workshop->parser, text));
}

const JsonValue& JsonValue::operator[](std::string_view key) const {
  // Returned for a missing key or another kind of value, so that value["a"]["b"] needs no checks
  // between.
  static const JsonValue null;
  const Entries& entries = Object();
  // Of repeated keys the first is found, whereas in a record the last one read stays.
  const auto found =
      std::find_if(entries.begin(), entries.end(), [&](const auto& entry) { return entry.first == key; });
  return found == entries.end() ? null : found->second;
}

const JsonValue& JsonValue::operator[](std::size_t index) const {
  static const JsonValue null;
  // Another kind of value has no elements, so each index gives null.
  return index < Elements().size() ? Elements()[index] : null;
}

const JsonValue::List& JsonValue::Elements() const {
  static const List none;
  const List* list = std::get_if<List>(&_value);
  return list ? *list : none;
}

const JsonValue::Entries& JsonValue::Object() const {
  static const Entries none;
  const Entries* entries = std::get_if<Entries>(&_value);
  return entries ? *entries : none;
}

bool JsonValue::ToBool() const {
  // Null, lists, objects and texts that aren't understood are false.
  return JsonValueAccess::Single(*this, [](const auto& value) { return BoolFrom(value); }).value_or(false);
}
std::int64_t JsonValue::ToInteger() const {
  // By the rules for integer fields: "12" gives 12, 2.7 gives 2, and what has no number gives 0.
  return JsonValueAccess::Single(*this, [](const auto& value) { return NumberFrom<std::int64_t>(value); }).value_or(0);
}
double JsonValue::ToDouble() const {
  return JsonValueAccess::Single(*this, [](const auto& value) { return NumberFrom<double>(value); }).value_or(0);
}
std::string JsonValue::ToText() const {
  // Null, lists and objects give an empty text.
  return JsonValueAccess::Single(*this, [](const auto& value) { return TextFrom(value); });
}

}  // namespace Engine
