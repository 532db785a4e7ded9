#include <algorithm>

#include "engine/app/screen.h"
#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/picture/camera.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "engine/sea/sea_mark.h"
#include "game/core/is_due.h"
#include "game/core/now.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/boarding_crews.h"
#include "game/ships/b_core.h"
#include "game/ships/ship.h"
#include "game/ui/kept_clear.h"

// Over the ring beside a ship: how many would fight on her deck. Words, sign and ring are red when the
// captain would lose. Once they can have been read, the words are gone, until the fight would be another one:
// sign and ring still tell by their colour.
class BoardingOdds : public Component {
 public:
  Ref<Object> Words;
  Ref<Label> Odds;
  Ref<SpriteRenderer> Sign;

  static void Fields(FieldList& f) {
    f.Content("Words", &BoardingOdds::Words);
    f.Content("Odds", &BoardingOdds::Odds);
    f.Content("Sign", &BoardingOdds::Sign);
  }

  void OnEnabled() override {
    sinceCount = Period;
    beside = {};
    // A ring that has only come round to her other side tells nothing new.
    for (const BoardingOdds& one : World::All<BoardingOdds>(Among::All)) {
      if (one.Owner().Parent() != Owner().Parent() || one.seenAt <= seenAt) continue;
      told = one.told;
      seenAt = one.seenAt;
    }
    constexpr double forgotten = 20;
    if (Time::Game() - seenAt > forgotten) told = {};
  }

  void OnFrame() override {
    seenAt = Time::Game();
    if (IsDue(sinceCount, Period)) {
      Ref<Ship> mine = B_Core::MyShip, other = Owner().Parent()->Get<Ship>();
      if (other == mine) other = mine->NearestEnemyShip;
      if (mine && other) Tell(*mine, *other);
    }
  }

  void OnLate() override {
    if (Ref<Camera> eye = Camera::Main()) KeepReadable(*eye);
  }

 private:
  enum class Fight { Unknown, Good, Hard, Lost };
  struct Told {
    Fight fight = Fight::Unknown;
    float seconds = 0;  // for which it was seen
  };
  static constexpr float Period = 0.5f;

  // Above the sign however steeply the captain looks down, from afar, too, and beside panels and sails.
  void KeepReadable(const Camera& eye) {
    constexpr float longEnough = 5, fades = 0.5f;
    if (told.seconds >= longEnough) return Words->SetLocalScale({});
    Odds->color.a = Clamp01((longEnough - told.seconds) / fades);
    constexpr float size = 0.0029f, belowHull = 14, farthest = 190, halfSign = 0.09f;
    const Vec3 sign = Sign->Owner().Position();
    Vec3 place = sign + eye.Owner().UpAxis() * halfSign, pixel = eye.WorldToScreen(place);
    Words->SetPosition(place);
    float high = std::max(pixel.z, 1.0f) * eye.HalfView().y;
    // Beyond the edge half a line would be left of it.
    bool isSeen = pixel.z > 0 && Rect{{}, Screen::Size()}.Contains({pixel.x, pixel.y});
    Words->SetLocalScale(Vec3{1, 1, 1} * (isSeen ? high * size : 0));
    if (!isSeen) return;
    Rect ink = KeptClear::InkOf(*Odds);
    ink.size.y += belowHull;
    const std::vector<Rect> panels = KeptClear::Of(KeptClear::Signs);
    std::vector<Rect> taken = panels;
    Vec2 half = Vec2{1, 1} * (halfSign * Screen::InterfaceSize().y / (2 * high));
    Vec3 middle = eye.WorldToScreen(sign);
    taken.push_back({Screen::ToUnits({middle.x, middle.y}) - half, half * 2});
    // Those of other ships that have found their places already.
    for (const BoardingOdds& other : World::All<BoardingOdds>()) {
      if (&other == this) break;
      taken.push_back(KeptClear::InkOf(*other.Odds));
    }
    for (const auto* ships : {&KeptClear::ships, &KeptClear::sails})
      taken.insert(taken.end(), ships->begin(), ships->end());
    std::optional<Vec2> step = KeptClear::StepAside(ink, beside, taken);
    beside = step.value_or(Vec2{});
    // Farther away, or beyond a panel, they would seem to speak of another ship.
    const Vec2 from = Screen::ToUnits({middle.x, middle.y}), way = ink.Center() + beside - from;
    auto liesBetween = [&](const Rect& panel) {
      return panel.Contains(from + way * 0.35f) || panel.Contains(from + way * 0.65f);
    };
    if (!step || beside.Length() > farthest || std::ranges::any_of(panels, liesBetween))
      return Words->SetLocalScale({});
    Words->SetPosition(place + eye.Owner().Rotation() * Vec3{beside.x, beside.y, 0} *
                                   (2 * high / Screen::InterfaceSize().y));
    if (Now::Clear()) told.seconds += Time::Frame();
  }

  void Tell(const Ship& mine, const Ship& other) {
    constexpr Color good{1, 0.83f, 0.36f}, hard{1, 0.6f, 0.22f}, lost{1, 0.36f, 0.28f};
    bool isLost = BoardingCrews::WouldBeat(mine, other), isHard = BoardingCrews::MightBeat(mine, other);
    bool areShaken = BoardingCrews::AreShaken(other);
    std::string words =
        V_Localization::GetTextLang(isLost   ? areShaken ? "boarding_lost_shaken" : "boarding_lost"
                                    : isHard ? areShaken ? "boarding_hard_shaken" : "boarding_hard"
                                    : BoardingCrews::AreWeary(mine) ? "boarding_weary"
                                    : areShaken                     ? "boarding_shaken"
                                                                    : "boarding_odds");
    words = FillPlaceholder(words, 0, ToText(BoardingCrews::PlayersMen(mine)));
    Odds->SetText(FillPlaceholder(words, 1, ToText(BoardingCrews::Enemies(other))));
    Odds->color = Sign->color = isLost ? lost : isHard ? hard : good;
    for (Color& step : Get<SeaMark>()->colors) step = Sign->color.WithAlpha(step.a);
    const Fight fight = isLost ? Fight::Lost : isHard ? Fight::Hard : Fight::Good;
    if (told.fight != fight) told = {fight};
  }

  Told told;
  double seenAt = 0;
  Vec2 beside;  // the ring, in interface units
  float sinceCount = 0;
};

// After the markers, beside which its words find their place.
static const ComponentClass<BoardingOdds> registered("BoardingOdds", 901);
