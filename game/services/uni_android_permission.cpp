/*
 * Stands in for a phone on a desktop. A request stores its callbacks in the component and queues a
 * step for the end of the frame, which then calls the matching answer method, so a caller never
 * gets his answer inside his own call. The texts are apart from this and come from
 * `localizations`.
 */
#include "game/services/uni_android_permission.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "engine/app/application.h"
#include "engine/base/log.h"
#include "engine/scene/fields.h"
#include "engine/scene/later.h"

static const ComponentClass<UniAndroidPermission> registered("UniAndroidPermission");

static constexpr const char* NoText = "string not found";

void LocalizationString::Fields(FieldList& f) {
  f.Content("key", &LocalizationString::key);
  f.Content("value", &LocalizationString::value);
}

void LocalizationLanguage::Fields(FieldList& f) {
  f.Content("lang", &LocalizationLanguage::lang);
  f.Content("strings", &LocalizationLanguage::strings);
}

void UniAndroidPermission::Fields(FieldList& f) {
  f.Content("localizations", &UniAndroidPermission::localizations);
}

// ---- texts

const LocalizationLanguage* UniAndroidPermission::Find(std::string_view language) const {
  // Searched from the back, so with entries en, ru, en the third one is found. The result points
  // into `localizations` and holds only until that list changes.
  auto latestFirst = std::views::reverse(localizations);
  auto found = std::ranges::find(latestFirst, language, &LocalizationLanguage::lang);
  return found == latestFirst.end() ? nullptr : &*found;
}

// The fallback is for a whole language and not for a single key: if the phone's language has a
// table without this key, the answer is NoText, even where the English table has it.
std::string UniAndroidPermission::GetString(std::string_view key) const {
  const LocalizationLanguage* texts = Find(Application::Language());
  if (!texts) texts = Find("en");
  if (!texts) {
    EngineLog::Error("permissions localizations not found!!!");
    return NoText;
  }
  auto found = std::ranges::find(texts->strings, key, &LocalizationString::key);
  return found == texts->strings.end() ? NoText : found->value;
}

// ---- questions and answers

void UniAndroidPermission::RequestPremission(AndroidPermission permission, V_delegate onPermit,
                                             V_delegate notPermit) {
  permitCallBack = std::move(onPermit);
  notPermitCallBack = std::move(notPermit);
  Later::AtEndOfFrame({this, [=, this] { IsPermitted(permission) ? OnPermit() : NotPermit(); }});
}

void UniAndroidPermission::messageBox(std::string_view, std::string_view, V_delegate onOkPressed) {
  onOkButtonPressed = std::move(onOkPressed);
  Later::AtEndOfFrame({this, [this] { OnMessageBox(); }});
}

void UniAndroidPermission::gotoSettings(V_delegate onReturnFromSet) {
  onReturnFromSettings = std::move(onReturnFromSet);
  Later::AtEndOfFrame({this, [this] { OnReturnFromSettings(); }});
}

// An answer may lead to the next question.
void UniAndroidPermission::OnPermit() {
  // One question gets one answer, so the callback that wasn't chosen is dropped.
  notPermitCallBack = {};
  // The member is emptied before the call. Were it emptied afterwards, a question asked by the
  // callback would lose its own callbacks.
  std::exchange(permitCallBack, {})();
}

void UniAndroidPermission::NotPermit() {
  permitCallBack = {};
  std::exchange(notPermitCallBack, {})();
}

void UniAndroidPermission::OnMessageBox() { onOkButtonPressed(); }

void UniAndroidPermission::OnReturnFromSettings() { std::exchange(onReturnFromSettings, {})(); }
