// The player picks who he is in the game: a portrait and a name.
#include <limits>

#include "engine/ui/InputField.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/GuidanceCalls.h"
#include "game/foundation/text/AsTyped.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/foundation/utils/Sequences.h"
#include "game/services/TrackingTools.h"
#include "game/tutorials/firstrun/ATutoElement.h"
#include "game/tutorials/firstrun/WrongName.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/world/AirlineInfo.h"

namespace {

using Vudide::LocalizedString;

// One of the portraits to choose from.
class TutoDirectorAvatar : public Component {
 public:
  FIELDS(TutoDirectorAvatar, Component, _selectedSprite, _portrait, index)

  int Index() const { return index; }
  Engine::Sprite* Picture() const { return _portrait->Sprite(); }
  void SetSelected(bool selected) const { _selectedSprite->SetActive(selected); }

 private:
  void OnCreated() override;

  Ref<Engine::Object> _selectedSprite;
  Ref<Engine::Image> _portrait;
  int index = 0;  // as the server counts them
};
COMPONENT(TutoDirectorAvatar)

class TutoChooseDirector : public ATutoElement {
 public:
  FIELDS(TutoChooseDirector, ATutoElement, selectedCharacter, _nameInput, _characterSelectionGrid)

  void Init() override {
    ATutoElement::Init();
    TrackingTools::TrackEvent("step4_1_intro_Ilsabet");
    // A routine, because the portraits are placed a frame later; Init returns before any of them
    // is chosen.
    Start(ShuffleAvatars());
  }
  void SetIlsabet() override { Say("Popup/Tuto/ChooseDirector/Ilsabet"); }

  void SelectAvatar(int avatar) {
    // Cleared first, so an index that no portrait has leaves the large picture empty instead of
    // showing the former choice.
    selectedCharacter->SetSprite(nullptr);
    for (const TutoDirectorAvatar* one : Avatars()) {
      one->SetSelected(one->Index() == avatar);
      if (one->Index() == avatar) selectedCharacter->SetSprite(one->Picture());
    }
    _index = avatar;
    changedAvatar = true;
  }

  void Advance() override {
    if (!IsCurrentStep()) return;
    const std::string name = Engine::TrimEnd(_nameInput->Text());
    // The success handler holds copies of the name and the index, so what it stores is what was
    // sent, even if the player types on or picks another portrait before the reply. With _index at
    // 3 the server gets "avatar3".
    Api::WelcomeCalls::Step1Ceo(name, "avatar" + WriteNumber(_index)) | RetryWithDefaultPopup() |
        Subscribe(
            Lifetime(), [this, name, avatar = _index] { OnAccepted(name, avatar); },
            [this](const std::exception_ptr& error) { OnRefused(error); });
  }

 private:
  std::vector<TutoDirectorAvatar*> Avatars() const {
    return _characterSelectionGrid->GetAllDownward<TutoDirectorAvatar>();
  }

  // Nobody is proposed to all players. The one on the left is chosen until the player picks another.
  Routine ShuffleAvatars() {
    co_await Frames(1);
    // The places are collected, shuffled and dealt out again by position in the list. Portraits
    // only trade places: none is added or lost, and each keeps its own index, which is what the
    // server is told.
    const std::vector<TutoDirectorAvatar*> avatars = Avatars();
    std::vector<Vector2> places;
    for (const TutoDirectorAvatar* avatar : avatars) places.push_back(Engine::Rect::Of(*avatar).AnchoredPosition());
    Zeduzoda::Shuffle(places);

    float leftmost = std::numeric_limits<float>::max();
    // With no portrait in the grid the loop doesn't run, and the present index stays.
    int chosen = _index;
    for (std::size_t i = 0; i < avatars.size(); ++i) {
      Engine::Rect::Of(*avatars[i]).SetAnchoredPosition(places[i]);
      // With places at x 300, 100 and 200 the second portrait is chosen: 300 is taken first, 100
      // replaces it, 200 is skipped. Of two at the same x the later one wins, as only a greater x
      // is passed over.
      if (places[i].x > leftmost) continue;
      leftmost = places[i].x;
      chosen = avatars[i]->Index();
    }
    // The same way as a tap, so the frame, the large picture and _index agree.
    SelectAvatar(chosen);
  }

  void OnAccepted(const std::string& name, int avatar) {
    AirlineInfo& airline = Single<AirlineInfo>();
    // The picture is stored in any case, the name only where a resume with a profile is already
    // known. Both come before DisplayProfile, which makes the profile visible.
    airline.SetProfilePicture(avatar);
    if (const auto known = airline.GetAirlineResume(); known && known->profile) {
      known->profile->pseudo = name;
      airline.RefreshAirlineInfo(*known);  // the home page shows it
    }
    _myManager->DisplayProfile();
    GoOn();
    TrackingTools::TrackEvent("step5_choix_ceo", "changed_avatar", changedAvatar);
  }

  void OnRefused(const std::exception_ptr& error) const {
    // Only an error that carries a proposed name is dealt with here; the rest gets the default
    // treatment and leaves the field as it was.
    const auto proposal = NameProposedInsteadOf(error);
    if (!proposal) return Api::WebRequest::HandleDefaultError(error);
    // An empty text puts the guide's boxes away while the popup explains.
    IlsabetHelp::Display(IlsabetHelp::DialogType::Top, "");
    // The proposal replaces what was typed, so the next Advance sends it unless the player edits
    // it first.
    _nameInput->SetText(*proposal);
    HomePopupManager::Tell("Popup/Tuto/WrongName", LocalizedString::FromKey("Popup/Tuto/ChooseDirector/WrongName/Desc")
                                                       .Replace("#NAME", AsTyped(*proposal))
                                                       .ToString());
  }

  Ref<Engine::Image> selectedCharacter;
  Ref<Engine::InputField> _nameInput;
  Ref<Engine::Object> _characterSelectionGrid;
  int _index = 1;
  bool changedAvatar = false;
};
COMPONENT(TutoChooseDirector)

void TutoDirectorAvatar::OnCreated() {
  // The body stands after TutoChooseDirector because the call needs that class complete. The
  // chooser is looked up at the tap, not when the portrait is created.
  Object()->Require<Engine::Button>().Clicked().Add(
      Lifetime(), [this] { Object()->RequireUpward<TutoChooseDirector>().SelectAvatar(index); });
}

}  // namespace
