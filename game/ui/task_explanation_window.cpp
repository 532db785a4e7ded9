#include "game/ui/task_explanation_window.h"

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/core/extensions.h"
#include "game/loc/v_localization.h"

static const ComponentClass<TaskExplanationWindow> registered("TaskExplanationWindow");

void TaskExplanationWindow::Fields(FieldList& f) {
  f.Content("explanationWindow", &TaskExplanationWindow::explanationWindow);
  f.Content("explanationText", &TaskExplanationWindow::explanationText);
}

void TaskExplanationWindow::SetExplanation(const std::string& text, bool upped) {
  constexpr float raised = 115, low = 45;
  currentText = text;
  currentUpped = upped;
  std::string words = TextFormatting::FormatGameText(V_Localization::GetTextLang(text));
  explanationText->SetText(ReplaceAll(ReplaceAll(words, "{", "<color=#B21200FF>"), "}", "</color>"));
  explanationWindow->SetActive(true);
  UiRect& bar = *UiRect::Of(*explanationWindow);
  bar.SetAnchoredPosition({bar.AnchoredPosition().x, upped ? raised : low});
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
