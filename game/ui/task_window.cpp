#include "game/ui/task_window.h"

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/core/extensions.h"
#include "game/loc/v_localization.h"

// After the panels have found their places.
static const ComponentClass<TaskWindow> registered("TaskWindow", 900);

void TaskWindow::Fields(FieldList& f) { f.Content("task_text", &TaskWindow::task_text); }

void TaskWindow::SetCurrentTask(const std::string& task, const List<std::string>& args) {
  last_task_string = task;
  last_task_args = args;
  if (!task.empty()) task_text->SetText(GetFormattedString(task, args));
  Owner().SetActive(!task.empty());
}

std::string TaskWindow::GetFormattedString(const std::string& task, const List<std::string>& args) {
  std::string text = TextFormatting::FormatGameText(V_Localization::GetTextLang(task));
  text = ReplaceAll(ReplaceAll(text, "@{", "<color=#EA8E3BFF>"), "}@", "</color>");
  for (int i = 0; i < args.Count(); ++i) text = ReplaceAll(text, "{" + ToText(i) + "}", args[i]);
  return text;
}

void TaskWindow::SetNewPosition(Ref<Object> objectUI, PositionAnchor corner) {
  targetAnchor = corner;
  targetRT = objectUI ? UiRect::Of(*objectUI) : nullptr;
  if (objectUI && !targetRT) EngineLog::Error("object dont has RectTransform");
}

void TaskWindow::SetSizeInTown() { UiRect::Of(Owner())->SetSize(0, 280); }
void TaskWindow::SetSizeInTheSea() { UiRect::Of(Owner())->SetSize(0, 163); }

void TaskWindow::OnEnabled() {
  V_Localization::LanguageChanged.Add(this, [this] { SetCurrentTask(last_task_string, last_task_args); });
}

void TaskWindow::OnDisabled() {
  V_Localization::LanguageChanged.Remove(this);
  targetRT = {};
}

// Beyond the corner, and still whole on the screen.
void TaskWindow::OnLate() {
  constexpr float gap = 10;
  if (!targetRT) return;
  bool isLeft = targetAnchor <= PositionAnchor::LeftTopCorner;
  bool isBelow =
      targetAnchor == PositionAnchor::LeftBottomCorner || targetAnchor == PositionAnchor::RightBottomCorner;
  UiRect& panel = *UiRect::Of(Owner());
  const UiRect& screen = *UiRect::Of(*Owner().Parent());
  Rect room = screen.Local(), target = targetRT->AreaIn(*Owner().Parent());
  Vec2 size = panel.Size();
  Vec2 place{isLeft ? target.min.x - gap - size.x : target.min.x + target.size.x + gap,
             isBelow ? target.min.y - gap - size.y : target.min.y + target.size.y + gap};
  place -= room.min;
  panel.SetAnchors({}, {});
  panel.SetPivot({});
  panel.SetAnchoredPosition({Clamp(place.x, gap, std::max(gap, room.size.x - size.x - gap)),
                             Clamp(place.y, gap, std::max(gap, room.size.y - size.y - gap))});
}
