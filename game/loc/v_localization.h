#pragma once

#include <string>
#include <string_view>

#include "engine/base/list.h"
#include "engine/scene/component.h"
#include "engine/scene/signal.h"
#include "game/loc/game_language.h"
#include "game/loc/text_tables.h"

class Label;

// All that the player reads is kept as a key, and looked up in seven languages when it is shown. What content
// writes on a label is taken for such a key; what code writes there is code's own business.
//
// The component reads the tables for its scene, and lets controls choose the language.
class V_Localization : public Component {
 public:
  // Where two have the same key, the earlier one holds.
  static constexpr auto& LocalizationFilenames = TextTables::Names;

  // For those who put texts together in code.
  static inline Signal<> LanguageChanged;

  // Once, unless forced. From here on labels are translated as they appear.
  static void LoadLanguages(bool forceLoading);

  // Keys know no letter case, and one that no table has comes back as it is. `m` is the answer while the
  // settings name no language.
  static std::string GetTextLang(std::string_view code, std::string_view m = {});
  // As they are shown, one below the other.
  static std::string GetTextLines(const List<std::string>& codes);
  // That of the settings; in a scene without them, the last one that was set.
  static GameLanguage Language();
  static void SetLang(GameLanguage language);
  // Gives a label another key.
  static void ChangeLocaHolder(Label& textObject, std::string_view code);

  // For names and chat: a text with foul words or underscores comes back in small letters and without them.
  static std::string AntiBlackword(std::string_view check);

  static void Fields(FieldList& f);
  void OnCreated() override { LoadLanguages(false); }
};
