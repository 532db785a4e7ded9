#include <algorithm>

#include "engine/app/screen.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/picture/camera.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/core/is_due.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/boarding_crews.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/ui/kept_clear.h"

// Over the ring beside a ship: how many would fight on her deck, in red when the captain would lose.
class BoardingOdds : public Component {
 public:
  Ref<Object> Words;
  Ref<Label> Odds;

  static void Fields(FieldList& f) {
    f.Content("Words", &BoardingOdds::Words);
    f.Content("Odds", &BoardingOdds::Odds);
  }

  void OnEnabled() override {
    sinceCount = Period;
    beside = {};
  }

  void OnFrame() override {
    if (Ref<Camera> eye = Camera::Main()) KeepReadable(*eye);
    if (!IsDue(sinceCount, Period)) return;
    Ref<Ship> mine = B_Core::MyShip, other = Owner().Parent()->Get<Ship>();
    if (other == mine) other = mine->NearestEnemyShip;
    if (mine && other) Tell(*mine, *other);
  }

 private:
  static constexpr float Period = 0.5f;

  // From afar, too, and beside panels and sails.
  void KeepReadable(const Camera& eye) {
    constexpr float size = 0.0029f, belowHull = 14, farthest = 130;
    constexpr Vec3 home{0, 0.38f, 0};
    Words->SetLocalPosition(home);
    Vec3 place = Words->Position(), pixel = eye.WorldToScreen(place);
    float high = std::max(pixel.z, 1.0f) * eye.HalfView().y;
    // Beyond the edge half a line would be left of it.
    bool isSeen = pixel.z > 0 && Rect{{}, Screen::Size()}.Contains({pixel.x, pixel.y});
    Words->SetLocalScale(Vec3{1, 1, 1} * (isSeen ? high * size : 0));
    if (!isSeen) return;
    Rect ink = KeptClear::InkOf(*Odds);
    ink.size.y += belowHull;
    std::vector<Rect> taken = KeptClear::Of(KeptClear::Signs);
    // Those of other ships that have found their places already.
    for (const BoardingOdds& other : World::All<BoardingOdds>()) {
      if (&other == this) break;
      taken.push_back(KeptClear::InkOf(*other.Odds));
    }
    for (const auto* ships : {&KeptClear::ships, &KeptClear::sails})
      taken.insert(taken.end(), ships->begin(), ships->end());
    beside = KeptClear::StepAside(ink, beside, taken).value_or(Vec2{});
    // Farther away they would seem to speak of another ship.
    if (beside.Length() > farthest) return Words->SetLocalScale({});
    Words->SetPosition(place + eye.Owner().Rotation() * Vec3{beside.x, beside.y, 0} *
                                   (2 * high / Screen::InterfaceSize().y));
  }

  void Tell(const Ship& mine, const Ship& other) const {
    constexpr Color bright{1, 0.83f, 0.36f}, danger{1, 0.42f, 0.32f};
    bool isLost = BoardingCrews::WouldBeat(mine, other);
    std::string words = V_Localization::GetTextLang(isLost                            ? "boarding_lost"
                                                    : BoardingCrews::AreWeary(mine)   ? "boarding_weary"
                                                    : BoardingCrews::AreShaken(other) ? "boarding_shaken"
                                                                                      : "boarding_odds");
    words = FillPlaceholder(words, 0, ToText(BoardingCrews::PlayersMen(mine)));
    Odds->SetText(FillPlaceholder(words, 1, ToText(BoardingCrews::Enemies(other))));
    Odds->color = isLost ? danger : bright;
  }

  Vec2 beside;  // the ring, in interface units
  float sinceCount = 0;
};

static const ComponentClass<BoardingOdds> registered("BoardingOdds");
