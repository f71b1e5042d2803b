/*
 * Guesses how many lines a text will take without laying it out, and holds that guess against a
 * real label. The test component goes through each font size and text, waits for the label and
 * logs both counts in a colour that tells how far apart they are.
 */
#include "game/devtools/LineCounts.h"

#include "game/foundation/utils/Strings.h"

// Treats each character as half the font size wide. At font size 20 and width 100 a character
// takes 10, so ten fill a line and the eleventh starts the second. Tags are removed first as they
// take no room, and an empty text counts as one line.
int TestScriptComputingTextSize::GetApproximatedLineCount(std::string_view text, float containerWidth, float fontSize) {
  constexpr float widthOfACharacter = 0.5f;
  int lines = 1;
  float width = 0;
  for (const char16_t character : Engine::ToUtf16(Engine::Regex("<[^>]*>").Replace(text, ""))) {
    if (character == '\n' || width >= containerWidth) {
      ++lines;
      width = 0;
    }
    width += fontSize * widthOfACharacter;
  }
  return lines;
}

namespace {

// Holds the guess against a real label, case by case, and writes the log.
class TextSizeComputerDebuger : public Component {
 public:
  struct MyText {
    std::string Tag;
    std::string Text;
    FIELDS(MyText, void, (Tag, "tag"), (Text, "text"))
  };

  FIELDS(TextSizeComputerDebuger, Component, _text, _fontSizeToTest, _textsToTest)

 protected:
  void OnStart() override { Start(Run()); }

 private:
  Routine Run() {
    LogInformation("Start test");
    for (const int fontSize : _fontSizeToTest) {
      _text->SetFontSize(static_cast<float>(fontSize));
      for (const MyText& text : _textsToTest) {
        _text->SetText(text.Text);
        // The label needs time to lay out the new text; read at once, its lines could still be
        // those of the previous case.
        co_await EndOfFrames(2);
        CompareEstimationOfLineCountAndActualOne(text.Tag);
      }
    }
  }

  void CompareEstimationOfLineCountAndActualOne(const std::string& tag) const {
    const int estimate =
        TestScriptComputingTextSize::GetApproximatedLineCount(_text->Text(), _text->Rect().Size().x, _text->FontSize());
    const int real = static_cast<int>(_text->Layout().Lines().size());
    // Positive when the guess is too high: 3 guessed against 2 real gives 1, which is logged in
    // yellow. Green means equal, red two or more apart.
    const int delta = estimate - real;
    const Color color = delta == 0             ? Color{0, 1, 0, 1}
                        : std::abs(delta) == 1 ? Color{1, 0.92156863f, 0.015686275f, 1}
                                               : Color{1, 0, 0, 1};
    LogInformation(
        Zeduzoda::WithColor(Format("New case. Text: {0}. Fontsize {1}. Estimation: {2}, Real Count: {3}, delta: {4}",
                                   tag, _text->FontSize(), estimate, real, delta),
                            color));
  }

  Ref<Engine::Label> _text;
  std::vector<int> _fontSizeToTest;
  std::vector<MyText> _textsToTest;
};
COMPONENT(TextSizeComputerDebuger)

}  // namespace
