/*
 * Counts down a pause on each frame and, in town, starts one audio advertisement per stay once
 * MayPlay agrees. End, reached through the advertiser's callback or through Stop, clears isPlaying
 * and starts the pause again. Leaving town stops what plays and clears adShown, so the next stay
 * may have its own.
 */
#include "game/store/ads/odeeo_logo_button.h"

#include <algorithm>
#include <utility>

#include "engine/base/time.h"
#include "engine/scene/fields.h"
#include "game/core/locks.h"
#include "game/core/now.h"
#include "game/core/utc_time.h"
#include "game/core/v_core.h"
#include "game/save/saves_manager.h"
#include "game/services/vandrelok_properties.h"

static const ComponentClass<OdeeoLogoButton> registered("OdeeoLogoButton");

// Since the game was started.
static bool HasBought() {
  double since = UTCTime::LocalTime() - SavesManager::Profile()->advertisements.purchaseTimeStamp;
  // The factor brings the session time to the unit of the stamp: at a session time of 60, a
  // purchase 59,999 ago counts and one 60,000 ago doesn't.
  return since < V_Core::SessionTime() * 1000.0;
}

void OdeeoLogoButton::Fields(FieldList& f) {
  f.Game("adOdeeoTimeout", &OdeeoLogoButton::adOdeeoTimeout);
  f.Game("isPlaying", &OdeeoLogoButton::isPlaying);
}

void OdeeoLogoButton::OnFrame() {
  if (!advertiser) return;
  adOdeeoTimeout = std::max(adOdeeoTimeout - Time::RealFrame(), 0.0f);
  if (!Now::Town()) {
    Stop();
    adShown = false;
  } else if (!adShown && MayPlay()) {
    Play();
  }
}

bool OdeeoLogoButton::MayPlay() const {
  double minutes = SavesManager::Instance->Settings().timeInGame.TotalSeconds() / 60;
  return adOdeeoTimeout <= 0 && minutes >= VandrelokProperties::odeeoStartTime && !HasBought() &&
         !locks.isLockedIntestitialAdsInTutorial && advertiser->IsReady();
}

void OdeeoLogoButton::Play() {
  // Set before the call, so that an advertiser which ends at once still leaves isPlaying false.
  adShown = isPlaying = true;
  advertiser->Play([this] { End(); });
}

void OdeeoLogoButton::End() {
  isPlaying = false;
  adOdeeoTimeout = VandrelokProperties::odeeoTimeout;
}

void OdeeoLogoButton::Stop() {
  // Without this, each frame outside town would restart the pause, and OnDestroyed could call an
  // advertiser that isn't there.
  if (!isPlaying) return;
  advertiser->Stop();
  End();
}

void OdeeoLogoButton::OnPause(bool paused) {
  if (isPlaying) advertiser->SetPaused(paused);
}
