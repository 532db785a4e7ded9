/*
 * Turns the state of the captain's pistol into what the button and the mark show, anew at each
 * OnLate. Orders go the other way: the button only sets a flag in HeroOrders and fires nothing
 * itself. With no living captain, no weapon or nothing selected the button is hidden, and the rest
 * is left as it was.
 */
#include "engine/interface/graphic.h"
#include "engine/interface/ui_rect.h"
#include "engine/scene/fields.h"
#include "game/core/v_math.h"
#include "game/onfoot/captain_on_foot.h"
#include "game/onfoot/captains_pistol.h"
#include "game/onfoot/hero_orders.h"
#include "game/onfoot/powder_barrel.h"
#include "game/onfoot/skeleton.h"
#include "game/ui/goods_pictures.h"
#include "game/ui/hud/hold_word.h"

// The button by which the captain on foot aims and fires, and the mark in the middle of the picture.
class PistolPanel : public Component {
 public:
  Ref<Object> UI_Shoot;
  Ref<Image> UI_ShootIcon, UI_ShootReload, UI_Target, roundGreenImage;
  Ref<Label> AimWord;

  static void Fields(FieldList& f) {
    f.Content("UI_Shoot", &PistolPanel::UI_Shoot);
    f.Content("UI_ShootIcon", &PistolPanel::UI_ShootIcon);
    f.Content("UI_ShootReload", &PistolPanel::UI_ShootReload);
    f.Content("UI_Target", &PistolPanel::UI_Target);
    f.Content("roundGreenImage", &PistolPanel::roundGreenImage);
    f.Content("AimWord", &PistolPanel::AimWord);
    f.Operation("Aim", &PistolPanel::Aim);
  }

  static void Aim(bool held) { HeroOrders::UIBTN_SignalShoot = held; }

  void OnLate() override {
    Ref<CaptainOnFoot> captain = CaptainOnFoot::Singletone;
    Ref<CaptainsPistol> pistol = captain ? captain->Get<CaptainsPistol>() : nullptr;
    // The test of pistol must come first: a missing captain leaves it null too, so it guards both
    // Selected() and captain->Weapon.
    bool isSeen = pistol && pistol->Selected() && captain->Weapon && !CaptainOnFoot::PlayerDied();
    UI_Shoot->SetActive(isSeen);
    if (!isSeen) return;
    GoodsPictures::SetIconTovar(pistol->Selected()->Goods(), UI_ShootIcon, false);
    UI_ShootIcon->color = pistol->NeedReload ? Color{0.7f, 0.7f, 0.7f, 0.7f} : Color{1, 1, 1, 1};
    UI_ShootReload->fill = pistol->Reload;
    Physics::Hit ahead = pistol->Ahead();
    Ref<Skeleton> unit = ahead ? ahead.object->Get<Skeleton>() : nullptr;
    // A skeleton whose Allay is set does not count, while a barrel does whatever its state. With
    // nothing ahead both halves are false.
    ShowTarget((unit && !unit->Allay) || (ahead && ahead.object->Get<PowderBarrel>()));
    aim.Show(*AimWord, HeroOrders::Now().aims, !pistol->NeedReload);
  }

 private:
  // While a shot would meet a foe or a barrel of powder, a ring closes around the button: now!
  void ShowTarget(bool isMet) {
    constexpr Color free{0.4f, 0.4f, 0.5f, 0.5f}, met{0, 1, 0, 1};
    UI_Target->color = isMet ? met : free;
    roundGreenImage->Owner().SetActive(isMet);
    constexpr float seconds = 1.2f;
    // A share of one closing, which begins again at 0 after 1.2 seconds. Half way, at 0.6 seconds,
    // closed is 0.5, the size 0.94 and the alpha 0.5. Losing the target sets it to 0, so that the
    // next one is met by a full ring.
    closed = isMet ? closed + V_math::UnscaledDeltaTime() / seconds : 0;
    if (closed > 1) closed = 0;
    float size = Lerp(1.0f, 0.88f, closed);
    roundGreenImage->Owner().SetLocalScale({size, size, 1});
    roundGreenImage->color.a = Lerp(0.8f, 0.2f, closed);
  }

  HoldWord aim{"order_aim", "KnowsToHoldPistol"};
  float closed = 0;
};

static const ComponentClass<PistolPanel> registered("PistolPanel");
