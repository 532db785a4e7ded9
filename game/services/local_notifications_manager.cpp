/*
 * Registers the component class under its name during static initialisation.
 */
#include "game/services/local_notifications_manager.h"

static const ComponentClass<LocalNotificationsManager> registered("LocalNotificationsManager");
