#pragma once

#include <string>

#include "game/ui/base_window.h"

class Label;
class ScrollView;

// Names those who made the game, and says which version this is. A player whom our support asks for its log
// opens this window again and again: then the log is here, and on his clipboard.
class CreditsWindow : public BaseWindow {
 public:
  // How often the settings have opened it since they were opened themselves.
  static inline int cheatCounter = 0;
  static constexpr int OpeningsForLog = 5;

  Ref<Label> _infoText, logText;
  Ref<ScrollView> page;

  static std::string VersionLine();
  // For whoever helps him: the version, the machine, and what has happened lately.
  static std::string SupportLog();
  // What the settings' button does.
  void CallFromSettings();

  static void Fields(FieldList& f);
  void Open() override;

 private:
  static std::string Credits();
};
