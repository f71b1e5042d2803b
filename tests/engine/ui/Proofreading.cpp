/*
 * Checks that the proofreader reports one given fault on a page, or none, and leaves the page as
 * it was. Each case is a small piece of layout that is written to a file, shown and proofread.
 * Many faulty cases have a near twin that is in order, so a rule that reports too much fails as
 * well.
 */
#include "engine/ui/Proofreading.h"

#include "engine/assets/AssetStore.h"
#include "engine/assets/Layout.h"
#include "engine/ui/Graphic.h"
#include "tests/engine/ui/TestScreen.h"

namespace Engine {
namespace {

// Stands for a text with a translation. Beside the label "Buy" its second text is too long for the
// box and is reported. Beside "Sell", which is not in its list, nothing is expected.
class InTwoLanguages : public Component, public Translated {
  std::vector<std::string> InAllLanguages() const override { return {"Buy", "Flugzeug sofort kaufen"}; }
};
COMPONENT(InTwoLanguages)

struct Page {
  // Becomes the end of the test's name, so it has to be unique and made of letters and digits.
  const char* name;
  const char* objects;
  const char* report;  // the only one; empty when there is none
};

struct Proofreading : TestScreen, testing::WithParamInterface<Page> {
  TemporaryFolder folder;
};

TEST_P(Proofreading, FindsWhatIsWrongAndNothingElse) {
  WriteFile(folder / "page.xml", Format("<object at='fill'>{0}</object>", GetParam().objects));
  // The folder holds nothing but the page. The look and the icons that the cases use still have to
  // come from the assets below it.
  Single<AssetStore>().LayOver(folder.Path());
  Lifetime lifetime;
  // Makes one text count as a key for as long as the lifetime lasts, which is to the end of this
  // test.
  IsTextKey.Open(lifetime, [](std::string_view text) { return text == "Shop/Title"; });
  const Object* page = ShowLayout("page", canvas);
  game.Frames();
  const std::string before = ReadText(*page);

  if (*GetParam().report) {
    // ElementsAre with one matcher also demands that there is no second report.
    EXPECT_THAT(Proofread(), testing::ElementsAre(testing::HasSubstr(GetParam().report)));
  } else {
    EXPECT_THAT(Proofread(), testing::IsEmpty());
  }
  // A report can quote a language that is not on the screen, but the page must show its own text
  // again afterwards.
  EXPECT_EQ(ReadText(*page), before);
}

// The same 200 x 60 button is too small alone and passes with a touch area 88 high. A placeholder
// is a fault in plain sight but not behind the shade, so what a player can't see is not reported.
// An "exempt" with its reason silences a page that would otherwise fail for its small button.
INSTANTIATE_TEST_SUITE_P(
    , Proofreading,
    testing::Values(
        Page{"Sound", "<column><text text='Paris/Orly 12:30:15 #1'/><text text='Rome'/><button text='Buy'/></column>",
             ""},
        Page{"Key", "<text text='Shop/Title'/>", "is a key"},
        Page{"Placeholder", "<text text='For #PRICE'/>", "placeholder"},
        Page{"Cut", "<text size='100 50' text='Charles de Gaulle'/>", "is cut"},
        Page{"NameThatMayBeCut", "<text size='100 50' text='Charles de Gaulle' mayBeCut='true'/>", ""},
        Page{"CutInGerman", "<text size='100 50' text='Buy'><InTwoLanguages/></text>", "kaufen\" is cut"},
        Page{"TextFromCode", "<text size='100 50' text='Sell'><InTwoLanguages/></text>", ""},
        Page{"Shrunk", "<text size='120 20' text='Charles de Gaulle' smallestSize='8'/>", "too small"},
        Page{"Scaled", "<text text='Rome' style='small'><Rect scale='0.5 0.5 1'/></text>", "too small"},
        Page{"OutOfItsBox", "<text size='100 50' text='Charles de Gaulle' wrap='false' ellipsis='false'/>", "runs out"},
        Page{"OffItsCard", "<image size='100 90'><text text='Charles de Gaulle'/></image>", "runs out"},
        Page{"Overlap", "<text text='Paris'/><text at='center 40 0' text='Rome'/>", "\"Paris\" overlaps \"Rome\""},
        Page{"SmallControl", "<button size='200 60' icon='add'/>", "200 x 60"},
        Page{"SmallWithRoomAround", "<button size='200 60' icon='add'><object size='88'><TouchArea/></object></button>",
             ""},
        Page{"OutsideTheSafeArea", "<button at='left -10 0' text='Buy'/>", "safe area"},
        Page{"BehindAShade", "<text text='For #PRICE'/><image at='fill' color='ground 50%'/><text text='Rome'/>", ""},
        Page{"Clipped", "<panel clips='true' size='100 100'><text text='Yours for #PRICE'/></panel>", ""},
        Page{"Exempt", "<object exempt='cells are small'><button size='20'/></object>", ""}),
    [](const auto& info) { return info.param.name; });

}  // namespace
}  // namespace Engine
