/*
 * Shows a lesson's task in a panel and hangs it beside the object it speaks of. SetCurrentTask
 * keeps the key and its arguments, so that a change of language can write the text again.
 * SetNewPosition only notes the target and the corner; OnLate does the placing each time, so the
 * panel follows a target that moves. SetDefaultPosition lets go of the target and restores the
 * place that OnCreated has kept in home.
 */
#include "game/ui/task_window.h"

#include <utility>

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/core/extensions.h"
#include "game/loc/v_localization.h"
#include "game/ui/kept_clear.h"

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
  // The arguments come after the colour marks, so a mark inside an argument is not turned into a
  // colour. With "5" as the first argument, "@{{0}}@" becomes an orange 5.
  for (int i = 0; i < args.Count(); ++i) text = FillPlaceholder(std::move(text), i, args[i]);
  return text;
}

void TaskWindow::SetNewPosition(Ref<Object> objectUI, PositionAnchor corner) {
  targetAnchor = corner;
  aside = {};
  targetRT = objectUI ? UiRect::Of(*objectUI) : nullptr;
  if (objectUI && !targetRT) EngineLog::Error("object dont has RectTransform");
}

void TaskWindow::SetDefaultPosition() {
  targetRT = {};
  // Empty until OnCreated has run; till then there is no place to return to.
  if (!home) return;
  UiRect& panel = *UiRect::Of(Owner());
  panel.SetAnchors(home->anchorMin, home->anchorMax);
  panel.SetPivot(home->pivot);
  panel.SetAnchoredPosition(home->position);
}

void TaskWindow::SetSizeInTown() { UiRect::Of(Owner())->SetSize(0, 280); }
void TaskWindow::SetSizeInTheSea() { UiRect::Of(Owner())->SetSize(0, 163); }

void TaskWindow::OnCreated() { home = UiRect::Of(Owner())->Place(); }

void TaskWindow::OnEnabled() {
  V_Localization::LanguageChanged.Add(this, [this] { SetCurrentTask(last_task_string, last_task_args); });
}

void TaskWindow::OnDisabled() {
  V_Localization::LanguageChanged.Remove(this);
  // A panel that is shown again no longer follows its old target: it stays where it was last until
  // SetNewPosition or SetDefaultPosition is called.
  targetRT = {};
}

// Along one axis: before the target or behind it, and on the other side where there is no room.
static float PlaceBeside(float start, float length, float size, float room, bool isBefore) {
  constexpr float gap = 10;
  float before = start - gap - size, behind = start + length + gap;
  bool fitsBefore = before >= 0, fitsBehind = behind + size <= room;
  // A target from 100 to 150, a panel of 80 and a room of 400 give 10 before and 160 behind. Were
  // the target to start at 60, before would be -30, so even a panel wanted before goes behind, to
  // 120. Where neither side has room it goes behind and stands out over the edge.
  return fitsBefore && (isBefore || !fitsBehind) ? before : behind;
}

void TaskWindow::OnLate() {
  if (!targetRT) return;
  using enum PositionAnchor;
  bool isLeft = targetAnchor == LeftBottomCorner || targetAnchor == LeftTopCorner;
  bool isBelow = targetAnchor == LeftBottomCorner || targetAnchor == RightBottomCorner;
  UiRect& panel = *UiRect::Of(Owner());
  const Object& screen = *Owner().Parent();
  Rect room = UiRect::Of(screen)->Local(), target = targetRT->AreaIn(screen);
  // Counted from the room's lower left corner, to match the anchors and the pivot, which are set
  // to zero below.
  Vec2 corner = target.min - room.min, size = panel.AreaIn(screen).size;
  panel.SetAnchors({}, {});
  panel.SetPivot({});
  panel.SetAnchoredPosition({PlaceBeside(corner.x, target.size.x, size.x, room.size.x, isLeft),
                             PlaceBeside(corner.y, target.size.y, size.y, room.size.y, isBelow)});
  KeptClear::MoveOffWords(panel, aside);
}
