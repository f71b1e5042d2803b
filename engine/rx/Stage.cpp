/*
 * Guards the way down a chain: Next, Fail and Complete do nothing once a stage is closed, and what
 * a handler throws turns into an error further down instead of reaching the caller.
 */
#include "engine/rx/Stage.h"

#include "engine/base/Log.h"

namespace Engine::Rx {

Stage::Stage(Held<Stage> below) : _below(std::move(below)) {
  if (_below) _below->_above = this;
}

Stage::~Stage() {
  // A newer stage may have taken the place above the same one; then the loss of this one means
  // nothing.
  if (!_below || _below->_above != this) return;
  _below->_above = nullptr;
  _below->OnAbandoned();
}

void Stage::Next(const void* value) {
  if (Closed()) return;
  try {
    OnNext(value);
  } catch (...) {
    Fail(std::current_exception());
  }
}

void Stage::Fail(const std::exception_ptr& error) {
  if (Closed()) return;
  // Set before the handler runs, so a call that comes back from inside it finds the stage closed.
  _closed = true;
  try {
    OnFail(error);
  } catch (...) {
    OnThrown(std::current_exception());
  }
}

void Stage::Complete() {
  if (Closed()) return;
  _closed = true;
  try {
    OnComplete();
  } catch (...) {
    OnThrown(std::current_exception());
  }
}

void Stage::Finish() {
  _closed = true;
  _below->Complete();
}

void Stage::OnThrown(const std::exception_ptr& error) {
  if (_below) _below->Fail(error);
}

void Stage::OnEnd() {
  if (const Held<Stage> above{_above}) above->End();
}

void Start(Source* source, const Held<Stage>& below) {
  if (below->Closed()) return;
  if (!source) return below->Complete();
  const Held<Source> alive(source);
  try {
    source->Start(below);
  } catch (...) {
    // Perhaps a stage on the way has gone already: then nobody is left to hear of it.
    if (below->Closed()) LogException(std::current_exception(), "At the subscription to a stream");
    below->Fail(std::current_exception());
  }
}

}  // namespace Engine::Rx
