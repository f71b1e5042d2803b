#include "game/foundation/reactive/DiffUtil.h"

#include <algorithm>
#include <deque>
#include <map>

namespace DiffUtil {
namespace {

constexpr std::size_t At(int position) { return static_cast<std::size_t>(position); }

// Forgets the matches outside the longest run that is in the same order in both lists.
std::vector<int> OnlyInOrder(const std::vector<int>& matches) {
  std::vector<int> ends;  // of the best runs of each length: where their last item is in the new list
  std::vector<int> before(matches.size(), NoPosition);
  for (int i = 0; i < static_cast<int>(matches.size()); ++i) {
    if (matches[At(i)] == NoPosition) continue;
    const auto end =
        std::partition_point(ends.begin(), ends.end(), [&](int other) { return matches[At(other)] < matches[At(i)]; });
    if (end != ends.begin()) before[At(i)] = *std::prev(end);
    if (end == ends.end()) {
      ends.push_back(i);
    } else {
      *end = i;
    }
  }
  std::vector<int> inOrder(matches.size(), NoPosition);
  for (int i = ends.empty() ? NoPosition : ends.back(); i != NoPosition; i = before[At(i)]) {
    inOrder[At(i)] = matches[At(i)];
  }
  return inOrder;
}

// Places for the items of both lists in one row, some taken, some free: the position of an item is the number of taken
// places before its own.
class Places {
 public:
  explicit Places(std::size_t count) : _sums(count + 1) {}

  void Take(int place) { Add(place, 1); }
  void Free(int place) { Add(place, -1); }
  int Position(int place) const {
    int taken = 0;
    for (; place > 0; place &= place - 1) taken += _sums[At(place)];
    return taken;
  }

 private:
  void Add(int place, int difference) {
    for (std::size_t i = At(place) + 1; i < _sums.size(); i += i & (~i + 1)) _sums[i] += difference;
  }
  std::vector<int> _sums;  // each of as many places as its index's lowest bit says
};

// Walks through both lists at once, from their ends to their starts.
class Walk {
 public:
  Walk(std::size_t oldSize, std::vector<int> matches, bool detectMoves)
      : _stays(OnlyInOrder(matches)), _matches(detectMoves ? std::move(matches) : _stays), _isKept(oldSize) {
    for (const int match : _matches) {
      if (match != NoPosition) _isKept[At(match)] = true;
    }
    LayOut(oldSize);
  }

  std::vector<Step> Steps() {
    auto newPosition = static_cast<int>(_matches.size()) - 1;
    auto oldPosition = static_cast<int>(_isKept.size()) - 1;
    for (int place = _count - 1; place >= 0; --place) {
      const bool isNew = newPosition >= 0 && _newPlaces[At(newPosition)] == place;
      const bool isOld = oldPosition >= 0 && _oldPlaces[At(oldPosition)] == place;
      if (isNew) {
        Bring(newPosition--, place);
      } else if (!_isKept[At(oldPosition)]) {
        Remove(place);
      }
      if (isOld) --oldPosition;
    }
    return std::move(_steps);
  }

 private:
  // Between two items that stay there is room for the new ones of that gap, then for the old ones.
  void LayOut(std::size_t oldSize) {
    const auto placeOldOnesUpTo = [this](std::size_t end) {
      while (_oldPlaces.size() < end) _oldPlaces.push_back(_count++);
    };
    for (const int stay : _stays) {
      if (stay != NoPosition) {
        placeOldOnesUpTo(At(stay));
        _oldPlaces.push_back(_count);
      }
      _newPlaces.push_back(_count++);
    }
    placeOldOnesUpTo(oldSize);
    _places = Places(At(_count));
    for (const int place : _oldPlaces) _places.Take(place);
  }

  void Remove(int place) {
    _steps.push_back({Step::Remove, _places.Position(place)});
    _places.Free(place);
  }
  void Bring(int newPosition, int place) {
    const int match = _matches[At(newPosition)];
    if (match == NoPosition) {
      _steps.push_back({Step::Insert, _places.Position(place), newPosition});
      _places.Take(place);
      return;
    }
    if (_stays[At(newPosition)] == NoPosition) Move(_oldPlaces[At(match)], place);
    _steps.push_back({Step::Keep, _places.Position(place), newPosition});
  }
  void Move(int from, int to) {
    const int position = _places.Position(from);
    _places.Free(from);
    const int target = _places.Position(to);
    _places.Take(to);
    if (position != target) _steps.push_back({Step::Move, position, target});
  }

  std::vector<int> _stays;  // the matches of those that don't move
  std::vector<int> _matches;
  std::vector<bool> _isKept;  // of the old ones
  std::vector<int> _oldPlaces;
  std::vector<int> _newPlaces;
  int _count = 0;
  Places _places{0};
  std::vector<Step> _steps;
};

struct Turns {
  std::map<const void*, std::deque<std::function<void()>>> waiting;
};

}  // namespace

std::vector<Step> CalculateDiff(std::size_t oldSize, std::vector<int> matches, bool detectMoves) {
  return Walk(oldSize, std::move(matches), detectMoves).Steps();
}

void InTurn(const void* collection, std::function<void()> replacement) {
  auto& waiting = Single<Turns>().waiting;
  const auto [turns, isFirst] = waiting.try_emplace(collection);
  turns->second.push_back(std::move(replacement));
  if (!isFirst) return;

  struct Leave {
    decltype(waiting)& all;
    decltype(turns) own;
    ~Leave() { all.erase(own); }
  } const leave{waiting, turns};
  for (; !turns->second.empty(); turns->second.pop_front()) turns->second.front()();
}

}  // namespace DiffUtil
