#pragma once

// The platform's service for saved games, achievements and leaderboards will be asked here.
class GamesService {
 public:
  static inline bool isSignedIn = false;
};
