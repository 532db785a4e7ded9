/*
 * Shows a lesson's text in a bar and moves the bar off other words. SetExplanation remembers the
 * key and the height, so that a change of language can run it again with both; DisableExplanation
 * clears the key, and such a change then leaves the bar hidden. While the bar is seen, OnLate
 * places it anew each time.
 */
#include "game/ui/task_explanation_window.h"

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/core/extensions.h"
#include "game/loc/v_localization.h"
#include "game/ui/kept_clear.h"

// After the panels have found their places.
static const ComponentClass<TaskExplanationWindow> registered("TaskExplanationWindow", 900);

void TaskExplanationWindow::Fields(FieldList& f) {
  f.Content("explanationWindow", &TaskExplanationWindow::explanationWindow);
  f.Content("explanationText", &TaskExplanationWindow::explanationText);
}

void TaskExplanationWindow::SetExplanation(const std::string& text, bool upped) {
  constexpr float raised = 115, low = 45;
  currentText = text;
  currentUpped = upped;
  std::string words = TextFormatting::FormatGameText(V_Localization::GetTextLang(text));
  // Braces in the translated text mark what is coloured: in "Set the {sails}" the word sails turns
  // red, and the braces are gone.
  explanationText->SetText(ReplaceAll(ReplaceAll(words, "{", "<color=#B21200FF>"), "}", "</color>"));
  explanationWindow->SetActive(true);
  home = {0, upped ? raised : low};
  // The old shift belonged to another text or height.
  aside = {};
}

void TaskExplanationWindow::OnLate() {
  if (!IsActive()) return;
  UiRect& bar = *UiRect::Of(*explanationWindow);
  // Back to home before each shift, so that the shift is measured from there and not from where
  // the last one left the bar.
  bar.SetAnchoredPosition(home);
  KeptClear::MoveOffWords(bar, aside);
}

void TaskExplanationWindow::DisableExplanation() {
  currentText.clear();
  currentUpped = false;
  explanationWindow->SetActive(false);
}

bool TaskExplanationWindow::IsActive() const { return explanationWindow->IsActiveInHierarchy(); }

void TaskExplanationWindow::OnEnabled() {
  V_Localization::LanguageChanged.Add(this, [this] {
    if (!currentText.empty()) SetExplanation(currentText, currentUpped);
  });
}

void TaskExplanationWindow::OnDisabled() { V_Localization::LanguageChanged.Remove(this); }
