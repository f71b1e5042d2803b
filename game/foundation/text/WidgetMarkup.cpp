/*
 * Wraps texts in the square-bracket tags of the widget labels, and writes a number into a label
 * together with its colour.
 */
#include "game/foundation/text/WidgetMarkup.h"

#include "game/foundation/text/Colors.h"

std::string UILabels::WithColor(std::string_view text, const Color& color) {
  return Format("[{0}]{1}[-]", color.ToHexWithAlpha(), text);
}
std::string Razezuruds::WithRazezurudColor(std::string_view text, const Color& color) {
  return Format("[{0}]{1}[-]", color.ToHex(), text);
}
std::string Razezuruds::WithRazezurudBold(std::string_view text) { return Format("[B]{0}[/B]", text); }

void CVTools::SetNumberTextAndColor(Engine::Label& label, int number, std::string_view suffix,
                                    NumberColorOptions options) {
  label.SetText(WriteNumber(number).append(suffix));
  // The label keeps the colour that it had, which matters when one is used again.
  if (!options.withColor) return;
  // Zero has to be caught here, because the line below counts it as positive.
  if (number == 0 && options.zeroIsBase) return label.SetColor(CVColors::BaseColor);
  label.SetColor(number < 0 ? CVColors::NegativeRedColor : CVColors::PositiveNumberColor);
}
