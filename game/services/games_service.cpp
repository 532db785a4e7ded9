#include "game/services/games_service.h"

#include "engine/app/fresh_start.h"

static const FreshStart fresh([] { GamesService::isSignedIn = false; });
