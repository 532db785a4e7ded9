#include "game/ui/hud/piastres_counter_animator.h"

#include <algorithm>
#include <cmath>

#include "engine/base/time.h"
#include "engine/interface/canvas.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/core/chance.h"
#include "game/core/extensions.h"
#include "game/core/now.h"
#include "game/shop/shop_dialog_new.h"
#include "game/ui/v_message.h"

static const ComponentClass<PiastresCounterAnimator, UiPart> registered("PiastresCounterAnimator");

using Counter = PiastresCounterAnimator;

// Seconds.
static constexpr float RollTime = 1, FlyTime = 0.45f, FlyStagger = 0.09f, BounceTime = 0.42f,
                       AmountTime = 1.4f;

// How wide a coin looks that turns once around.
static float Turned(float t) { return std::cos(2 * Pi * t); }

void Counter::Fields(FieldList& f) {
  f.Content("coinsIcon", &Counter::coinsIcon);
  f.Content("Shine", &Counter::Shine);
  f.Content("FlyCoin", &Counter::FlyCoin);
  f.Content("CoinsAmount", &Counter::CoinsAmount);
}

void Counter::OnCreated() {
  instance = this;
  flights.resize(FlyCoin.size());
}

bool Counter::SetValue(int gold) {
  if (!instance) return false;
  instance->target = gold;
  // Another game has been loaded, or nobody can see it run.
  if (instance->shown < 0 || !Now::Clear()) instance->Show(gold);
  return true;
}

void Counter::Show(int gold) {
  goal = shown = gold;
  rollT = 1;
  Get<Label>()->SetText(Int32Extensions::ToStringWithThousands(gold));
}

// What was lost out of sight is not worth a show.
void Counter::OnEnabled() {
  if (target < shown) Show(target);
}

void Counter::OnFrame() {
  // What the store asks is read alone, until gold comes.
  const bool isInFront = ShopDialogNew::IsShopActive() && (amountT < 1 || !V_Message::singletone->IsOpened());
  Owner().GetAbove<Canvas>()->SetOwnOrder(isInFront);
  if (target != goal) Begin();
  // After a frame that took long it goes on where it was.
  float seconds = std::min(Time::RealFrame(), 0.05f);
  Roll(seconds);
  Fly(seconds);
  Bounce(seconds);
  FadeAmount(seconds);
}

void Counter::Begin() {
  if (target > goal) {
    gained = CappedSum(target - goal, amountT < 1 ? gained : 0);
    CoinsAmount->SetText("+" + Int32Extensions::ToStringWithThousands(gained));
    amountT = 0;
    Launch(target - goal);
  }
  from = shown;
  goal = target;
  rollT = 0;
}

// From where the gain is written. Coins of the last one may still be in the air.
void Counter::Launch(int gold) {
  constexpr float step = 10;
  int waiting = std::clamp(static_cast<int>(std::log10(gold)), 3, 5);
  Vec2 place = CoinsAmount->Rectangle().AreaIn(coinsIcon->Owner()).Center();
  float delay = 0;
  for (Flight& flight : flights) {
    if (flight.t < 1 || waiting-- <= 0) continue;
    flight = {place + Vec2{0, Chance::show.Range(-4.0f, 4.0f)}, -delay / FlyTime};
    place.x += step;
    delay += FlyStagger;
  }
}

void Counter::Roll(float seconds) {
  if (rollT >= 1) return;
  rollT = std::min(rollT + seconds / RollTime, 1.0f);
  double left = 1 - rollT;
  shown = goal - static_cast<int>((goal - from) * left * left);
  Get<Label>()->SetText(Int32Extensions::ToStringWithThousands(shown));
}

// In an arc, and smaller the nearer they are.
void Counter::Fly(float seconds) {
  constexpr float arc = 10;
  for (int index = 0; index < flights.Count(); ++index) {
    Flight& flight = flights[index];
    if (flight.t >= 1) continue;
    flight.t = std::min(flight.t + seconds / FlyTime, 1.0f);
    if (flight.t >= 1 && bounceT >= 1) bounceT = 0;

    Image& coin = *FlyCoin[index];
    float t = std::max(flight.t, 0.0f), scale = 1 - 0.45f * t * t;
    coin.Owner().SetActive(flight.t > 0 && flight.t < 1);
    coin.Owner().SetLocalScale({scale * Turned(t), scale, 1});
    coin.Rectangle().SetAnchoredPosition(flight.from * (1 - t * t) + Vec2{0, arc * std::sin(Pi * t)});
    coin.color.a = std::min((1 - t) * 4, 1.0f);
  }
}

void Counter::Bounce(float seconds) {
  if (bounceT >= 1) return;
  bounceT = std::min(bounceT + seconds / BounceTime, 1.0f);
  float height = std::sin(Pi * bounceT), scale = 1 + 0.22f * height;
  coinsIcon->Owner().SetLocalScale({scale * Turned(bounceT), scale, 1});
  Shine->color.a = height;
}

void Counter::FadeAmount(float seconds) {
  if (amountT >= 1) return;
  constexpr float way = 6, fades = 0.6f;
  amountT = std::min(amountT + seconds / AmountTime, 1.0f);
  CoinsAmount->color.a = std::min((1 - amountT) / (1 - fades), 1.0f);
  CoinsAmount->Rectangle().SetAnchoredPosition({0, -way * amountT});
}
