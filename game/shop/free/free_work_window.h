#pragma once

#include <functional>
#include <string>

#include "engine/base/list.h"
#include "engine/scene/component.h"

class Label;
class Toggle;

// A page on each of those whose free work is in the game, behind a tab of its own. The captain can drink to
// them, and gets some gold for that.
class FreeWorkWindow : public Component {
 public:
  // As saves know them: the names of the tabs.
  List<std::string> Authors() const;
  // Calls this when it has closed, however that comes about.
  void Open(std::function<void()> onClosed);

  static void Fields(FieldList& f);
  void OnDisabled() override;

 private:
  const std::string& Shown() const;
  void Drink();
  void ShowToast();

  List<Ref<Toggle>> tabs;
  List<Ref<Object>> Drunk;  // a sign on each of them
  Ref<Object> Toast;        // the button
  Ref<Label> Gold;          // on it
  Ref<Label> Thanks;        // in its place, once he has drunk

  std::function<void()> onClosed;
};
