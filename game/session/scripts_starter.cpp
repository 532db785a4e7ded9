/*
 * Arms crash handling when the component is created, then lets a routine bring up analytics, free
 * gold ads and one of two ad holders, with pauses in real seconds between them. The shared flag
 * isWorkingMainInit covers only the early steps and drops before the long wait for the ad holder.
 * The component destroys itself when the routine reaches its end.
 */
#include "game/session/scripts_starter.h"

#include <memory>

#include "engine/scene/fields.h"
#include "engine/scene/routine.h"
#include "engine/scene/world.h"
#include "game/core/analytics.h"
#include "game/core/exceptions_handler.h"
#include "game/core/log.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/shop/free/free_ads_logic.h"
#include "game/store/ads/max_sdk_holder.h"
#include "game/store/ads/nimbus_ads_holder.h"
#include "game/town/town_crier.h"

// First: whatever goes wrong in the scene after it is the crash policy's business.
static const ComponentClass<ScriptsStarter> registered("ScriptsStarter", -1000);

// False when there is one already.
template <class Holder>
static bool CreateHolder(Object& object) {
  if (World::First<Holder>()) return false;
  Log::Out("create " + std::string(TypeOf<Holder>().Name()) + "...");
  object.Add<Holder>();
  return true;
}

void ScriptsStarter::Fields(FieldList& f) {
  f.Shared("isWorkingMainInit", &isWorkingMainInit);
  f.Content("startAnalytics", &ScriptsStarter::startAnalytics);
  f.Content("startMaxSDK", &ScriptsStarter::startMaxSDK);
}

void ScriptsStarter::OnCreated() {
  isWorkingMainInit = true;
  ExceptionsHandler::Init();
  OdeeoLogoButton::advertiser = std::make_unique<TownCrier>();
  Start(StartServices());
}

Routine ScriptsStarter::StartServices() {
  if (startAnalytics) {
    Ref<Analytics> analytics = World::First<Analytics>();
    if (!analytics) analytics = Owner().Add<Analytics>();
    analytics->gamePlaySceneLoaded = true;
  }
  if (NimbusRemoteSettings::freeGoldAdsCount > 0) {
    Owner().Add<FreeGoldAdsLogic>();
    co_await RealSeconds(1);
  }
  co_await RealSeconds(1.2f);
  // Comes after about 1.2 seconds, or 1 + 1.2 = 2.2 when free gold ads are on.
  isWorkingMainInit = false;

  if (startMaxSDK) {
    co_await RealSeconds(40);
    // Only a MaxSdkHolder made here is waited for, once a second and without a time limit; one
    // found in the scene is left to itself.
    if (!NimbusRemoteSettings::useNewADsSDK) {
      CreateHolder<NimbusADsHolder>(Owner());
    } else if (CreateHolder<MaxSdkHolder>(Owner())) {
      while (!MaxSdkHolder::singleton->initialized) co_await RealSeconds(1);
    }
  }
  World::Destroy(Ref<Component>(this));
}
