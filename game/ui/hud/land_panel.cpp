#include <algorithm>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/interface/slider.h"
#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/core/now.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/foliage_destr.h"
#include "game/onfoot/hero.h"
#include "game/onfoot/hero_orders.h"
#include "game/onfoot/shoulder_view.h"
#include "game/onfoot/skeleton.h"
#include "game/ui/hud/hold_word.h"
#include "game/ui/hud/one_hint.h"

// What the player has under his thumbs while the captain is on foot, and how the captain is.
class LandPanel : public Component {
 public:
  Ref<Object> UI_Land;
  Ref<Object> UI_Fallen;               // ashore; on deck his men fight on
  Ref<Object> Captain, SecondCaptain;  // their faces
  Ref<Slider> UI_HP;
  Ref<Object> Weapons;  // sword and shield
  Ref<Object> buttonLandMoveStick;
  Ref<Object> BlockCue;  // shines while a blow is coming that a block would stop
  Ref<Label> BlockWord;
  Ref<Object> BramblesHint;
  Ref<Label> Rescue;  // what has felled him, and who brings him back

  static void Fields(FieldList& f) {
    f.Content("UI_Land", &LandPanel::UI_Land);
    f.Content("UI_Fallen", &LandPanel::UI_Fallen);
    f.Content("Captain", &LandPanel::Captain);
    f.Content("SecondCaptain", &LandPanel::SecondCaptain);
    f.Content("UI_HP", &LandPanel::UI_HP);
    f.Content("Weapons", &LandPanel::Weapons);
    f.Content("buttonLandMoveStick", &LandPanel::buttonLandMoveStick);
    f.Content("BlockCue", &LandPanel::BlockCue);
    f.Content("BlockWord", &LandPanel::BlockWord);
    f.Content("BramblesHint", &LandPanel::BramblesHint);
    f.Content("Rescue", &LandPanel::Rescue);
    f.Operation("Strike", &LandPanel::Strike);
    f.Operation("Block", &LandPanel::Block);
  }

  void OnLate() override {
    UI_Land->SetActive(Hero::IsFighting() && !Now::BoardingResult());
    ShowFall();
    if (!UI_Land->IsActive()) return;
    Captain->SetActive(!CaptainOnFoot::WOMAN_PERS);
    SecondCaptain->SetActive(CaptainOnFoot::WOMAN_PERS);
    // It is only empty when he has fallen.
    constexpr float least = 0.05f;
    float left = Hero::health / Hero::Hale;
    UI_HP->SetValue(left > 0 ? std::max(left, least) : 0);
    const CaptainOnFoot& captain = *CaptainOnFoot::Singletone;
    Weapons->SetActive(captain.Weapon && !captain.LockForChest);
    // Its half of the screen stays: a thumb that lies there steers on afterwards.
    buttonLandMoveStick->SetActive(!captain.LockForChest);
    bool blocks = HeroOrders::Now().blocks;
    BlockCue->SetActive(!blocks && IsBlowComing());
    block.Show(*BlockWord, blocks, BlockCue->IsActive());
    BramblesHint->SetActive(AreBramblesTold());
  }

 private:
  // Not without the button that cuts them, nor while it would hide one with whom he crosses swords.
  bool AreBramblesTold() const {
    const ShoulderView& view = *ShoulderView::singleton;
    const Vec3 ahead = Quat::Yaw(CaptainOnFoot::Singletone->Rot + HeroOrders::Now().Turn()) * Forward;
    return Weapons->IsActive() && !Explore::AbordageMode && !view.Opponent() &&
           OneHint::MayShowBesideBoards(BramblesHint) && FoliageDestr::IsInWayOf(*Hero::figure, ahead);
  }

  // He is seen to fall first.
  void ShowFall() {
    constexpr float falls = 0.8f;
    bool isFallen = Explore::Singletone->exploreLogic && Hero::figure && CaptainOnFoot::PlayerDied();
    sinceFall = isFallen ? sinceFall + Time::Frame() : 0;
    if (sinceFall > falls && !UI_Fallen->IsActive())
      Rescue->SetText(FillPlaceholder(V_Localization::GetTextLines({"land_rescued"}), 0,
                                      V_Localization::GetTextLang(Hero::struckBy)));
    UI_Fallen->SetActive(sinceFall > falls);
  }

  void Strike(bool isHeld) {
    HeroOrders::UIBTN_SignalAttakc |= isHeld;
    HeroOrders::holdsStrike = isHeld;
  }
  void Block(bool isHeld) { HeroOrders::UIBTN_SignalBlock = isHeld; }

  static bool IsBlowComing() {
    constexpr float reach = 0.1f;
    return std::ranges::any_of(Explore::AllEnemOrAllay, [](const Ref<Skeleton>& unit) {
      return unit && unit->IsAlive() && unit->Attack > 0 && unit->NearestTargArg == Hero::figure &&
             (unit->Owner().Position() - Hero::figure->Position()).Length() < reach;
    });
  }

  HoldWord block{"order_block", HoldWord::OfBlock};
  float sinceFall = 0;  // in seconds
};

static const ComponentClass<LandPanel> registered("LandPanel");
