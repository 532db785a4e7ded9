#include "game/services/uni_android_permission.h"

#include "engine/scene/later.h"
#include "engine/scene/type.h"

static const ComponentClass<UniAndroidPermission> registered("UniAndroidPermission");

void UniAndroidPermission::AnswerLater(const V_delegate& answer) { Later::AtEndOfFrame({this, answer}); }
