/*
 * Reads the items of the current UITree as a user would see them. VisibleTexts collects what isn't
 * hidden and sorts it into lines, and DescribeScreen prints that. FindTarget gathers candidates by
 * text and by name, narrows them to a row if asked, ranks them, and lets Aim try points on them
 * with Pointers::At, the hit test that real touches go through. SeenPart supplies the visible
 * rectangles for both and relies on later items lying above earlier ones.
 */
#include "engine/ui/Reading.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Text.h"
#include "engine/scene/Game.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Seen.h"

namespace Engine {
namespace {

using Item = UITree::Item;

// What can be seen of `place`; empty when all of it is under something else.
Rectangle SeenPart(const std::vector<Item>& items, const Item& item, const Rectangle& place) {
  // One item must cover the whole rest to hide it: a place half covered is returned in full, and
  // two covers of half each don't add up. `item` must be an element of `items`, since its index
  // comes from its address.
  const Rectangle seen = place.Intersection(item.clip);
  const auto index = static_cast<std::size_t>(&item - items.data());
  for (std::size_t i = index + 1; i < items.size() && !seen.Empty(); ++i) {
    if (!CoversWhatIsBelow(items[i])) continue;
    const Rectangle cover = PlaceOf(items[i]).Intersection(items[i].clip);
    if (cover.Intersection(seen) == seen) return {};
  }
  return seen;
}

const Object* ControlOf(const Object& object) {
  for (const Object* above = &object; above; above = above->Parent()) {
    if (above->Get<Selectable>()) return above;
  }
  return nullptr;
}

bool AnswersTouches(const Object& object) {
  const std::vector<TouchHandler*> handlers = object.GetAll<TouchHandler>();
  return std::any_of(handlers.begin(), handlers.end(), [](const TouchHandler* handler) {
    const auto* label = dynamic_cast<const Label*>(handler);
    // A label is a handler too, but counts only with links; otherwise the text on a button would
    // pass for a handler of its own.
    return !label || label->HasLinks();
  });
}

const Object* HandlerOf(const Object* object) {
  while (object && !AnswersTouches(*object)) object = object->Parent();
  return object;
}

// Upper lines first; what overlaps by half its height stands in one line.
void SortForReading(std::vector<VisibleText>& all) {
  std::sort(all.begin(), all.end(),
            [](const VisibleText& a, const VisibleText& b) { return a.place.Center().y > b.place.Center().y; });
  // The highest one opens a line, and others join while their centre is above its lower edge. With
  // y 100 and height 40, a centre at 110 joins and one at 95 begins the next line.
  for (auto line = all.begin(); line != all.end();) {
    auto end = line + 1;
    while (end != all.end() && end->place.Center().y > line->place.y) ++end;
    std::stable_sort(line, end, [](const VisibleText& a, const VisibleText& b) { return a.place.x < b.place.x; });
    line = end;
  }
}

bool IsTyped(const Label& label) {
  const auto* field = label.Object()->GetUpward<InputField>();
  return field && field->TextLabel() == &label;
}

struct Candidate {
  Object* object;
  Rectangle place;  // on the screen; empty when it can't be seen
  // 0 for a whole text, 1 for a name, 2 for a part of a text; lower ones are tried first.
  int rank;
};

std::string ProblemAt(const Candidate& candidate, Vector2 place) {
  const Object* hit = Single<Pointers>().At(place);
  const Object* handler = HandlerOf(candidate.object);
  // Another object on top is no obstacle when it is below the candidate, when the same handler
  // answers for both, as with a label on its button, or when it is a parent of the candidate.
  if (hit && !hit->IsChildOf(candidate.object) && HandlerOf(hit) != handler && !candidate.object->IsChildOf(hit)) {
    const Object* control = ControlOf(*hit);
    return "covered by " + (control ? control : hit)->Name();
  }
  // Plain text without a handler passes here, for there is nothing to tap.
  if (!hit && handler) return "doesn't catch touches";
  const auto* control = handler ? handler->Get<Selectable>() : nullptr;
  return control && !control->CanInteract() ? "disabled" : "";
}

Target Aim(const Candidate& candidate) {
  if (candidate.place.Empty()) return {nullptr, {}, "off the screen"};
  // Stands for the case that no point works: the centre and what is wrong there. With a place 100
  // wide from x 0, the points tried lie at x 50, 25, 75, then 50 twice.
  Target target{candidate.object, candidate.place.Center(), ""};
  // The middle first; something small may lie on it.
  for (const Vector2 part :
       {Vector2{0.5f, 0.5f}, Vector2{0.25f, 0.5f}, Vector2{0.75f, 0.5f}, Vector2{0.5f, 0.25f}, Vector2{0.5f, 0.75f}}) {
    const Vector2 place = candidate.place.Min() + candidate.place.Size() * part;
    std::string problem = ProblemAt(candidate, place);
    if (problem.empty()) return {candidate.object, place, ""};
    if (part == Vector2{0.5f, 0.5f}) target.problem = std::move(problem);
  }
  return target;
}

// Those below the nearest object above `member` that has any. A row ends at its list.
void KeepRowOf(const Object* member, std::vector<Candidate>& candidates) {
  const auto* list = member ? member->GetUpward<ScrollView>() : nullptr;
  const Object* const allRows = list && list->Content() ? list->Content()->Object() : nullptr;
  // Climbs from the member to the first object with a candidate below it, and drops the others. It
  // stops before the list's content, which holds the other rows too, so a row without a match
  // gives nothing instead of a neighbour's button.
  for (const Object* row = member; row && row != allRows; row = row->Parent()) {
    const auto isOutside = [row](const Candidate& candidate) { return !candidate.object->IsChildOf(row); };
    if (std::all_of(candidates.begin(), candidates.end(), isOutside)) continue;
    std::erase_if(candidates, isOutside);
    return;
  }
  candidates.clear();
}

}  // namespace

bool FitsPattern(std::string_view text, std::string_view pattern) {
  const std::size_t star = pattern.find('*');
  if (star == NotFound) return text == pattern;
  if (!text.starts_with(pattern.substr(0, star))) return false;
  // Tries every length for the star, zero included. "Buy*gems" on "Buy 3 gems" starts at 3 and
  // fits at 6, where "gems" is left.
  for (std::size_t rest = star; rest <= text.size(); ++rest) {
    if (FitsPattern(text.substr(rest), pattern.substr(star + 1))) return true;
  }
  return false;
}

std::vector<VisibleText> VisibleTexts() {
  std::vector<VisibleText> all;
  const std::vector<Item>& items = UITree::Current()->Items();
  for (const Item& item : items) {
    const Object& object = *item.rect->Object();
    const Object* control = ControlOf(object);
    if (const auto* label = dynamic_cast<const Label*>(item.element)) {
      if (label->Alpha() * item.opacity < Readable || IsBlank(label->PlainText())) continue;
      const Rectangle seen = SeenPart(items, item, TextPlace(item, *label));
      if (!seen.Empty()) all.push_back({label->PlainText(), (control ? control : &object)->Name(), seen});
    } else if (dynamic_cast<const Selectable*>(item.element) && item.opacity >= Readable && ReadText(object).empty()) {
      const Rectangle seen = SeenPart(items, item, PlaceOf(item));
      if (!seen.Empty()) all.push_back({"", object.Name(), seen});
    }
  }
  SortForReading(all);
  return all;
}

std::string DescribeScreen() {
  std::string lines;
  for (const VisibleText& item : VisibleTexts()) {
    if (!item.text.empty()) lines += '"' + item.text + "\" ";
    lines += '[' + item.name + "]\n";
  }
  return lines;
}

Target FindTarget(std::string_view textOrName, const TargetOptions& options) {
  std::vector<Candidate> candidates;
  UITree& tree = *UITree::Current();
  const std::vector<Item>& items = tree.Items();
  for (const Item& item : items) {
    const auto* label = dynamic_cast<const Label*>(item.element);
    if (!label || label->Alpha() * item.opacity < Readable) continue;
    const std::string text = label->PlainText();
    const bool isWhole = FitsPattern(text, textOrName);
    if (!isWhole && (options.wholeOnly || !ContainsIgnoringCase(text, textOrName))) continue;
    if (!isWhole && IsTyped(*label)) continue;  // a search is not what it finds
    const Rectangle place = TextPlace(item, *label);
    // Hidden ones come along with an empty place; Aim turns them into "off the screen".
    candidates.push_back({item.rect->Object(), SeenPart(items, item, place), isWhole ? 0 : 2});
  }
  tree.EachRect([&](Rect& rect) {
    if (rect.Object()->Name() != textOrName) return;
    Rectangle seen;
    // The object's own visible item gives the place. If it has none, the visible parts of what is
    // below it are joined, so a bare parent can be found by name.
    for (const Item& item : items) {
      if (item.opacity < Readable || !item.rect->Object()->IsChildOf(rect.Object())) continue;
      const Rectangle part = SeenPart(items, item, PlaceOf(item));
      if (item.rect == &rect && !part.Empty()) {
        seen = part;
        break;
      }
      if (!part.Empty()) seen = seen.Empty() ? part : seen.Union(part);
    }
    candidates.push_back({rect.Object(), seen, 1});
  });
  // Searched with default options, so this goes one level deep. A row that can't be seen gives
  // null, and no candidate is left.
  if (!options.row.empty()) KeepRowOf(FindTarget(options.row).object.Get(), candidates);
  std::stable_sort(candidates.begin(), candidates.end(),
                   [](const Candidate& a, const Candidate& b) { return a.rank < b.rank; });
  Target best{nullptr, {}, "off the screen"};
  for (const Candidate& candidate : candidates) {
    Target target = Aim(candidate);
    // A reachable part of a text thus wins over a whole text that is covered. When nothing is
    // reachable, the first visible one is returned with its problem.
    if (target.problem.empty()) return target;
    if (!best.object) best = std::move(target);
  }
  return best;
}

bool IsInFront(const Object& object) {
  const Object* hit = Single<Pointers>().At(UITree::Current()->ScreenSize() / 2);
  return hit && hit->IsChildOf(&object);
}

std::string ReadText(std::string_view textOrName) {
  const Target target = FindTarget(textOrName);
  return target.object ? ReadText(*target.object) : "";
}

std::string ReadText(const Object& object) {
  // The first field found speaks for the object, even when it is empty; labels beside it are left
  // out.
  if (const auto* field = object.GetDownward<InputField>()) return field->Text();
  std::string text;
  for (const Label* label : object.GetAllDownward<Label>()) {
    if (label->PlainText().empty()) continue;
    if (!text.empty()) text += ' ';
    text += label->PlainText();
  }
  return text;
}

}  // namespace Engine
