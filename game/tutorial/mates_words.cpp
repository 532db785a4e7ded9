/*
 * Turns text keys into the mate's finished sentences, picks his cry by where a place lies from the
 * camera, and counts down how long a remark is still to be said.
 */
#include "game/tutorial/mates_words.h"

#include <cmath>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/picture/camera.h"
#include "engine/scene/object.h"
#include "game/core/extensions.h"
#include "game/loc/v_localization.h"
#include "game/ships/ship_state.h"

std::string MatesWords::Words(const char* key) {
  return TextFormatting::FormatGameText(V_Localization::GetTextLang(key));
}

std::string MatesWords::TellOf(const char* words, const std::string& what) {
  return FillPlaceholder(Words(words), 0, what);
}

std::string MatesWords::TellOf(const char* words, const std::string& what, const std::string& where) {
  return FillPlaceholder(TellOf(words, what), 1, where);
}

std::string MatesWords::TellOfFewGunners() {
  return TellOf("mate_few_gunners", ToText(RoundEven(ShipState::PlayersReloadTime())));
}

const char* MatesWords::CryFor(const Vec3& place, const Cries& cries) {
  const Camera& eye = *Camera::Main();
  if (eye.HasInView(place, 0)) return cries.seen;
  Vec3 seen = eye.Owner().ToLocal(place);
  // Behind is the quarter circle at the camera's back: x 3, z -5 is behind, but x 5, z -3 is to
  // the right.
  if (seen.z < -std::abs(seen.x)) return cries.behind;
  return seen.x < 0 ? cries.left : cries.right;
}

bool MatesRemark::IsDue() {
  constexpr double interruption = 3;
  // With 16 understood, a pause of over 3 seconds after 16 quarters drops the rest; after 10 he
  // resumes where he stopped.
  bool isOver = said >= understood && Time::Game() - saidAt > interruption;
  if (isOver) quarters = 0;
  if (quarters <= 0) return false;
  --quarters;
  ++said;
  saidAt = Time::Game();
  return true;
}
