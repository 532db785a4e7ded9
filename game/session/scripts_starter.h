#pragma once

#include "engine/scene/component.h"

// Arms the crash policy in the game scene, and starts the outside services one after the other, so that they
// don't all weigh on the first seconds of play. When the last one runs, it goes.
class ScriptsStarter : public Component {
 public:
  bool startAnalytics = true, startMaxSDK = true;

  // For the main menu, which signs in to the games service only afterwards.
  static bool IsWorkingMainInit() { return isWorkingMainInit; }

  static void Fields(FieldList& f);
  void OnCreated() override;

 private:
  Routine StartServices();

  static inline bool isWorkingMainInit = true;
};
