#pragma once

#include <optional>
#include <string>

#include "engine/base/list.h"
#include "engine/interface/ui_rect.h"

class Label;

// In the order in which UiRect::Corners tells them.
enum class PositionAnchor { LeftBottomCorner, LeftTopCorner, RightTopCorner, RightBottomCorner };

// The panel that says what a lesson wants done. It hangs at a corner of whatever it speaks of.
class TaskWindow : public Component {
 public:
  Ref<Label> task_text;

  // A key and what stands in it for {0}, {1} and so on. An empty one hides the panel.
  void SetCurrentTask(const std::string& task, const List<std::string>& args = {});
  // What stands between @{ and }@ is orange.
  static std::string GetFormattedString(const std::string& task, const List<std::string>& args = {});
  // Without an object it stays where it is.
  void SetNewPosition(Ref<Object> objectUI, PositionAnchor corner);
  // Back to where the template has it.
  void SetDefaultPosition();
  void SetSizeInTown();
  // Narrower: there is more to be seen beside it.
  void SetSizeInTheSea();

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnEnabled() override;
  void OnLate() override;
  void OnDisabled() override;

 private:
  Ref<UiRect> targetRT;
  std::optional<UiPlace> home;
  PositionAnchor targetAnchor = PositionAnchor::LeftBottomCorner;
  Vec2 aside;  // from there, to where it hides nothing
  std::string last_task_string;
  List<std::string> last_task_args;
};
