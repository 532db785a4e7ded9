/*
 * Loads the build's text on first need and keeps it in static fields, so all callers share one
 * reading.
 */
#include "game/core/build_version_holder.h"

#include "engine/app/application.h"
#include "engine/scene/fields.h"
#include "game/core/log.h"

static const ComponentClass<BuildVersionHolder> registered("BuildVersionHolder");

void BuildVersionHolder::Fields(FieldList& f) {
  f.Shared("buildVersion", &buildVersion);
  f.Shared("isLoaded", &isLoaded);
}

const std::string& BuildVersionHolder::GetBuildVersion() {
  if (!isLoaded) Load();
  return buildVersion;
}

void BuildVersionHolder::Load() {
  Asset<TextFile> file = Assets::Load<TextFile>("build_ver");
  // isLoaded stays false here, so each further call tries again and logs the error again.
  if (!file) return Log::OutError("no such file: build_ver");
  buildVersion = Trim(file->text);
  isLoaded = true;
  Log::Out("[BuildVersion] " + std::string(Application::Version()) + " " + buildVersion);
}
