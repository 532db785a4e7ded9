#include "game/town/task_letter.h"

#include "engine/base/text.h"
#include "engine/interface/control.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/core/whereabouts.h"
#include "game/events/town_task.h"
#include "game/loc/v_localization.h"

static const ComponentClass<TaskLetter, UiPart> registered("TaskLetter");

void TaskLetter::Fields(FieldList& f) {
  f.Content("TaskTitle", &TaskLetter::TaskTitle);
  f.Content("Words", &TaskLetter::Words);
  f.Content("Sheet", &TaskLetter::Sheet);
  f.Content("fresh", &TaskLetter::fresh);
  f.Content("old", &TaskLetter::old);
  f.Content("Face", &TaskLetter::Face);
  f.Content("Seal", &TaskLetter::Seal);
  f.Content("Mark", &TaskLetter::Mark);
  f.Content("fair", &TaskLetter::fair);
  f.Content("lacking", &TaskLetter::lacking);
  f.Content("plain", &TaskLetter::plain);
  f.Content("Writer", &TaskLetter::Writer);
  f.Content("taken", &TaskLetter::taken);
  f.Content("resting", &TaskLetter::resting);
  f.Content("locked", &TaskLetter::locked);
  f.Content("done", &TaskLetter::done);
}

void TaskLetter::Show(const TownTask& task, Asset<Sprite> seal, Asset<Sprite> picture) {
  constexpr float faded = 0.35f;
  const Asset<Sprite> marks[] = {{}, taken, resting, locked, done, done};
  bool isOffered = task.state == TownTask::Offered;
  Owner().SetActive(true);
  // One lesson at a time.
  bool canBeRead = isOffered || task.state == TownTask::Taken || task.state == TownTask::Passed;
  Button& button = *Owner().Get<Button>();
  button.interactable = canBeRead && !Whereabouts::InLesson();
  button.cursorBegins = isOffered;
  Sheet->color = isOffered ? fresh : old;
  TaskTitle->SetText(V_Localization::GetTextLang(task.id));
  Words->SetText(FillPlaceholder(V_Localization::GetTextLines({task.words}), 0, ToText(task.count)));
  Words->color = isOffered ? fair : task.state == TownTask::Locked ? lacking : plain;
  Writer->SetActive(static_cast<bool>(picture));
  Face->SetSprite(picture);
  Face->color.a = isOffered ? 1 : faded;
  Seal->SetSprite(seal);
  Seal->SetEnabled(picture != seal);
  Mark->SetSprite(marks[task.state]);
  Mark->Owner().Parent()->SetActive(!isOffered);
}
