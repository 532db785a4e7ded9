#pragma once

#include "game/store/ads/odeeo_logo_button.h"

// Rings his bell on the quay, and calls out where on this sea prices are not what they were. Nobody else pays
// him, so that is all he has to say.
class TownCrier final : public AudioAdvertiser {
 public:
  bool IsReady() const override;
  void Play(std::function<void()> over) override;
  // His words go by the game's time.
  void SetPaused(bool) override {}
  void Stop() override { over = {}; }

 private:
  // For how long the captain has done nothing here but look around.
  bool IsQuiet() const;

  std::function<void()> over;
  mutable double quietSince = 0, lastAsked = 0;  // in real time
};
