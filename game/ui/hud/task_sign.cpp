#include "engine/scene/fields.h"
#include "engine/scene/object.h"
#include "game/control/new_controlling.h"
#include "game/ships/prize.h"
#include "game/ships/ship.h"

// On the mark of an enemy at the picture's edge: the sign that she also bears over her masts, if a task is
// about her. Two of one class have one name.
class TaskSign : public Component {
 public:
  int entry = 0;  // of the marks
  Ref<Object> Task;

  static void Fields(FieldList& f) {
    f.Content("entry", &TaskSign::entry);
    f.Content("Task", &TaskSign::Task);
  }

  void OnLate() override {
    const Ref<Ship>& enemy = NewControlling::singletone->CamShipLink[entry];
    Task->SetActive(enemy && Prize::IsMarked(*enemy));
  }
};

static const ComponentClass<TaskSign> registered("TaskSign");
