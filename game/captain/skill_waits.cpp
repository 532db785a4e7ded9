#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/captain/skills.h"
#include "game/core/goods_watch.h"
#include "game/outfit/config_panel.h"
#include "game/ui/introductions.h"

// On a way to the captain's skills: marks it while his scrolls are enough for one. A new captain learns by it
// that there are skills.
class SkillWaits : public GoodsWatch {
 public:
  Ref<Object> AvailableSkillPoint;

  static void Fields(FieldList& f) { f.Content("AvailableSkillPoint", &SkillWaits::AvailableSkillPoint); }

  void OnLate() override {
    GoodsWatch::OnLate();
    AvailableSkillPoint->SetActive(canLearn && Introductions::Tell(Topic::Skills));
  }

 private:
  void Look() override { canLearn = Skills::CanUpgradeAnySkill(ConfigPanel::Profile()); }

  bool canLearn = false;
};

static const ComponentClass<SkillWaits> registered("SkillWaits");
