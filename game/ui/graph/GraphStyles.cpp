/*
 * Turns values into text by a type and a format, and has two small helpers for a graph's objects.
 * The personalized types fill each place in the format, one by one.
 */
#include "game/ui/graph/GraphStyles.h"

#include "engine/ui/Graphic.h"
#include "game/foundation/text/NumberPatterns.h"

namespace RidiridoGraph {

ASSET(ChartStyleData)
ASSET(GraphStyleData)

std::string ValueFormatter::FormatValue(double value, ValueFormattingType type, const std::string& format) const {
  const std::string whole = format.empty() ? "{0}" : format;
  switch (type) {
    case ValueFormattingType::None: return WriteByPattern(value, "");
    case ValueFormattingType::Personalized: return PersonalizedFormat(value, whole, false);
    case ValueFormattingType::SmartPersonalized: return PersonalizedFormat(value, whole, true);
    default: return SmartFormat(value);
  }
}

std::string ValueFormatter::SmartFormat(double value) { return WriteByPattern(value, "0"); }

std::string ValueFormatter::PersonalizedFormat(double value, const std::string& format, bool smart) {
  const std::size_t start = format.find("{0");
  const std::size_t end = format.find('}', start);
  // Without another "{0" this search fails too, which ends the recursion and returns the rest
  // unchanged.
  if (end == Engine::NotFound) return format;
  // In "{0:0.00} km" start is 0 and end is 7, so the pattern is "0.00", and " km" goes to the next
  // call.
  const std::string pattern = format[start + 2] == ':' ? format.substr(start + 3, end - start - 3) : "";
  return format.substr(0, start) + (smart ? SmartFormat(value) : WriteByPattern(value, pattern)) +
         PersonalizedFormat(value, format.substr(end + 1), smart);
}

void DestroyChildren(Object& parent) {
  // Walks a copy, as destroying children changes the parent's list.
  for (Object* child : std::vector(parent.Children())) child->DestroyNow();
}

void SetTextLook(Object& label, const Color& color, int fontSize) {
  label.Require<Engine::Label>().SetColor(color);
  label.Require<Engine::Label>().SetFontSize(static_cast<float>(fontSize));
}

}  // namespace RidiridoGraph
