/*
 * Sizes a window to the groups it shows. For each axis Fit takes what Wish adds up and holds it
 * between minSize and the smaller of two limits: the parent's size and the chosen entry of
 * maxSizes. It runs on enabling and again on each late step, so a group that grows or shrinks is
 * followed without a call.
 */
#include "game/ui/mobile_layout_group_size_fitter.h"

#include <algorithm>

#include "engine/scene/fields.h"

static const ComponentClass<MobileLayoutGroupSizeFitter, UiPart> registered("MobileLayoutGroupSizeFitter");

// On both sides together, also for what stands out over the window's edge.
static constexpr float Margin = 54;

void MobileLayoutGroupSizeFitter::Fields(FieldList& f) {
  f.Content("layoutGroups", &MobileLayoutGroupSizeFitter::layoutGroups);
  f.Content("padding", &MobileLayoutGroupSizeFitter::padding);
  f.Content("minSize", &MobileLayoutGroupSizeFitter::minSize);
  f.Content("maxSizes", &MobileLayoutGroupSizeFitter::maxSizes);
  f.Content("CurrentMaxSize", &MobileLayoutGroupSizeFitter::CurrentMaxSize);
}

float MobileLayoutGroupSizeFitter::Wish(int axis) const {
  float wish = 0;
  for (const Ref<UiRect>& group : layoutGroups) {
    if (!group->Owner().IsActive()) continue;
    float own = group->PreferredSize(axis);
    // The groups stand one above the other: 300 and 200 wide need 300, but 300 and 200 high need
    // 500.
    wish = axis == 0 ? std::max(wish, own) : wish + own;
  }
  return wish + padding[axis];
}

void MobileLayoutGroupSizeFitter::Fit() const {
  Vec2 most = maxSizes[CurrentMaxSize], room = UiRect::Of(*Owner().Parent())->Size();
  // The width first: it decides how high the text is.
  for (int axis : {0, 1}) {
    float limit = room[axis] - Margin;
    if (most[axis] >= 0) limit = std::min(limit, most[axis]);
    // minSize wins over both limits. In a parent 1000 high, with -1 as the maximum and a wish of
    // 1200, the height is 946; a minSize of 960 would make it 960.
    Rectangle().SetSize(axis, std::max(std::min(Wish(axis), limit), minSize[axis]));
  }
}
