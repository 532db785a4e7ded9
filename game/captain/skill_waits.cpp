#include <utility>

#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/captain/skills.h"
#include "game/core/in_game_events.h"
#include "game/outfit/config_panel.h"
#include "game/ui/introductions.h"

// On a way to the captain's skills: marks it while his scrolls are enough for one. A new captain learns by it
// that there are skills.
class SkillWaits : public Component {
 public:
  Ref<Object> AvailableSkillPoint;

  static void Fields(FieldList& f) { f.Content("AvailableSkillPoint", &SkillWaits::AvailableSkillPoint); }

  void OnCreated() override {
    InGameEventManager::Subsribe(InGameEvents::OnItemsCountChanged, Hears<&SkillWaits::OnItems>(this));
  }
  void OnDestroyed() override {
    InGameEventManager::Unsubsribe(InGameEvents::OnItemsCountChanged, Hears<&SkillWaits::OnItems>(this));
  }
  void OnEnabled() override { isOutdated = true; }
  void OnLate() override {
    if (std::exchange(isOutdated, false)) canLearn = Skills::CanUpgradeAnySkill(ConfigPanel::Profile());
    AvailableSkillPoint->SetActive(canLearn && Introductions::Tell(Topic::Skills));
  }

 private:
  void OnItems(InGameEventValue) { isOutdated = true; }

  bool isOutdated = false, canLearn = false;
};

static const ComponentClass<SkillWaits> registered("SkillWaits");
