/*
 * Covers the screen with a background and a waiting icon until Hide is called or a delay has run
 * out. Show and ShowBlack share the same cover, but the first counts down and the second stops the
 * sound instead. Whether it is shown is read from the background's object, which Cover and Hide
 * switch.
 */
#include "game/ui/wait_locker.h"

#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "engine/sound/source.h"
#include "game/core/log.h"

static const ComponentClass<WaitLocker> registered("WaitLocker");

void WaitLocker::Fields(FieldList& f) {
  f.Content("background", &WaitLocker::background);
  f.Content("waitIcon", &WaitLocker::waitIcon);
  f.Game("soundStopped", &WaitLocker::soundStopped);
  f.Operation("Show", &WaitLocker::Show);
  f.Operation("ShowBlack", &WaitLocker::ShowBlack);
  f.Operation("Hide", &WaitLocker::Hide);
  f.Operation("OnBackgroundClick", &WaitLocker::OnBackgroundClick);
}

void WaitLocker::OnCreated() {
  SingletonBehaviour::OnCreated();
  Log::OutDebug(Log::Lvl::WaitLocker, "Start...");
  // Cover paints over this colour, so Show needs the one from content kept.
  bgColor = background->color;
}

bool WaitLocker::IsShown() const { return background->Owner().IsActive(); }

void WaitLocker::Cover(const Color& color) const {
  background->color = color;
  background->Owner().SetActive(true);
  waitIcon->SetActive(true);
}

// A further call starts the count anew with its own delay, be it longer or shorter. After
// ShowBlack it brings back the usual colour and a time limit, while the sound stays off until
// Hide.
void WaitLocker::Show(float delay) {
  Log::OutDebug(Log::Lvl::WaitLocker, "Show...");
  Cover(bgColor);
  time = delay;
  updateTime = true;
}

void WaitLocker::ShowBlack() {
  Log::OutDebug(Log::Lvl::WaitLocker, "ShowBlack...");
  Cover({0, 0, 0, 1});
  // A countdown left from an earlier Show must not end the black.
  updateTime = false;
  StopSound();
}

void WaitLocker::Hide() {
  Log::OutDebug(Log::Lvl::WaitLocker, "Hide...");
  background->Owner().SetActive(false);
  waitIcon->SetActive(false);
  RestoreSound();
}

void WaitLocker::OnFrame() {
  if (!IsShown() || !updateTime) return;
  time -= Time::RealFrame();
  if (time <= 0) Hide();
}

void WaitLocker::OnBackgroundClick() { Log::OutDebug(Log::Lvl::WaitLocker, "OnBackgroundClick..."); }

// The player's own volumes stay as he has set them.
void WaitLocker::StopSound() {
  if (soundStopped) return Log::OutDebug("Sound already Stopped");
  Log::OutDebug("StopSound");
  soundStopped = SoundListener::paused = true;
}

void WaitLocker::RestoreSound() {
  // Without a StopSound before it this leaves the listener alone, so Hide does not lift a pause
  // that was set elsewhere.
  if (!soundStopped) return Log::OutDebug("Sound already Restored");
  Log::OutDebug("RestoreSound");
  soundStopped = SoundListener::paused = false;
}
