#include "game/world/map_text.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <tuple>

#include "engine/base/text.h"
#include "engine/base/time.h"
#include "engine/interface/graphic.h"
#include "engine/picture/sprite_renderer.h"
#include "engine/scene/fields.h"
#include "engine/scene/world.h"
#include "game/loc/v_localization.h"
#include "game/world/chart_view.h"
#include "game/world/fog_of_war_system.h"
#include "game/world/name_on_map.h"
#include "game/world/sea_grid.h"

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
  strength = 0;
  hasRoom = false;
  sinceLook = std::numeric_limits<float>::infinity();
  std::string name = ToUpper(V_Localization::GetTextLang(LocaCode));
  std::string_view rest = name;
  for (const Ref<Object>& letter : Letters) {
    letter->SetActive(!rest.empty());
    if (rest.empty()) continue;
    std::string_view character = TextPrefix(rest, 1);
    rest.remove_prefix(character.size());
    Write(*letter, character);
  }
  MeasureLetters();
  Slide({});
}

// Between all letters is the same gap, be they wide or narrow; and where they are as wide as those of
// Japanese, the name takes more of its arc. However long it is in this language, its middle stays in its
// place.
void MapText::MeasureLetters() {
  constexpr float gap = 0.3f, narrowest = 0.25f;  // as shares of the font size
  float end = 0, fontSize = 1;
  places.clear();
  for (const Ref<Object>& letter : Letters) {
    if (!letter->IsActive()) break;
    const Label& glyph = *letter->Child("Glyph")->Get<Label>();
    fontSize = glyph.Format().size;
    const float room = std::max(glyph.PreferredWidth() / fontSize, narrowest) + gap;
    places.push_back(end + room / 2);
    end += room;
  }
  if (places.empty()) return;
  const float usual = std::abs(LettersAngleMul) * DegToRad * CentreOffset / (fontSize * CharSize);
  const float middle = (places.front() + places.back()) / 2;
  const float distance = std::min(usual, end / static_cast<float>(places.Count()));
  for (float& place : places) place = (place - middle) / distance;
}

// The middle of the arc stays in its place.
void MapText::Enlarge() {
  float letters = Letters[0]->Child("Glyph")->Get<Label>()->Format().size * CharSize;
  float size =
      std::max(1.0f, ChartView::SizeToRead(Owner().Parent()->Position() + Forward * CentreOffset) / letters);
  if (Owner().LocalScale().x == size) return;
  Owner().SetLocalScale({size, size, 1});
  Slide(here);
}

void MapText::OnLate() {
  constexpr float pace = 4, rest = 0.3f;  // of fading, in a second; and between two looks around
  Enlarge();
  sinceLook += Time::RealFrame();
  const bool isPlain = IsPlain(LettersAt(here));
  if (!isPlain && sinceLook > rest) {
    sinceLook = 0;
    goal = NearestPlainPlace();
  }
  // It fades away here, and comes again there, after whatever gives way to it.
  hasRoom = goal == here && isPlain;
  const float wanted = hasRoom && (strength > 0 || !IsStillCovered()) ? 1 : 0,
              step = pace * Time::RealFrame();
  strength = Clamp(wanted, strength - step, strength + step);
  for (const Ref<Object>& letter : Letters) {
    letter->Child("Glyph")->Get<Label>()->color.a = ink.a * strength;
    letter->Child("Shadow")->Get<Label>()->color.a = paper.a * strength;
  }
  if (strength <= 0 && goal != here) Slide(goal);
}

void MapText::Slide(const Place& place) {
  here = goal = place;
  Owner().SetLocalPosition({0, CentreOffset * (1 - Owner().LocalScale().x) + here.north, 0});
  Owner().SetLocalEuler({0, 0, wholeWordRot + here.angle});
  for (int i = 0; i < places.Count(); ++i)
    Letters[i]->SetLocalEuler({0, 0, LettersAngleMul * here.spread * places[i]});
}

// It comes as near to its own as it can, and waits here while there is none.
MapText::Place MapText::NearestPlainPlace() const {
  constexpr int farthest = 7;  // letters
  const float line = 2 * Room();
  for (int letters = 0; letters <= farthest; ++letters)
    for (float spread : {1.0f, 0.9f, 0.8f})
      for (float north : {0.0f, line, -line})
        for (float side : {1.0f, -1.0f}) {
          const Place place{side * static_cast<float>(letters) * LettersAngleMul, spread, north};
          if (IsPlain(LettersAt(place))) return place;
        }
  return here;
}

List<Rect> MapText::Written() const {
  const Vec2 half = Vec2{1, 1} * (Room() / 2);
  List<Rect> letters;
  for (Vec2 middle : LettersAt(here)) letters.push_back({middle - half, half * 2});
  return letters;
}

