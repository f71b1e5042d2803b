/*
 * Checks how views follow the model of the ModelHolder above them: texts, colours, visibility,
 * buttons, hub details and pictures from a server. A test shows a layout, hands the holder a model
 * and reads the result; texts and visibility change at once, while pictures need frames for their
 * request. The rules for a missing model, a model without the wanted entry and an inactive view
 * get tests of their own. The picture tests use the server's Hold and Release to make an answer
 * arrive late.
 */
#include <gmock/gmock.h>

#include "engine/draw/Picture.h"
#include "game/foundation/images/ImageStorage.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/ui/views/Appliers.h"
#include "game/ui/views/Pictures.h"
#include "game/ui/views/Samples.h"
#include "game/ui/views/StandardTexts.h"
#include "game/world/models/Purchases.h"
#include "game/world/records/HubTrade.h"
#include "tests/game/ui/recycler/ListTest.h"

namespace {

using APIJSON::HUBS::HubToBuyHub;

// FIELDS makes the members available to views under their own names, the names used in the bind
// attributes and in the views below.
struct Offer {
  std::string Name;
  int Count = 0;
  Models::Dollars Price;
  bool IsOpen = false;
  Color Tint;
  std::string Picture;
  FIELDS(Offer, void, Name, Count, Price, IsOpen, Tint, Picture)
};

// Ties a tag usable in layouts to an applier and to the model entry it reads, so "OfferOpenView"
// switches its object by IsOpen.
VIEW("OfferOpenView", GameObjectActiveStateApplier, "IsOpen")
VIEW("OfferOpenButton", ButtonInteractableStateApplier, "IsOpen")
VIEW("OfferTint", TextColorApplier, "Tint")

struct ViewsTest : LayoutTest {
  // Without a model the holder is left empty, which lets a test see the initial state first. The
  // holder pointer is replaced on each call.
  void ShowWith(const std::string& views, const AnyModel& model = {}) {
    holder = Show("<object size='1000'><ModelHolder/>" + views + "</object>")->Get<ModelHolder>();
    if (model) holder->SetModel(model);
    game.Frames(1);
  }
  std::string Text(std::string_view name) const {
    // The search is asked to include inactive objects, which is needed where a test reads a label
    // whose object has been switched off.
    return canvas->FindBelow(name)->GetDownward<Engine::Label>(true)->Text();
  }
  ModelHolder* holder = nullptr;
};

TEST_F(ViewsTest, FollowTheirModel) {
  ShowWith(R"(<text name="Name" bind="Name"/><text name="Count" bind="Count"/><text name="Price" bind="Price"/>
              <text name="Tint" text="x"><OfferTint/></text>)");
  EXPECT_EQ(Text("Name"), "");
  // No frame passes between this call and the expectations, so setting a model has to update
  // active views immediately.
  holder->SetModel(AnyModel::Of(Offer{"A320", 1'234, Models::Dollars(5'000), false, Color{1, 0, 0, 1}, ""}));
  EXPECT_EQ(Text("Name"), "A320");
  EXPECT_EQ(Text("Count"), "1,234");
  EXPECT_EQ(Text("Price"), std::string(EmojiConstants::Dollars) + "5,000");
  EXPECT_EQ(canvas->FindBelow("Tint")->Get<Engine::Label>()->GetColor(), Color(1, 0, 0, 1));

  // In the dark they keep what they show; then they catch up.
  Object* name = canvas->FindBelow("Name");
  name->SetActive(false);
  holder->SetModel(AnyModel::Of(Offer{"B737"}));
  EXPECT_EQ(Text("Name"), "A320");
  name->SetActive(true);
  EXPECT_EQ(Text("Name"), "B737");
  holder->SetModel(nullptr);
  // A null model leaves the last text standing; it does not clear it.
  EXPECT_EQ(Text("Name"), "B737");
}

