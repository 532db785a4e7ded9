#pragma once

#include <optional>
#include <string>

#include "engine/base/list.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

class Camera;
class Canvas;
class CanvasGroup;
class Image;
class Label;
class Ship;
class Slider;
class UiRect;

// The sign over a ship: a ring in the colour of friend or foe, and above it a plaque with her name and what
// is left of sails, crew and hull. Its ship says what it shows, MarkerLayout where.
class SeaMarker : public Component {
 public:
  // Children of the sign's object. Others find them by their places, too.
  Ref<Object> Plate;  // behind the bars of a ship that has been spied out
  Ref<Slider> SailBar, CrewBar, HullBar;
  Ref<Image> Precision;  // fills while the player aims at her
  Ref<Object> WeakSign;  // the spyglass has found her weak areas
  Ref<Object> AllySign, QuestSign;
  Ref<Label> PlayerName;  // takes the title's place
  Ref<Image> Ring;
  Ref<Label> Title;     // the ship's class
  Ref<Label> Artefact;  // the one that she has just used
  Ref<Label> Fighters;  // the friends who fight her

  float height = 0;  // of the ring, above the ship's middle
  static float HeightOver(const Ship& ship);

  // Where it is seen, in interface units.
  struct Spot {
    Vec2 place;            // of the ring
    float depth = 0;       // along the view, in the world
    float size = 1;        // a share of the template's
    float alpha = 1;       // less at the end of sight
    float lift = 0;        // out of the way of nearer ones
    bool isOpen = true;    // else there is room only for the ring
    float waterline = 0;   // of the ship, below the place
    float masthead = 0;    // and her top, which may lie above it, and out of the picture
    bool isUnder = false;  // the plaque has found room only below that
    bool leaps = false;    // a panel has come over it: nobody would read it while it glides out from there
  };

  // Around ring and plaque.
  Rect AreaAt(const Spot& spot) const;
  // While the player aims at her.
  std::optional<Rect> SightAt(const Spot& spot) const;
  bool IsOpponents() const;
  bool HasGivenWay() const { return gaveWay; }
  float Lift() const { return lift; }
  bool IsUnder() const;
  // Her ship is in the picture, and no panel lies over her.
  bool IsShown() const { return isShown; }
  // Nearer ones have lower ranks, and lie in front.
  void ShowAt(const Spot& spot, const Camera& eye, int rank);
  void Hide();
  // Empty when none of his friends does.
  void ShowFighters(const std::string& line);
  // How far the player has aimed, and what chance that gives each ball; none once she has left his lane.
  void ShowAim(float share, std::optional<int> hitChance);

  static void Fields(FieldList& f);
  void OnCreated() override;

 private:
  void ShowHull() const;

  Ref<UiRect> Stem;    // from a lifted ring down to its ship
  Ref<Image> Unaimed;  // the dark rest of the ring that fills
  Ref<Label> Percent;
  Ref<CanvasGroup> sight;  // the ring that fills, and its number
  std::optional<int> shownChance;
  Ref<Canvas> canvas;
  Ref<CanvasGroup> whole;
  List<Ref<CanvasGroup>> plaque;

  Vec2 sightPlace;  // below the ring; it stays there when the plaque rises
  // These glide to what the spot says.
  float lift = 0, opening = 0;
  bool gaveWay = false, isShown = true;
};
