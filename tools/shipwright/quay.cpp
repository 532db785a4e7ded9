// What stands around a captain who talks on a quay. He is 0.06 high.

#include "tools/shipwright/props.h"

namespace {

const Color timber{0.34f, 0.22f, 0.13f}, iron{0.16f, 0.15f, 0.17f}, flame{1.0f, 0.55f, 0.20f},
    hemp{0.70f, 0.58f, 0.40f};

// The lantern stands on it: whoever talks before the post would wear one that hung from an arm.
void LampPost(Draft& model) {
  Part& post = model.Add("Post");
  constexpr float height = 0.07f;
  post.Pole({}, Up * height, 0.0032f, 0.0026f, 6, timber);
  post.Box(Up * 0.002f, {0.012f, 0.006f, 0.012f}, Darker(timber, 0.8f));
  for (int i = 0; i < 4; ++i) {
    Vec3 out = Quat::Yaw(static_cast<float>(i) * 90 + 45) * Forward;
    post.Pole(Up * (height - 0.006f) + out * 0.002f, Up * height + out * 0.0048f, 0.0006f, 0.0006f, 4, iron);
  }

  Vec3 low = Up * (height + 0.0015f), top = low + Up * 0.0125f;
  post.Pole(top + Up * 0.0036f, top + Up * 0.0062f, 0.001f, 0.0006f, 6, iron);
  post.Pole(top, top + Up * 0.0042f, 0.0066f, 0.001f, 6, iron);
  post.Pole(low - Up * 0.0015f, low, 0.0052f, 0.0052f, 6, iron);
  for (int i = 0; i < 6; ++i) {
    Vec3 out = Quat::Yaw(static_cast<float>(i) * 60) * Forward;
    post.Pole(low + out * 0.0042f, top + out * 0.0056f, 0.0004f, 0.0004f, 4, iron);
  }
  model.Add("Glass", "lantern").Pole(low, top, 0.0036f, 0.005f, 6, flame);
}

// Little flags on a line that sags between two points, 0.2 apart.
void Pennants(Draft& model) {
  Part& part = model.Add("Pennants", "leaf");
  const Color colors[] = {
      {0.80f, 0.18f, 0.14f}, {0.95f, 0.90f, 0.78f}, {0.16f, 0.42f, 0.60f}, {0.96f, 0.72f, 0.22f}};
  constexpr int count = 16;
  auto knot = [](int i) {
    float along = Share(i, count) * 2 - 1;
    return Vec3{along * 0.1f, (along * along - 1) * 0.016f, 0};
  };
  for (int i = 0; i < count; ++i) {
    Vec3 from = knot(i), to = knot(i + 1), way = to - from;
    part.Rope(from, to, 0.0003f, hemp);
    Corner flag[] = {{from + way * 0.12f},
                     {to - way * 0.12f},
                     {(from + to) * 0.5f - Vec3{0, 0.0105f, i % 2 ? 0.002f : -0.002f}}};
    part.Sheet(flag, colors[i % 4]);
  }
}

// They hang between two posts, where nothing else would hold them.
void Festoon(Draft& model) {
  Pennants(model);
  Part& posts = model.Add("Posts");
  for (float x : {-0.1f, 0.1f}) {
    posts.Pole({x, -0.16f, 0}, {x, 0.012f, 0}, 0.0028f, 0.002f, 5, timber);
    posts.Pole({x, 0.012f, 0}, {x, 0.019f, 0}, 0.004f, 0.001f, 5, flame);
  }
}

const PropList props{{"lamp-post", LampPost}, {"pennants", Pennants}, {"festoon", Festoon}};

}  // namespace