List<Vec2> MapText::LettersAt(const Place& place) const {
  const Vec3 centre = Owner().Position();
  List<Vec2> spots;
  for (const Ref<Object>& letter : Letters) {
    if (!letter->IsActive()) break;
    const float fromMiddle = LettersAngleMul * places[spots.Count()];
    const float turn = (place.angle - here.angle + (place.spread - here.spread) * fromMiddle) * DegToRad;
    const float across = std::cos(turn), along = std::sin(turn);
    const Vec3 way = letter->Child("Glyph")->Position() - centre;
    spots.push_back({centre.x + way.x * across - way.z * along,
                     centre.z + way.x * along + way.z * across + place.north - here.north});
  }
  return spots;
}

float MapText::Room() const {
  return Letters[0]->Child("Glyph")->Get<Label>()->Format().size * CharSize * 0.7f * Owner().LocalScale().x;
}

bool MapText::IsPlain(const List<Vec2>& letters) const {
  constexpr Vec2 edges{2.2f, 1.06f};  // of the chart
  const float room = Room();
  bool isOnChart = std::ranges::all_of(
      letters, [&](Vec2 place) { return std::abs(place.x) < edges.x && std::abs(place.y) < edges.y; });
  return isOnChart && !IsAdrift(letters) && ChartView::AreSeen(letters, room / 2) &&
         !ChartView::IsCrossed(letters, 0.6f * room) && !IsWrittenOver(letters, room) &&
         !IsDrawnOver(letters) &&
         std::ranges::none_of(ChartView::RoomAt(letters), [&](float left) { return left < room / 2; });
}

// What names land stays there, and what names a sea on its water: no more of it than at home lies on the
// other one, as far as he has seen that.
bool MapText::IsAdrift(const List<Vec2>& letters) const {
  constexpr float few = 0.1f;
  auto isWater = [](Vec2 place) { return SeaGrid::IsWater(SeaGrid::Of({place.x, 0, place.y})); };
  const Vec3 home = Owner().Parent()->Position() + Forward * CentreOffset;
  const bool isSea = isWater({home.x, home.z});
  auto isOff = [&](Vec2 place) { return isWater(place) != isSea; };
  auto isSeenOff = [&](Vec2 place) {
    return isOff(place) &&
           FogOfWarSystem::Instance->GetVisibility({place.x, 0, place.y}) == FogVisibility::Visible;
  };
  const auto most = std::ranges::count_if(LettersAt({}), isOff);
  return static_cast<float>(std::ranges::count_if(letters, isSeenOff) - most) >
         few * static_cast<float>(letters.Count());
}

// By the rose or a beast on its sheet.
bool MapText::IsDrawnOver(const List<Vec2>& letters) const {
  constexpr float inked = 0.42f;  // of the drawing's size
  const Object& sheet = *Owner().Parent()->Parent();
  return std::ranges::any_of(sheet.GetAllBelow<SpriteRenderer>(), [&](const Ref<SpriteRenderer>& drawing) {
    const Vec3 middle = drawing->Owner().Position();
    const float reach = inked * drawing->Owner().LocalScale().x;
    return drawing->color.a > 0 && std::ranges::any_of(letters, [&](Vec2 place) {
             return (place - Vec2{middle.x, middle.z}).Length() < reach;
           });
  });
}

// Two names on one line read as one.
static constexpr float InLine = 2.5f;

bool MapText::Meets(const List<Vec2>& places, float room) const {
  const float near = room + Room();
  return std::ranges::any_of(LettersAt(here), [&](Vec2 letter) {
    return std::ranges::any_of(places, [&](Vec2 place) {
      return Vec2{(place.x - letter.x) / InLine, place.y - letter.y}.Length() < near;
    });
  });
}

// By the name of a harbour, or by another word that was made before.
bool MapText::IsWrittenOver(const List<Vec2>& places, float room) const {
  const Vec2 apart{InLine * room, room};
  for (const Rect& name : NameOnMap::Written()) {
    const Rect area{name.min - apart, name.size + apart * 2};
    if (std::ranges::any_of(places, [&](Vec2 place) { return area.Contains(place); })) return true;
  }
  for (const MapText& other : World::All<MapText>()) {
    if (&other == this) break;
    // Whoever finds no place keeps none free.
    const bool keepsPlace = other.strength > 0 || other.hasRoom || other.goal != other.here;
    if (keepsPlace && other.Meets(places, room)) return true;
  }
  return false;
}

// By a word that was made later, and fades away.
bool MapText::IsStillCovered() const {
  const List<Vec2> letters = LettersAt(here);
  for (const MapText& other : World::All<MapText>())
    if (&other != this && other.strength > 0 && other.Meets(letters, Room())) return true;
  return false;
}

void MapText::Write(Object& letter, std::string_view character) const {
  for (auto [name, shift, color] : {std::tuple{"Shadow", BoldOffset, paper}, {"Glyph", 0.0f, ink}}) {
    Ref<Object> glyph = letter.Child(name);
    glyph->SetLocalPosition({shift, CentreOffset, 0});
    glyph->SetLocalScale({CharSize, CharSize, 1});
    glyph->Get<Label>()->SetText(character);
    glyph->Get<Label>()->color = color;
  }
}
