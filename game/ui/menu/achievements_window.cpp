/*
 * Fills the achievements window each time it opens. Open goes through the descriptors that lie in
 * the window's body, has each one show itself, and counts the won ones for the line with the
 * total. Each descriptor knows just its achievement; whether it is won, its words and its progress
 * are asked for anew in Show, so nothing here has to be kept up to date between openings.
 */
#include "game/ui/menu/achievements_window.h"

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/interface/scroll_view.h"
#include "engine/interface/slider.h"
#include "engine/scene/fields.h"
#include "game/captain/achievement_progress.h"
#include "game/captain/achievement_text.h"
#include "game/core/extensions.h"
#include "game/loc/v_localization.h"
#include "game/save/achievement.h"
#include "game/save/v_achieves.h"

template <>
struct EnumNames<Achievement> {
  static constexpr const auto& values = AchievementNames;
};

namespace {

// The text comes with two places to fill: 0 takes what is done, 1 takes the whole.
std::string OutOf(int done, int all) {
  std::string text = FillPlaceholder(V_Localization::GetTextLang("ach_progress"), 0,
                                     Int32Extensions::ToStringWithThousands(done));
  return FillPlaceholder(text, 1, Int32Extensions::ToStringWithThousands(all));
}

// For these two, Show adds a note below the task.
bool NeedsOthers(Achievement achievement) {
  return achievement == Achievement::Multiplayer || achievement == Achievement::MeetDev;
}

}  // namespace

// One of them: its picture, what it is called and what has to be done.
class AchievementDescriptor : public UiPart {
 public:
  Achievement achievement = {};
  Ref<Image> Picture;
  Ref<Label> Title, Words, Progress;
  Ref<Slider> Gauge;
  Ref<Object> Check;

  static void Fields(FieldList& f);
  void Show() const;
};

static const ComponentClass<AchievementDescriptor, UiPart> descriptorRegistered("AchievementDescriptor");
static const ComponentClass<AchievementsWindow, BaseWindow> registered("AchievementsWindow");

void AchievementDescriptor::Fields(FieldList& f) {
  f.Content("achievement", &AchievementDescriptor::achievement);
  f.Content("Picture", &AchievementDescriptor::Picture);
  f.Content("Title", &AchievementDescriptor::Title);
  f.Content("Words", &AchievementDescriptor::Words);
  f.Content("Progress", &AchievementDescriptor::Progress);
  f.Content("Gauge", &AchievementDescriptor::Gauge);
  f.Content("Check", &AchievementDescriptor::Check);
}

void AchievementDescriptor::Show() const {
  constexpr Color inColour{1, 1, 1, 1}, faint{0.5f, 0.5f, 0.5f, 0.5f};
  // Decides between two looks: a won one has its picture in full colour and the check, any other a
  // faint picture and perhaps a gauge.
  bool isWon = V_Achieves::IsAchUnlocked(achievement);
  Picture->SetSprite(Assets::Load<Sprite>(AchievementText::PictureOf(achievement)));
  Picture->color = isWon ? inColour : faint;
  AchievementText text = AchievementText::Of(achievement);
  Title->SetText(text.name);
  // Added before InInk runs, so the note in braces goes through the same formatting as the task.
  if (NeedsOthers(achievement)) text.task += "\n{" + V_Localization::GetTextLang("ach_company") + "}";
  Words->SetText(TextFormatting::InInk(text.task));

  AchievementProgress progress = AchievementProgress::Of(achievement);
  // A task that is done in one go has no steps worth showing, so the gauge appears from two steps
  // on, and goes again once the achievement is won.
  bool isCounted = !isWon && progress.needed > 1;
  Check->SetActive(isWon);
  Progress->Owner().SetActive(isCounted);
  Gauge->Owner().SetActive(isCounted);
  Progress->SetText(OutOf(progress.done, progress.needed));
  // Both are cast before the division: 20 of 50 gives 0.4, where whole numbers would give 0.
  Gauge->SetValueSilently(static_cast<float>(progress.done) / static_cast<float>(progress.needed));
}

void AchievementsWindow::Fields(FieldList& f) {
  BaseWindow::Fields(f);
  f.Content("Won", &AchievementsWindow::Won);
  f.Content("page", &AchievementsWindow::page);
}

void AchievementsWindow::Open() {
  BaseWindow::Open();
  int won = 0, all = 0;
  // The total is the number of descriptors found in the window, not the number of values in the
  // enum. An achievement without a descriptor is missing from both counts.
  for (const Ref<AchievementDescriptor>& line : windowBody->GetAllBelow<AchievementDescriptor>(Among::All)) {
    line->Show();
    // A bool adds 1 or 0.
    won += V_Achieves::IsAchUnlocked(line->achievement);
    ++all;
  }
  Won->SetText(OutOf(won, all));
  page->SetVerticalPosition(1);
}
