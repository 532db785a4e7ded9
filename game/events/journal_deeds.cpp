/*
 * Fills the page of deeds each time it is enabled. The saved statistics go in pairs into
 * translated sentences, and the five values of captainsStyle go into rings with a percentage. Both
 * tables in Statistic_Refresh are tied by their order to the numbers in the text keys, and to the
 * order of the labels and style lines that the scene binds.
 */
#include "engine/base/culture.h"
#include "engine/base/list.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/fields.h"
#include "game/core/extensions.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "game/ships/fighting_style.h"
#include "game/world/fog_of_war_system.h"

namespace {

// One of the captain's five styles of fighting: how much of it is his, and what it becomes.
class StyleLine : public UiPart {
 public:
  void Show(int number, int percent) const;

  static void Fields(FieldList& f);

 private:
  Ref<Image> Ring;
  Ref<Label> Percent, Title, Words;
  Ref<Object> Gift;  // the wreath of one that is whole
};

// The journal's last page: what he has done, and how he fights.
class JournalDeeds : public UiPart {
 public:
  void Statistic_Refresh() const;

  static void Fields(FieldList& f);
  void OnEnabled() override { Statistic_Refresh(); }

 private:
  List<Ref<Label>> Deed;  // two numbers on each
  List<Ref<StyleLine>> Style;
};

std::string InFigures(int number) { return Int32Extensions::ToStringWithThousands(number); }
std::string InPercent(int number) { return ToText(number) + Culture::device.percent; }

const ComponentClass<StyleLine, UiPart> styleRegistered("StyleLine");
const ComponentClass<JournalDeeds, UiPart> registered("JournalDeeds");

void StyleLine::Fields(FieldList& f) {
  f.Content("Ring", &StyleLine::Ring);
  f.Content("Percent", &StyleLine::Percent);
  f.Content("Title", &StyleLine::Title);
  f.Content("Words", &StyleLine::Words);
  f.Content("Gift", &StyleLine::Gift);
}

void StyleLine::Show(int number, int percent) const {
  // Number 0 reads Rep_0_title for the heading and Rep_0 for the words below it.
  std::string key = "Rep_" + ToText(number);
  Title->SetText(V_Localization::GetTextLang(key + "_title"));
  Words->SetText(TextFormatting::InInk(V_Localization::GetTextLang(key)));
  // The ring takes a share of one, so 45 percent gives 0.45. In whole numbers everything below 100
  // would become 0.
  Ring->fill = static_cast<float>(percent) / 100;
  Percent->SetText(InPercent(percent));
  Gift->SetActive(FightingStyle::IsGift(percent));
}

void JournalDeeds::Fields(FieldList& f) {
  f.Content("Deed", &JournalDeeds::Deed);
  f.Content("Style", &JournalDeeds::Style);
}

void JournalDeeds::Statistic_Refresh() const {
  const SaveDataStatistics& s = SavesManager::Statictics();
  int charted = RoundEven(FogOfWarSystem::Instance->CalculateOpennedPercentage());
  // The row is the number in the key: row 1 goes into deed_1. The loop below runs by the labels,
  // so there must not be more of them than rows.
  const std::string deeds[][2] = {
      {InFigures(s.distancePassed), InPercent(charted)},
      {InFigures(s.questsDone), InFigures(s.legendsDone)},
      {InFigures(s.totalGold), InFigures(s.totalTrade)},
      {InFigures(s.canonballsShoot), InPercent(s.CalculateStatMiss())},
      {InFigures(s.kills), InFigures(s.lose)},
      {InFigures(s.abordagesTotal), InFigures(s.abordagesFailed)},
      {InFigures(s.towersDestroyed), InFigures(s.monstersKilled)},
      {InFigures(s.timesEscaped), ""},
  };
  for (int line = 0; line < Deed.Count(); ++line) {
    std::string text = V_Localization::GetTextLang("deed_" + ToText(line));
    // The last row has just one number, and its second placeholder gets an empty text between the
    // colour tags.
    for (int i : {0, 1}) text = FillPlaceholder(text, i, "<color=#8A3A12>" + deeds[line][i] + "</color>");
    Deed[line]->SetText(TextFormatting::FormatGameText(text));
  }
  const FightingStyle& own = captainsStyle;
  // Rabbit stands before snake here, so Rep_3 has to be the text of the rabbit and Rep_4 that of
  // the snake.
  const int styles[] = {own.hawk, own.ram, own.spider, own.rabbit, own.snake};
  for (int i = 0; i < Style.Count(); ++i) Style[i]->Show(i, styles[i]);
}

}  // namespace
