/*
 * Reveals a label's text over time by raising its number of visible characters each frame. The
 * number follows from the time since the start, so a slow frame catches up instead of delaying the
 * rest.
 */
#include "game/ui/navigation/TypeWriterEffect.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/scene/Rest.h"

COMPONENT(TypeWriterEffect)

void TypeWriterEffect::OnCreated() {
  _uiLabel = Object()->Get<Engine::Label>();
  Single<Engine::Rest>().NotWhile(Lifetime(), "a text is being typed",
                                  [this] { return _animation.Occupied() && Object()->ActiveInHierarchy(); });
}

void TypeWriterEffect::StartTextPlay(const std::string& text) {
  _textToShow = text;
  _uiLabel->SetText(text);
  StartAnimation();
}

void TypeWriterEffect::StartAnimation() {
  if (_timeToWaitBetweenEachChar <= 0) return Finish();
  _uiLabel->SetVisibleCharacters(0);
  const auto length = static_cast<int>(Engine::Utf16Length(_textToShow));
  const double start = Game::Current().Clock().Time();
  _animation.Set(EveryFrame() | Subscribe(Lifetime(), [this, length, start] {
                   // With 0.125 seconds per character and three characters, the last appears at
                   // 0.375 seconds and the signal follows at 0.5.
                   const double waits = (Game::Current().Clock().Time() - start) / _timeToWaitBetweenEachChar;
                   _uiLabel->SetVisibleCharacters(std::min(length, static_cast<int>(waits)));
                   if (waits < length + 1) return;
                   // Stopped before the signal, since a handler may start the next text, which a
                   // later stop would end.
                   StopAnimation();
                   _textFullyDisplayed();
                 }));
}

void TypeWriterEffect::Finish() {
  StopAnimation();
  _uiLabel->SetVisibleCharacters(static_cast<int>(Engine::Utf16Length(_textToShow)));
}

void TypeWriterEffect::Clear() {
  StopAnimation();
  _uiLabel->SetText("");
  _textToShow.clear();
}
