/*
 * Swaps listed objects for holiday versions when the component first runs. Each entry whose object
 * exists and whose holiday is switched on in the remote settings has its asset looked up in the
 * decorations factory, and PutUp then exchanges the two. The settings are read only during that
 * run, so a later change does not touch what already stands.
 */
#include "engine/base/log.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/core/nimbus_remote_settings.h"
#include "game/world/recources_factories_manager.h"
#include "game/world/resources_factory.h"

enum class Holiday { Halloween, ChineseNewYear };

template <>
struct EnumNames<Holiday> {
  static constexpr std::pair<const char*, Holiday> values[] = {{"halloween", Holiday::Halloween},
                                                               {"chinese-new-year", Holiday::ChineseNewYear}};
};

namespace {

bool IsCelebrated(Holiday holiday) {
  // Whatever is not Halloween counts as Chinese New Year here, so a further holiday needs a case
  // of its own.
  return holiday == Holiday::Halloween ? NimbusRemoteSettings::halloweenIsActive
                                       : NimbusRemoteSettings::IsActiveChineseNewYear;
}

struct Decoration {
  std::string assetID;
  Ref<Object> obj;         // whose place it takes
  bool keepScale = false;  // that of `obj`
  Holiday holiday = Holiday::Halloween;

  static void Fields(FieldList& f) {
    f.Content("assetID", &Decoration::assetID);
    f.Content("obj", &Decoration::obj);
    f.Content("keepScale", &Decoration::keepScale);
    f.Content("holiday", &Decoration::holiday);
  }
  bool operator==(const Decoration&) const = default;
};

// The old object goes last, because its place, parent, scale and sibling index are all read from
// it first. Taking over the index keeps the order of the children for code that finds them by
// number.
void PutUp(const Decoration& decoration, const Object& source) {
  Object& old = *decoration.obj;
  Ref<Object> made = World::Copy(source, {old.Position(), old.Rotation()}, old.Parent());
  made->SetActive(true);
  if (decoration.keepScale) made->SetLocalScale(old.LocalScale());
  made->SetSiblingIndex(old.SiblingIndex());
  World::DestroyNow(decoration.obj);
}

}  // namespace

// On a holiday, puts its decorations in the place of everyday things.
class HolidayDecorationsLoader : public Component {
 public:
  List<Decoration> assets;

  static void Fields(FieldList& f) { f.Content("assets", &HolidayDecorationsLoader::assets); }

  void OnFirstRun() override {
    if (!RecourcesFactoriesManager::Instance) return;
    Ref<ResourcesFactory> factory = RecourcesFactoriesManager::GetHolidaysDecorationsFactory();
    if (!factory) return;
    for (const Decoration& decoration : assets) {
      if (!decoration.obj || !IsCelebrated(decoration.holiday)) continue;
      // When the asset is missing, the everyday object stays, and the other entries are still
      // handled.
      if (Ref<Object> source = factory->GetAsset(decoration.assetID, true))
        PutUp(decoration, *source);
      else
        EngineLog::Error("Not found holiday decoration '" + decoration.assetID +
                         "' in template: " + Owner().Name());
    }
  }
};

static const ComponentClass<HolidayDecorationsLoader> registered("HolidayDecorationsLoader");
