#pragma once

#include <functional>
#include <memory>

#include "engine/scene/component.h"

// Somebody who has advertisements that are only heard.
class AudioAdvertiser {
 public:
  virtual ~AudioAdvertiser() = default;

  virtual bool IsReady() const = 0;
  // Tells once when it is over, unless it is stopped before.
  virtual void Play(std::function<void()> over) = 0;
  virtual void SetPaused(bool paused) = 0;
  virtual void Stop() = 0;
};

// Lets one be heard in a harbour, once in each stay, and with some peace in between. Whoever plays it shows
// what there is to see.
class OdeeoLogoButton : public Component {
 public:
  static inline std::unique_ptr<AudioAdvertiser> advertiser;

  static void Fields(FieldList& f);
  void OnFrame() override;
  void OnPause(bool paused) override;
  void OnDestroyed() override { Stop(); }

 private:
  bool MayPlay() const;
  void Play();
  void End();
  void Stop();

  float adOdeeoTimeout = 0;  // real seconds of peace that are left
  bool adShown = false;      // in this stay
  bool isPlaying = false;
};
