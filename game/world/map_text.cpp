#include "game/world/map_text.h"

#include <algorithm>
#include <tuple>

#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/loc/v_localization.h"
#include "game/world/chart_view.h"
#include "game/world/name_on_map.h"

static const ComponentClass<MapText> registered("MapText");

void MapText::Fields(FieldList& f) {
  f.Content("LocaCode", &MapText::LocaCode);
  f.Content("Letters", &MapText::Letters);
  f.Content("CentreOffset", &MapText::CentreOffset);
  f.Content("LettersAngleMul", &MapText::LettersAngleMul);
  f.Content("wholeWordRot", &MapText::wholeWordRot);
  f.Content("CharSize", &MapText::CharSize);
  f.Content("BoldOffset", &MapText::BoldOffset);
  f.Content("ink", &MapText::ink);
  f.Content("paper", &MapText::paper);
}

void MapText::OnEnabled() {
  Owner().SetLocalEuler({0, 0, wholeWordRot});
  std::string name = V_Localization::GetTextLang(LocaCode);
  std::string_view rest = name;
  // However long it is in this language, its middle stays in its place.
  float middle = static_cast<float>(TextLength(name) - 1) / 2;
  for (int i = 0; i < Letters.Count(); ++i) {
    Letters[i]->SetActive(!rest.empty());
    if (rest.empty()) continue;
    std::string_view character = TextPrefix(rest, 1);
    rest.remove_prefix(character.size());
    Letters[i]->SetLocalEuler({0, 0, LettersAngleMul * (static_cast<float>(i) - middle)});
    Write(*Letters[i], character);
  }
}

// The middle of the arc stays in its place.
void MapText::Enlarge() {
  float letters = Letters[0]->Child("Glyph")->Get<Label>()->Format().size * CharSize;
  float size =
      std::max(1.0f, ChartView::SizeToRead(Owner().Parent()->Position() + Forward * CentreOffset) / letters);
  if (Owner().LocalScale().x == size) return;
  Owner().SetLocalScale({size, size, 1});
  Owner().SetLocalPosition({0, CentreOffset * (1 - size), 0});
}

void MapText::OnLate() {
  Enlarge();
  const float letterRoom = Letters[0]->Child("Glyph")->Get<Label>()->Format().size * CharSize * 0.7f;
  constexpr float faint = 0.34f, pale = 0.55f, softness = 0.04f;

  List<Vec2> places;
  for (const Ref<Object>& letter : Letters) {
    if (!letter->IsActive()) break;
    Vec3 place = letter->Child("Glyph")->Position();
    places.push_back({place.x, place.z});
  }
  const List<float> rooms = ChartView::RoomAt(places);
  const List<Rect> names = NameOnMap::Written();
  const Vec2 room = Vec2{letterRoom, letterRoom} * Owner().LocalScale().x;
  List<float> strengths;
  for (int i = 0; i < places.Count(); ++i) {
    bool isFree = std::ranges::none_of(names, [&](const Rect& name) {
      return Rect{name.min - room, name.size + room * 2}.Contains(places[i]);
    });
    strengths.push_back(std::max(faint, isFree ? Clamp01(rooms[i] / softness) : 0));
  }
  // The others step back with the faintest, or the word would seem to have holes.
  const float most = strengths.empty() ? 1 : std::max(pale, *std::ranges::min_element(strengths));
  for (int i = 0; i < strengths.Count(); ++i) {
    float strength = std::min(strengths[i], most);
    Letters[i]->Child("Glyph")->Get<Label>()->color.a = ink.a * strength;
    Letters[i]->Child("Shadow")->Get<Label>()->color.a = paper.a * strength;
  }
}

void MapText::Write(Object& letter, std::string_view character) const {
  for (auto [name, aside, color] : {std::tuple{"Shadow", BoldOffset, paper}, {"Glyph", 0.0f, ink}}) {
    Ref<Object> glyph = letter.Child(name);
    glyph->SetLocalPosition({aside, CentreOffset, 0});
    glyph->SetLocalScale({CharSize, CharSize, 1});
    glyph->Get<Label>()->SetText(character);
    glyph->Get<Label>()->color = color;
  }
}
