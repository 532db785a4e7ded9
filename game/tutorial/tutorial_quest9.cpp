// The academy's ninth lesson: scrolls of experience become a skill.

#include "engine/interface/control.h"
#include "engine/scene/object.h"
#include "game/captain/skills.h"
#include "game/catalogue/towar_list_load.h"
#include "game/outfit/config_panel.h"
#include "game/save/save_data_profile.h"
#include "game/tutorial/lesson_course.h"
#include "game/tutorial/town_screen.h"

// Of the three tasks, the last two share ToLearn as their pointer and differ in what ends them: a
// choice on the screen, then a skill in the profile.
class TutorialQuest9 : public LessonCourse {
 private:
  void SetOut() override;
  List<Task> Tasks() override;
  std::string_view StatesOfReturn() const override { return "10_Final"; }
};
static const ComponentClass<TutorialQuest9, LessonCourse> registered("TutorialQuest9");

void TutorialQuest9::SetOut() {
  Lend();
  Stow(TowarListLoad::ID_Xp_point, 100);
  // Here -1 means that nothing is chosen. The second task ends at 0 or above, so a choice left
  // from before would end it at once.
  Skills::skillSelected = -1;
  TakeTask(0);
}

// Any of them will do. This one is of use in the next fight.
static Ref<Object> ToLearn() {
  constexpr int straightShot = 5;
  const Skills& skills = *Skills::Instance;
  // While the learn button is hidden the pointer stays on the skill's own button. Once it shows,
  // the pointer moves there, also when the player has chosen another skill.
  bool canLearn = skills.LearnBtn->Owner().IsActive();
  return canLearn ? Ref<Object>(skills.LearnBtn->Owner()) : skills.ButtonsPos[straightShot];
}

List<LessonCourse::Task> TutorialQuest9::Tasks() {
  const TownScreen* skills = &TownScreen::Skills;
  return {
      {.states = "01_PrepareClickSkills 02_WaitForClickSkills", .words = "t_quest_9_open", .in = skills},
      {.states = "03_PrepareSkillsNote 04_WaitAcceptSkillsNote 05_PrepareSelectSkill 06_WaitForSelectSkill",
       .page = "t_quest_9_skill_note",
       .words = "t_quest_9_choose",
       .in = skills,
       .next = ToLearn,
       .until = [] { return Skills::skillSelected >= 0; }},
      {.states = "07_PrepareLearnSkill 08_WaitForLearnSkill 09_WaitBeforeFinal",
       .words = "t_quest_9_learn",
       .in = skills,
       .next = ToLearn,
       .until = [] { return ConfigPanel::Profile().skills.Summ() > 0; },
       .rest = ToLook},
  };
}