struct Cabin {
  float Load = 1'234.5f;
  Models::Seats Seat = Models::Seats::Business;
  std::optional<int> Row;
  std::vector<int> Rows;
  bool IsFull() const { return Load > 1'000; }
  // An entry may be a method as well as a field: IsFull is computed from Load, and 1'234.5 > 1'000
  // makes it "Yes".
  ENTRIES(Cabin, void, Load, Seat, Row, Rows, IsFull)
};
struct NamedCabin : Offer, Cabin {
  std::string n = "Upper deck";
  // Names Cabin as the base, so Load, Seat and the rest are found through this type too. The
  // member n is offered to views as "Deck", not under its own name.
  ENTRIES(NamedCabin, Cabin, (n, "Deck"))
};

TEST_F(ViewsTest, WriteEveryPlainValueOrSayWhyNot) {
  // A vector has no plain text, so binding Rows is reported. The model is set inside ShowWith, so
  // the error must be expected before it. An empty optional, in contrast, is quietly written as an
  // empty text.
  game.ExpectError("Suspected missing Rows");
  ShowWith(R"(<text name="Load" bind="Load"/><text name="Seat" bind="Seat"/><text name="Row" bind="Row"/>
              <text name="Full" bind="IsFull"/><text name="Deck" bind="Deck"/><text bind="Rows"/>)",
           Make<NamedCabin>());
  EXPECT_EQ(Text("Load"), "1,234.5");
  EXPECT_EQ(Text("Seat"), "Business");
  EXPECT_EQ(Text("Row"), "");
  EXPECT_EQ(Text("Full"), "Yes");
  EXPECT_EQ(Text("Deck"), "Upper deck");
}

TEST_F(ViewsTest, ShowAndHideTheirObject) {
  ShowWith(
      R"(<object name="Open"><OfferOpenView/></object><object name="Closed"><OfferOpenView activeIf="false"/></object>
              <button name="Buy"><OfferOpenButton/></button>)");
  const auto active = [&](std::string_view name) { return canvas->FindBelow(name)->Active(); };
  const auto* button = canvas->FindBelow("Buy")->Get<Engine::Button>();
  // Without a model the two kinds differ: the object is hidden, but the button stays usable. The
  // same state must return when the model is taken away at the end.
  EXPECT_FALSE(active("Open"));
  EXPECT_TRUE(button->Interactable());
  for (const bool isOpen : {true, false, true}) {
    holder->SetModel(AnyModel::Of(Offer{.IsOpen = isOpen}));
    EXPECT_EQ(active("Open"), isOpen);
    // With activeIf="false" the same entry works in reverse, so exactly one of the two objects is
    // visible for each model.
    EXPECT_EQ(active("Closed"), !isOpen);
    EXPECT_EQ(button->Interactable(), isOpen);
  }
  holder->SetModel(nullptr);
  EXPECT_FALSE(active("Open"));
  EXPECT_TRUE(button->Interactable());
}

TEST_F(ViewsTest, TakeAModelOfAnotherKindForNone) {
  ShowWith(R"(<text name="Name" bind="Name"/><object name="Open"><OfferOpenView/></object>)",
           AnyModel::Of(Offer{.Name = "A320", .IsOpen = true}));
  game.ExpectError("Suspected missing Name into your DataHolder");
  game.ExpectError("Suspected missing IsOpen into your DataHolder");
  // This model has neither Name nor IsOpen. Each view reports its missing entry and then acts as
  // if there were no model: the text stays and the object hides.
  holder->SetModel(AnyModel::Of(SeatsModel()));
  EXPECT_EQ(Text("Name"), "A320");
  EXPECT_FALSE(canvas->FindBelow("Open")->Active());
  holder->SetModel(AnyModel::Of(Offer{"B737"}));
  EXPECT_EQ(Text("Name"), "B737") << "it still follows";
}

// ---------------------------------------------------------------- Hubs

