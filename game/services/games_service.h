#pragma once

#include <memory>

#include "engine/scene/component.h"
#include "engine/scene/signal.h"

class SavedGames;

// The service that knows the player on all his devices. On a desktop his account is a folder that they share,
// and he has none until he names one in the file `cloud.txt` of the data folder.
class GamesService : public Component {
 public:
  static constexpr const char* AccountFile = "cloud.txt";

  static inline Ref<GamesService> singletone;
  static inline bool isSignedIn = false;

  std::unique_ptr<SavedGames> savedGames;  // from the first sign-in on

  static bool HasAccount();
  // The answer comes in a later frame; `isSignedIn` says what it is.
  void Authenticate(Action answer);
  // Until he signs in by hand, also when the game starts again.
  static void SignOut();
  static bool HasSignedOut();

  GamesService();
  ~GamesService() override;
  static void Fields(FieldList& f);
  void OnCreated() override { singletone = this; }
  void OnFrame() override;
  void OnQuit() override;

 private:
  Routine SignIn(Action answer);
};
