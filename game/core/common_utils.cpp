#include "game/core/common_utils.h"

#include "engine/scene/fields.h"
#include "engine/scene/world.h"

static const ComponentClass<CommonUtils> registered("CommonUtils");

namespace {

template <class T>
T WithEitherMark(std::string_view value, std::optional<T> (*parse)(std::string_view)) {
  std::optional<T> number = parse(ReplaceAll(std::string(value), ",", "."));
  if (!number || !std::isfinite(*number)) throw FormatError("\"" + std::string(value) + "\" is no number");
  return *number;
}

}  // namespace

float CommonUtils::ParseFloat(std::string_view value) { return WithEitherMark(value, &::ParseFloat); }
double CommonUtils::ParseDouble(std::string_view value) { return WithEitherMark(value, &::ParseDouble); }

void CommonUtils::Fields(FieldList& f) {
  f.Operation("InitDownloadingBlacklistFile", &CommonUtils::InitDownloadingBlacklistFile);
}

void CommonUtils::OnCreated() {
  // This object's scene is opened a second time, and the first one may be in the middle of a download.
  if (Singletone) return World::Destroy(Ref<Object>(Owner()));
  Singletone = this;
  Owner().KeepAcrossScenes();
}