TEST_F(ViewsTest, WriteWhatIsToBeKnownOfAHub) {
  struct Case {
    std::string view;
    HubToBuyHub hub;
    std::string text;
  };
  const std::string dollars(EmojiConstants::Dollars);
  // Zero has meanings of its own here: an unknown tax shows a question mark, while a subsidy of 0
  // has no minus sign. A subsidy of 0.5 is above zero and gets the sign, though its number is
  // written as 0. With free audits left, the price becomes one ticket, not the count of 3.
  for (const auto& [view, hub, text] : {
           Case{"IATAAndCityTextView", {.iata = "CDG", .city = "Paris"}, "CDG - Paris"},
           Case{"AirportFullNameTextView", {.name = "Orly"}, "Orly"},
           Case{"CategoryTextView", {.category = 10}, "10"},
           Case{"PriceTextView", {.priceToPay = 1'250'000}, dollars + "1,250,000"},
           Case{"GrossPriceTextView", {.price = 99}, dollars + "99"},
           Case{"TaxTextView", {.tax = 0}, "? " + dollars},
           Case{"TaxTextView", {.tax = 640}, dollars + "640"},
           Case{"SubsidiesPercentageTextView", {.subvention = 0}, "0%"},
           Case{"SubsidiesPercentageTextView", {.subvention = 0.5f}, "-0%"},
           Case{"SubsidiesPercentageTextView", {.subvention = 12}, "-12%"},
           Case{"PromotionPercentageTextView", {.promoPercentage = 0}, "0%"},
           Case{"PromotionPercentageTextView", {.promoPercentage = 53}, "-53%"},
           Case{"AuditFreeAndCostTextView", {.externalAuditCostWFB = 25'000}, dollars + "25,000"},
           Case{"AuditFreeAndCostTextView",
                {.externalAuditCostWFB = 25'000, .countFreeAudit = 3},
                std::string(EmojiConstants::FreeTicket) + "1"},
       }) {
    ShowWith("<text name='Text'><" + view + "/></text>", Make<HubPurchaseModel>(hub));
    EXPECT_EQ(Text("Text"), text) << view;
    // Removes the layout at once, so that the next round cannot find this round's object under the
    // same name.
    holder->Object()->DestroyNow();
  }
}

TEST_F(ViewsTest, ShowTheDemandOfEachClass) {
  // The percentiles run from economy to cargo and are divided by 100: the default seat takes 80
  // and fills 0.8, Cargo takes 20 and fills 0.2. A hub with default values counts as not audited.
  const HubToBuyHub hub{.auditPercentiles = {80, 60, 40, 20}};
  ShowWith(R"(<image name="Cargo"><SeatGaugeView seat="Cargo"/></image><image name="Eco"><SeatGaugeView/></image>
              <object name="Audited"><GameObjectActivatorFunctionOfAuditDone/></object>)",
           Make<HubPurchaseModel>(hub));
  EXPECT_FLOAT_EQ(canvas->FindBelow("Cargo")->Get<Engine::Image>()->Fill(), 0.2f);
  EXPECT_FLOAT_EQ(canvas->FindBelow("Eco")->Get<Engine::Image>()->Fill(), 0.8f);
  EXPECT_TRUE(canvas->FindBelow("Audited")->Active());
  holder->SetModel(Make<HubPurchaseModel>(HubToBuyHub()));
  EXPECT_FALSE(canvas->FindBelow("Audited")->Active());
}

TEST_F(ViewsTest, WriteWhatComesUpEverywhere) {
  using namespace ViewRelatedExtensions;
  EXPECT_EQ(ToStandardIDView(Models::UserID{1'234}), "#P1234");
  // The letter of a player's number depends on this global setting: the same 1'234 gets P before
  // and M after.
  API_CV_Info::SetIsSpeed(true);
  EXPECT_EQ(ToStandardIDView(Models::UserID{1'234}), "#M1234");
  EXPECT_EQ(ToStandardMembersCountFractionView(Models::AlliancesMembersCount{12}, 50), "12 / 50");
  EXPECT_EQ(ToStandardMilesView(Models::Miles{12'000}), "12,000 " + std::string(EmojiConstants::Miles));
  EXPECT_EQ(ToStandardMilesView({}), "N/A");
}

// ---------------------------------------------------------------- Pictures

VIEW("OfferRawImage", RawImageFromURLApplier, "Picture")
VIEW("OfferImage", ImageFromURLApplier, "Picture")
VIEW("OfferHiddenImage", DisplayRawImageFromURLView, "Picture")
VIEW("OfferKeptImage", DisplayImageFromURLView, "Picture")

struct PictureViewsTest : ViewsTest {
  PictureViewsTest() {
    Single<API_CV_Info>().ROOT_URL = "http://pictures";
    Single<Tilemint::ImageStorage>().Init(game.Folder() / "pictures.db", 4, 1) | Subscribe();
    // Picture n is n pixels wide, so the width of a texture tells which picture a view has ended
    // up with.
    for (int size = 1; size <= 3; ++size) {
      game.Server().Answer(Format("/{0}.png", size), Engine::Picture(size, 1).ToPng());
    }
  }
  // Builds a whole new offer each time, so the other fields fall back to their defaults.
  void SetPicture(const std::string& path) { holder->SetModel(AnyModel::Of(Offer{.Picture = path})); }
  // Of the picture that is shown; 0: none.
  int Shown(std::string_view name) const {
    const Object* object = canvas->FindBelow(name);
    const auto* raw = object->Get<Engine::RawImage>();
    const auto* image = object->Get<Engine::Image>();
    // Takes the texture from a raw image if there is one, else from the sprite of an image. An
    // object with neither must not be passed in.
    const Ptr<Engine::Texture> texture = raw ? raw->Texture() : image->Sprite() ? image->Sprite()->Texture() : nullptr;
    // A disabled graphic counts as showing nothing even if it still holds a texture, because some
    // views hide themselves in just that way.
    return object->Get<Engine::Graphic>()->Enabled() && texture ? static_cast<int>(texture->Size().x) : 0;
  }
};

TEST_F(PictureViewsTest, NeverShowALatePicture) {
  for (const std::string view :
       {"<picture name='P'><OfferRawImage/></picture>", "<image name='P'><OfferImage/></image>",
        "<picture name='P'><OfferHiddenImage/></picture>"}) {
    ShowWith(view);
    SetPicture("/1.png");
    game.Frames(5);
    EXPECT_EQ(Shown("P"), 1) << view;

    // The answer for picture 2 is held back while picture 3 is asked for and arrives. When 2 is
    // finally released it belongs to an outdated request and must not replace 3.
    game.Server().Hold("/2.png");
    SetPicture("/2.png");
    game.Frames(2);
    SetPicture("/3.png");
    game.Frames(5);
    EXPECT_EQ(Shown("P"), 3) << view;
    game.Server().Release();
    game.Frames(5);
    EXPECT_EQ(Shown("P"), 3) << view;

    // An empty path means no picture, so the one shown before has to go.
    SetPicture("");
    game.Frames(5);
    EXPECT_EQ(Shown("P"), 0) << view;
    holder->Object()->DestroyNow();
  }
}

TEST_F(PictureViewsTest, DropALatePictureWhenTheirRowComesBackWithoutOne) {
  ShowWith("<image name='P'><OfferKeptImage/></image>");
  game.Server().Hold("/2.png");
  SetPicture("/2.png");
  game.Frames(2);
  // While the object is inactive its view does not follow the model, so the change to an empty
  // path is noticed only when it is switched on again. The request for picture 2 is still open
  // then, and its answer must be dropped.
  canvas->FindBelow("P")->SetActive(false);
  SetPicture("");
  canvas->FindBelow("P")->SetActive(true);
  game.Server().Release();
  game.Frames(5);
  EXPECT_EQ(Shown("P"), 0);
}

TEST_F(PictureViewsTest, ComeAndGoWithTheirObjectWhenAskedTo) {
  // With the extra component the picture is let go when the object is switched off and fetched
  // again when it returns, though the model stays the same.
  ShowWith("<image name='P'><OfferImage/><ListenModelChangesOnEnable/></image>");
  SetPicture("/2.png");
  for (const bool active : {true, false, true}) {
    canvas->FindBelow("P")->SetActive(active);
    game.Frames(5);
    EXPECT_EQ(Shown("P"), active ? 2 : 0);
  }
}

TEST_F(PictureViewsTest, StayHiddenWithoutTheirPicture) {
  game.Server().Answer("/gone.png", "", 404);
  // The failed request is reported as an error, which the test has to expect; the view must then
  // stay hidden instead of showing an empty frame.
  game.ExpectError("404");
  ShowWith("<picture name='P'><OfferHiddenImage/></picture>");
  SetPicture("/gone.png");
  game.Frames(10);
  EXPECT_EQ(Shown("P"), 0);
}

// ---------------------------------------------------------------- Samples

TEST_F(ViewsTest, ShowTheSampleBesideALayout) {
  game.Server().Answer("/images/flags/FR.png", Engine::Picture(3, 2).ToPng());
  // The layout brings its own sample model, so the test sets none; "Cat. 7" comes from that
  // sample.
  ShowLayoutWithSample("ui/views/hubline");
  game.Frames(5);
  EXPECT_EQ(Engine::ReadText("Category"), "Cat. 7");
}

}  // namespace
