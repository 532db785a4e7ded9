#include "game/services/firebase_messaging_manager.h"

static const ComponentClass<FirebaseMessagingManager> registered("FirebaseMessagingManager");
