/*
 * Frees shared objects and boxes with the release of their last hold. A Counted starts with no
 * holds, a Box with one, so a fresh box has to be adopted.
 */
#include "engine/rx/Counted.h"

#include "engine/rx/Scheduler.h"

namespace Engine::Rx {

void Counted::Hold(Counted* target) noexcept {
  if (target && target->_holders++ == 0) Scheduler::CountLiving(+1);
}

void Counted::Release(Counted* target) noexcept {
  if (!target || --target->_holders > 0) return;
  Scheduler::CountLiving(-1);
  delete target;
}

void Endable::End() {
  // Set before OnEnd runs, so ending it again from inside does nothing.
  if (std::exchange(_ended, true)) return;
  // OnEnd may release the last hold that others have, and this must survive until it returns.
  const Held<Endable> alive(this);
  OnEnd();
}

Box* Box::Allocate(std::size_t size, void (*destroy)(void*)) noexcept {
  return ::new (::operator new(sizeof(Box) + size)) Box(destroy);
}

Box* Box::MakeCopy(const ValueType& type, const void* value) {
  Box* box = Allocate(type.size, type.destroy);
  type.copy(box->Content(), value);
  return box;
}

void Box::Hold(Box* box) noexcept {
  if (box) ++box->_holders;
}

void Box::Release(Box* box) noexcept {
  if (!box || --box->_holders > 0) return;
  if (box->_destroy) box->_destroy(box->Content());
  ::operator delete(box);
}

void Store(Held<Box>& box, const ValueType& type, const void* value) {
  if (!box || box->Shared()) {
    box = Held<Box>::Adopt(Box::MakeCopy(type, value));
    return;
  }
  if (type.destroy) type.destroy(box->Content());
  type.copy(box->Content(), value);
}

}  // namespace Engine::Rx
