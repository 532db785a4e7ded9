#pragma once

#include <memory>

#include "game/core/singleton.h"

class ReportListener;
class ReportsToServer;

// Carries what is reported of the player to whoever he has named in services.txt: the file behind
// `reports-file` gets a line for each report, the address behind `reports` gets them all at every pause.
// Without these lines nobody listens.
class ReportCourier : public Singleton<ReportCourier> {
 public:
  ReportCourier();
  ~ReportCourier() override;

  void OnFirstRun() override;
  void OnFrame() override;
  void OnPause(bool paused) override;
  void OnQuit() override;

 private:
  std::unique_ptr<ReportListener> toFile;
  std::unique_ptr<ReportsToServer> toServer;
  bool wasInMenu = false;
};
