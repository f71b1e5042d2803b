/*
 * Tests an amount chosen with a slider or typed into a field. The slider has to keep whole numbers
 * exact although its position is a float, and the field has to read back the grouped digits it
 * writes itself.
 */
#include "game/ui/controls/AmountSlider.h"

#include "game/foundation/text/LocalizationHelper.h"
#include "tests/game/ui/controls/ControlScreen.h"

namespace {

struct Amounts : ControlScreen {
  Amounts() { Show(R"(<column><object template="ui/controls/amountslider"/><input name="Field"/></column>)"); }
  AmountSlider& Slider() { return The<AmountSlider>("Slider"); }
  Engine::InputField& Field() { return The<Engine::InputField>("Field"); }
};

TEST_F(Amounts, NoneIsLostToTheFloatOfTheSlider) {
  Slider().SetBounds(1, 100'000'003);
  Slider().Set(1);
  // Floats near 100 million lie 8 apart, so 100'000'003 would become 100'000'000 if the amount
  // went through one.
  EXPECT_EQ(Slider().Amount(), 100'000'003);
  game.Tap("Minus").Tap("Minus").Tap("Plus");
  EXPECT_EQ(Slider().Amount(), 100'000'002);
  game.Player().Hold("Minus", 1);
  // More than a million is gone after one second, so holding takes growing steps.
  EXPECT_LT(Slider().Amount(), 99'000'000);
}

TEST_F(Amounts, BoundsThatLeaveNoChoice) {
  // With 9 above 5 the maximum wins, and the slider rests at 0 although it was set to 1.
  for (const int minimum : {5, 9}) {
    Slider().SetBounds(minimum, 5);
    Slider().Set(1);
    EXPECT_EQ(Slider().Amount(), 5);
    EXPECT_EQ(Slider().Value(), 0);
  }
}

TEST_F(Amounts, AFieldReadsWhatItWritesInEveryLanguage) {
  int changes = 0;
  Field().Changed().Add(Field().Lifetime(), [&](const std::string& text) {
    ++changes;
    // Writing inside the handler must not raise Changed again: six digits have to give exactly six
    // changes. The caret must also stay at the end, or the next digit would land inside the
    // number.
    AmountField::Write(Field(), AmountField::Read(text).value_or(0));
  });
  for (const LanguageNames& language : GameLanguages) {
    LocalizationHelper::ChangeLanguage(language.language);
    game.Type("Field", "1");
    changes = 0;
    for (const char* digit : {"2", "3", "4", "5", "6", "7"}) game.Player().TypeText(digit);
    EXPECT_EQ(AmountField::Read(Field().Text()), 1'234'567) << language.name;
    // Seven digits in more than seven bytes show that separators were written.
    EXPECT_GT(Field().Text().size(), 7u) << language.name;
    EXPECT_EQ(changes, 6) << language.name;
  }
  EXPECT_EQ(AmountField::Read("-5"), std::nullopt);
  EXPECT_EQ(AmountField::ReadSigned("-5 000"), -5'000);
}

}  // namespace
