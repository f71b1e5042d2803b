#include "game/ui/navigation/TypeWriterEffect.h"

#include "engine/base/Text.h"

COMPONENT(TypeWriterEffect)

void TypeWriterEffect::OnCreated() { _uiLabel = Object()->Get<Engine::Label>(); }

void TypeWriterEffect::StartTextPlay(const std::string& text) {
  _textToShow = text;
  _uiLabel->SetText(text);
  StartAnimation();
}

void TypeWriterEffect::StartAnimation() {
  const auto length = static_cast<int>(Engine::Utf16Length(_textToShow));
  if (_timeToWaitBetweenEachChar <= 0) {
    StopAnimation();
    return _uiLabel->SetVisibleCharacters(length);
  }
  _uiLabel->SetVisibleCharacters(0);
  _animation.Set(Interval(Seconds(_timeToWaitBetweenEachChar)) |
                 Subscribe(Lifetime(), [this, length](std::int64_t tick) {
                   if (tick < length) return _uiLabel->SetVisibleCharacters(static_cast<int>(tick) + 1);
                   StopAnimation();
                   _textFullyDisplayed();
                 }));
}

void TypeWriterEffect::Clear() {
  StopAnimation();
  _uiLabel->SetText("");
  _textToShow.clear();
}
