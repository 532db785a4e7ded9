#pragma once

#include <string>

#include "engine/scene/component.h"

// Which build of the game this is, as the text "build_ver" says: for the credits and for reports.
class BuildVersionHolder : public Component {
 public:
  static constexpr const char* defaultVersion = "(0000)";

  // The default while there is no such text; each call looks for it again.
  static const std::string& GetBuildVersion();
  static bool IsLoaded() { return isLoaded; }

  static void Fields(FieldList& f);
  void OnFirstRun() override { GetBuildVersion(); }

 private:
  static void Load();

  static inline std::string buildVersion = defaultVersion;
  static inline bool isLoaded = false;
};
