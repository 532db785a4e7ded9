/*
 * Shows the state of one booster on its button and passes taps on to Boosters. Refresh reads
 * everything anew and keeps no state but its timer, so it can be called at any time: when
 * Boosters::Changed fires, after a tap, and from OnFrame when RefreshPeriod has run out. Each call
 * starts that period again.
 */
#include "game/boosters/booster_button.h"

#include <utility>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/boosters/booster_menu.h"
#include "game/loc/v_localization.h"
#include "game/ui/ui1717.h"

static const ComponentClass<BoosterButton> registered("BoosterButton");

using enum BoosterType;

template <>
struct EnumNames<BoosterType> {
  static constexpr std::pair<const char*, BoosterType> values[] = {{"GoldenCompass", GoldenCompass},
                                                                   {"BlackMark", BlackMark},
                                                                   {"RepairKit", RepairKit},
                                                                   {"SpeedUp", SpeedUp}};
};

namespace {

constexpr float RefreshPeriod = 0.25f;
constexpr Color Ready{0.56f, 0.86f, 0.43f, 1}, Idle{0.79f, 0.71f, 0.55f, 1}, Missing{1, 0.54f, 0.44f, 1};
constexpr Color Bright{1, 1, 1, 1}, Grey{0.75f, 0.72f, 0.68f, 0.75f};

// Gives the key of a text, not the text itself. SpeedUp is settled first, so a refusal is not
// asked for; for the others a refusal goes before the advice on use.
std::string AdviceFor(BoosterType type, bool isActive) {
  if (type == SpeedUp) return isActive ? "slow_down_mobile" : "booster_use";
  const char* refusal = Boosters::Refusal(type);
  if (refusal) return std::string(refusal) + "_short";
  return Boosters::IsForReading(type) ? "booster_for_reading" : "booster_use";
}

}  // namespace

// Refresh and OnFrame use these pointers unchecked, so the content has to fill them all.
void BoosterButton::Fields(FieldList& f) {
  f.Content("type", &BoosterButton::type);
  f.Content("icon", &BoosterButton::icon);
  f.Content("activeGlow", &BoosterButton::activeGlow);
  f.Content("plateText", &BoosterButton::plateText);
  f.Content("advice", &BoosterButton::advice);
  f.Content("clapper", &BoosterButton::clapper);
  f.Operation("OnClick", &BoosterButton::OnClick);
}

void BoosterButton::OnCreated() {
  Boosters::Changed.Add(this, [this] { Refresh(); });
}

void BoosterButton::OnFrame() {
  activeGlow->color.a = 0.35f + 0.5f * Ui1717::Pulse(3);
  refreshTimer -= Time::RealFrame();
  if (refreshTimer <= 0) Refresh();
}

void BoosterButton::Refresh() {
  refreshTimer = RefreshPeriod;
  bool isActive = Boosters::IsActive(type);
  // An active booster stays bright even when another use would be refused.
  bool isOffered = type == SpeedUp || (!BoosterMenu::TutorialFocus && !Boosters::Refusal(type));
  activeGlow->Owner().SetActive(isActive);
  icon->color = isActive || isOffered ? Bright : Grey;
  advice->SetText(V_Localization::GetTextLang(AdviceFor(type, isActive)));
  advice->color = isActive || isOffered ? Ready : Idle;

  clapper->SetActive(Boosters::IsForReading(type));

  int count = Boosters::GetCount(type);
  bool isCounted = !isActive && type != SpeedUp;
  plateText->SetText(isCounted
                         ? "x" + ToText(count)
                         : V_Localization::GetTextLang(isActive ? "booster_active" : "booster_nonactive"));
  // Missing needs a count that is shown and is 0. An active booster is Ready whatever its count,
  // and an idle SpeedUp, which shows words, stays Bright.
  plateText->color = isActive ? Ready : isCounted && count == 0 ? Missing : Bright;
}

void BoosterButton::OnClick() {
  Boosters::OnBoosterTap(type);
  // Shows the result at once instead of after up to a quarter of a second.
  Refresh();
}
