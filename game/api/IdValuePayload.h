/*
 * Writes pairs of id and value as the text of one JSON object, each element forming its own pair
 * and the formatter joining them in the order given.
 */
#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "game/foundation/Engine.h"

// A map from ids to values in one form field: {"12":500,"7":0}.
template <class T>
class IdValuePayloadElement {
 public:
  IdValuePayloadElement(std::int64_t id, T value) : _id(id), _value(std::move(value)) {}
  // The id is quoted but the value isn't, so T must format to valid JSON by itself, as numbers do.
  std::string GetForm() const { return Format("\"{0}\":{1}", _id, _value); }

 private:
  std::int64_t _id;
  T _value;
};

template <class T>
class IdValueArrayPayloadFormatter {
 public:
  explicit IdValueArrayPayloadFormatter(std::vector<IdValuePayloadElement<T>> array) : _array(std::move(array)) {}
  std::string GetForm() const {
    std::vector<std::string> forms;
    for (const auto& element : _array) forms.push_back(element.GetForm());
    // Without elements this gives {}. An id that occurs twice is written twice.
    return "{" + Join(forms, ",") + "}";
  }

 private:
  std::vector<IdValuePayloadElement<T>> _array;
};
