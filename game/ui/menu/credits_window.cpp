/*
 * Shows either the credits or the log for support in one window. The settings open it through
 * CallFromSettings, which counts the openings, and Open picks the text by that count. The version
 * line stands on top of the log, and the same version is filled into the credits.
 */
#include "game/ui/menu/credits_window.h"

#include "engine/app/application.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/interface/scroll_view.h"
#include "engine/scene/fields.h"
#include "game/core/analytics.h"
#include "game/core/build_version_holder.h"
#include "game/core/extensions.h"
#include "game/core/log.h"
#include "game/loc/v_localization.h"
#include "game/services/vandrelok_properties.h"

static const ComponentClass<CreditsWindow, BaseWindow> registered("CreditsWindow");

void CreditsWindow::Fields(FieldList& f) {
  BaseWindow::Fields(f);
  f.Shared("cheatCounter", &cheatCounter);
  f.Content("_infoText", &CreditsWindow::_infoText);
  f.Content("logText", &CreditsWindow::logText);
  f.Content("page", &CreditsWindow::page);
  f.Operation("CallFromSettings", &CreditsWindow::CallFromSettings);
}

// The letter of the test group goes to the end of the build, but inside a closing bracket: "412"
// becomes "412A", and "412 (x)" becomes "412 (xA)". Trimming comes first, or a blank at the end
// would hide the bracket.
static std::string Version() {
  std::string build(Trim(BuildVersionHolder::GetBuildVersion()));
  size_t end = build.ends_with(')') ? build.size() - 1 : build.size();
  build.insert(end, VandrelokProperties::TestGroup() == 0 ? "A" : "B");
  return std::string(Application::Version()) + " " + build;
}

std::string CreditsWindow::VersionLine() { return "Version: " + Version(); }

std::string CreditsWindow::Credits() {
  std::string text = FillPlaceholder(V_Localization::GetTextLang("credits"), 0, Version());
  text = TextFormatting::FormatGameText(text);
  // Done after the formatting, so the longer title and its line break are put in as they stand.
  if (Analytics::country == "us") text = ReplaceAll(text, "Brisvel", "Quellmoor:\nA Captain’s Tale");
  return text;
}

std::string CreditsWindow::SupportLog() { return VersionLine() + "\n" + Log::GetLogStrings(true, true); }

void CreditsWindow::CallFromSettings() {
  // Counted before the window comes up, so that the fifth call already meets OpeningsForLog and
  // shows the log. Further calls show it too, as nothing here sets the count back.
  ++cheatCounter;
  ComeUp();
}

void CreditsWindow::Open() {
  bool isLogWanted = cheatCounter >= OpeningsForLog;
  _infoText->Owner().SetActive(!isLogWanted);
  logText->Owner().SetActive(isLogWanted);
  if (isLogWanted) {
    logText->SetText(SupportLog());
    // Taken from the label, so the log is gathered once and the clipboard gets what the player
    // sees.
    Application::SetClipboard(logText->Text());
  } else {
    _infoText->SetText(Credits());
  }
  BaseWindow::Open();
  page->SetVerticalPosition(1);
}
