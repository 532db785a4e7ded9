#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <vector>

#include "bench/best.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/interface/scroll_view.h"
#include "engine/picture/ahead.h"
#include "engine/picture/camera.h"
#include "engine/picture/gl.h"
#include "engine/picture/parcel.h"
#include "engine/picture/picture.h"
#include "engine/picture/window.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/catalogue/towar_list_load.h"
#include "game/ships/b_core.h"
#include "game/ships/ship_state.h"

// What new things cost the main thread in the frame that takes longest, while all hulls come into sight, and
// a list of all goods opens and is moved from its top to its end. Drawing itself is left out: a software
// renderer's first picture of a thing costs far more than reading it.

namespace {

constexpr int Runs = 5, Hulls = 14;

// By the number of the frame, of the best run.
class Frames {
 public:
  void Begin() { next = 0; }
  // What is read while it is drawn is counted, and costs as much as an icon.
  void Play(int count, double icon) {
    while (count-- > 0) {
      double time = Milliseconds([] {
        Frame();
        Ahead::Deliver();
      });
      int late = Parcel::LateCount();
      Picture::Draw();
      late = Parcel::LateCount() - late;
      if (next == best.size()) best.push_back({1e9, 0});
      best[next] = std::min(best[next], {time + late * icon, late});
      ++next;
    }
  }
  void Report(const char* what) const {
    int late = 0;
    for (const Cost& cost : best) late += cost.late;
    auto worst = std::max_element(best.begin(), best.end());
    std::printf("%-28s %.2f ms at most (frame %d of %d), %d read while they were drawn\n", what, worst->time,
                static_cast<int>(worst - best.begin()), static_cast<int>(best.size()), late);
  }

 private:
  struct Cost {
    double time;
    int late;
    auto operator<=>(const Cost&) const = default;
  };
  std::vector<Cost> best;
  size_t next = 0;
};

Ref<Object> Add(const char* thing, Ref<Object> parent = {}) {
  return World::Copy(*Assets::Load<Template>(thing), parent);
}

Ref<Object> MakeGoodsList(Ref<Object> screen) {
  Ref<Object> list = Add("list", screen);
  list->SetActive(false);
  for (const Tovar& goods : TowarListLoad::singletone->Tovars) {
    Ref<Object> icon = Add("row", list->Get<ScrollView>()->Content()->Owner())->Child("Icon");
    icon->SetActive(true);
    icon->Get<Image>()->SetSprite(goods.spriteIcon);
  }
  return list;
}

void MeasureRun(Frames& hulls, Frames& goods, double icon) {
  for (const char* part : {"Game/catalogue", "evening-sea"}) Add(part);
  Ref<Object> screen = Add("screen"), list = MakeGoodsList(screen);
  // A game has a window and a ship from the start, and with them all that windows and ships share.
  Add("small-button", screen);
  Add("Ships/Rank1")->SetActive(false);
  Frames start;
  start.Play(30, icon);

  hulls.Begin();
  for (int hull = 0; hull < Hulls; ++hull) Ahead::Ask(B_Core::LoadShip(hull));
  hulls.Play(30, icon);
  for (int hull = 0; hull < Hulls; ++hull) {
    Vec3 place =
        Camera::Main()->Owner().ToWorld({static_cast<float>(hull % 5 - 2), 0, static_cast<float>(5 + hull)});
    StateOf(*World::Copy(*B_Core::LoadShip(hull), Pose{{place.x, 0, place.z}}))->SetEnabled(false);
    hulls.Play(2, icon);
  }
  hulls.Play(20, icon);

  goods.Begin();
  list->SetActive(true);
  goods.Play(10, icon);
  for (float place = 1; place > 0; place -= 0.01f) {
    list->Get<ScrollView>()->SetVerticalPosition(place);
    goods.Play(1, icon);
  }
  Engine::Reset();
  Assets::Release();
}

double CostOfIcon() {
  Asset<Texture> icon = Assets::Load<Texture>("Items/Amber");
  return Best(10, [&] {
    CardTexture::Of(icon);
    Ahead::LetGo(-1);
  });
}

}  // namespace

int main() {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  Window::SetSize(640, 360);
  Window::SetSyncInterval(0);
  if (!Window::Open("bench")) return 1;
  double icon = CostOfIcon();
  std::printf("an icon, read at once: %.2f ms\n", icon);
  Frames hulls, goods;
  for (int run = 0; run < Runs; ++run) MeasureRun(hulls, goods, icon);
  hulls.Report("fourteen hulls appear:");
  goods.Report("a list of all goods passes by:");
  Window::Close();
}
