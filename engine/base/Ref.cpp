/*
 * Makes an object's anchor when it is first asked for and cuts it when the object dies, so that
 * references still holding the anchor read as empty.
 */
#include "engine/base/Ref.h"

#include <cxxabi.h>

#include <cstdlib>

namespace Engine {
namespace {

std::string ReadableName(const std::type_info& type) {
  int status = 0;
  std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
  return name ? name.get() : type.name();
}

}  // namespace

MissingReference::MissingReference(const std::type_info& type, const std::string& where)
    : std::runtime_error("missing reference to " + ReadableName(type) + (where.empty() ? "" : " " + where)) {}

void ThrowMissingReference(const std::type_info& type) { throw MissingReference(type); }

Anchored::~Anchored() {
  if (!_anchor) return;
  _anchor->Cut();
  _anchor->Release();
}

Anchor* Anchored::TheAnchor() const {
  if (!_anchor) {
    _anchor = new Anchor(const_cast<Anchored*>(this));
    // The object is a holder too; otherwise the last Ref to go would delete the anchor while
    // _anchor still points at it.
    _anchor->Hold();
  }
  return _anchor;
}

}  // namespace Engine
