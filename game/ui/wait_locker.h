#pragma once

#include "engine/base/math.h"
#include "game/core/singleton.h"

class Image;

// Keeps hands off the game while it waits for an outside service: a purchase, a sign-in, the store's page, an
// advertisement. Whoever has its answer hides it, and so does the player's return to the program.
class WaitLocker : public SingletonBehaviour<WaitLocker> {
 public:
  // For at most so many seconds, also of a pause.
  void Show(float delay = 30);
  // All is black and silent until somebody hides it.
  void ShowBlack();
  void Hide();
  bool IsShown() const;

  void StopSound();
  void RestoreSound();

  static void Fields(FieldList& f);
  void OnCreated() override;
  void OnFrame() override;
  // The silence must not outlive it.
  void OnDestroyed() override { RestoreSound(); }

 private:
  void Cover(const Color& color) const;
  void OnBackgroundClick();

  Ref<Image> background;
  Ref<Object> waitIcon;
  Color bgColor;
  float time = 0;
  bool updateTime = false;
  bool soundStopped = false;
};
