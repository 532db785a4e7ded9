#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/scene/component.h"
#include "game/loc/game_language.h"

class Label;
struct CMD;
struct NewEvent;

// Says over a town what it is called, whose it is, what prices are like, and where else a damaged ship is
// mended when nobody does it here. It is always on: at sea it has nothing to say.
class TownPanel : public Component {
 public:
  // Of the step that describes a town: "All 25% cheaper". Empty where prices are the usual ones.
  static std::string PriceWords(const CMD& town);
  // Why it is cheap or dear for some days, which is the title of the script that made it so; or what a gold
  // rush wants there. Mostly empty.
  static std::string News(const NewEvent& town);
  // The town whose prices this script has changed for some days; mostly none.
  static std::shared_ptr<NewEvent> TownInNews(const NewEvent& script);

  static void Fields(FieldList& f);
  void OnLate() override;

 private:
  struct Sight {
    std::shared_ptr<NewEvent> town;
    bool hasMarket;
    GameLanguage language;
    int soldForRush;
    bool lacksRepair;

    bool operator==(const Sight&) const = default;
  };

  void Tell() const;
  static void TellPrices();

  Ref<Label> TownNews, RepairsElsewhere;
  std::optional<Sight> told;
  GameLanguage pricesIn{};
};
