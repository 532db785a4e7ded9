#include "engine/picture/particles.h"
#include "engine/scene/fields.h"
#include "game/core/whereabouts.h"
#include "game/ships/pfx_officers.h"

namespace {

// The men among whom the player stands while he looks from his deck: some of the crew that others see there.
class WatchOnDeck : public Component {
 public:
  Ref<PFX_Officers> crew;

  static void Fields(FieldList& f) {
    f.Content("crew", &WatchOnDeck::crew);
    f.Game("men", &WatchOnDeck::men);
  }

  // One comes in a frame: more would hold it up.
  void OnFrame() override {
    const bool isAmong = Whereabouts::DeckView();
    const List<Vec3>& places = crew->Get<ParticleSystem>()->places;
    const int most = std::min(places.Count(), 14);
    if (isAmong && men.Count() < most) men.push_back(Bring(men.Count(), places));
    for (int i = 0; i < men.Count(); ++i)
      if (men[i])
        men[i]->SetActive(isAmong && static_cast<float>(i) < crew->PercentHP * static_cast<float>(most));
  }

 private:
  // Nobody stands in the player's way; the first place is that of the helmsman, and his own now.
  Ref<Object> Bring(int number, const List<Vec3>& places) const {
    constexpr float room = 0.22f;
    Vec3 place = places[number];
    bool isFree = (crew->Owner().ToWorld(place) - Owner().Position()).Length() > room;
    return isFree && !crew->hands.empty() ? crew->Bring(number, place, Owner()) : nullptr;
  }

  List<Ref<Object>> men;
};

const ComponentClass<WatchOnDeck> registered("WatchOnDeck");

}  // namespace
