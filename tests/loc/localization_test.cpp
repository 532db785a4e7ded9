/*
 * Checks how keys become texts in the chosen language, and what the word filter does to names. The
 * fixture writes its own tables, a template and a scene whose labels hold keys. Opening that scene
 * brings up V_Localization, which translates the labels, and SetLang then changes them while they
 * live. A label follows its key until code writes another text into it. The filter tests stand
 * outside the fixture, and the last of them reads the game's own tables.
 */
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "game/core/extensions.h"
#include "game/core/log.h"
#include "game/loc/v_load_text.h"
#include "game/loc/v_loca_holder.h"
#include "game/loc/v_localization.h"
#include "game/save/saves_manager.h"
#include "tests/content/folder.h"
#include "tests/core/frames_test.h"

namespace {

using Loc = V_Localization;
using enum GameLanguage;

// Stands in the order of GameLanguage, because the tests use the language's number as the index.
const List<std::string> ship = {"Ship", "Корабль", "Schiff", "Navire", "船只", "Barco", "船"};

// A line in which each language says the same, with its number behind it.
std::string Line(std::string key, const std::string& text) {
  // Line("gold", "Gold") gives gold, Gold0, Gold1 and so on, with tabs between them, so a text
  // shows which language it came from.
  for (int language = 0; language < LanguageCount; ++language) key += "\t" + text + ToText(language);
  return key + "\n";
}

class LocalizationTest : public FramesTest {
 protected:
  LocalizationTest() {
    // Each table has to exist, if only empty, or loading would report it as missing.
    for (const std::string table : Loc::LocalizationFilenames) content.Write("texts/" + table + ".txt", "");
    std::string ships = "Ship_Word";
    for (const std::string& word : ship) ships += "\t" + word;
    // The mark at the start of the file and the return at the end of its first line must not
    // become part of the key or of the last word. The key is written Ship_Word here and ship_word
    // in the scene, so case must not matter either.
    content.Write("texts/localization_Sys.txt", "\xEF\xBB\xBF" + ships + "\r\n" + Line("gold", "Gold") +
                                                    Line("x2", "twice") + Line("two", "a#b"));
    content.Write("templates/card.xml", R"(<object><Label text="gold"/></object>)");
    content.Write("scenes/main.txt", "Port");
    content.Write("scenes/Port.xml", R"(<scene>
      <object name="Early"><Label text="ship_word"/></object>
      <object><V_Localization/></object>
      <object name="Loud"><Label text="ship_word^"/></object>
      <object name="Hidden" active="false"><Label text="ship_word"/></object>
      <object name="Named"><Label text="the title"/><V_locaHolder LocaLink="ship_word"/></object>
      <object name="Missing"><Label text="No_Key #1"/></object>
      <object name="Short"><Label text="x2"/></object>
      <object name="Lines"><Label text="two"/></object>
    </scene>)");
  }
  ~LocalizationTest() override { Engine::Reset(); }

  static void OpenPort() {
    Scenes::Open("Port");
    Frames(1);
  }
  static Label& LabelOf(std::string_view name) {
    // Labels that are switched off count too, or "Hidden" would not be found.
    for (Label& label : World::All<Label>(Among::All))
      if (label.Owner().Name() == name) return label;
    throw GameError("there is no such label");
  }
  static const std::string& Text(std::string_view name) { return LabelOf(name).Text(); }
  static Ref<Label> NewCard(Ref<Object> parent = {}) {
    return World::Copy(*Assets::Load<Template>("card"), parent)->Get<Label>();
  }

  ContentFolder content;
};

}  // namespace

TEST_F(LocalizationTest, BadLinesAreToldOfAndPassedOver) {
  // One line has six texts instead of seven, one is empty, one has no key, one repeats a key in
  // capitals, and the last has seven empty texts and a note behind them. Only the first and the
  // repeated one are reported.
  content.Write("texts/localization_Tov.txt", "few\t1\t2\t3\t4\t5\t6\n\n" + Line("", "nameless") +
                                                  Line("GOLD", "Second") + "gaps\t\t\t\t\t\t\t\tnote\n");
  content.Write("texts/localization_Tutorial.txt", Line("lesson", "a#b"));
  std::filesystem::remove(Assets::Root() + "texts/localization_DLC.txt");
  List<std::string> errors;
  EngineLog::SetListener(
      [&](std::string_view text, std::string_view, EngineLog::Kind) { errors.emplace_back(text); });
  Log::SetupLogger("std", "");
  Loc::LoadLanguages(false);
  // The second call must not report anything again.
  Loc::LoadLanguages(false);
  // The listener writes into a local list, so it has to go before that list does.
  EngineLog::SetListener({});

  EXPECT_EQ(
      errors,
      (List<std::string>{
          "[std]E  file: localization_Tov; errorString: few\t1\t2\t3\t4\t5\t6",
          "Dublicate localization text: gold, file=localization_Tov_KEY, oldValue=Gold0, newValue=Second0",
          "no such file: localization_DLC"}));
  // A key without a line comes back just as it was asked for, "Few" with its capital, and not as
  // the fallback. An empty text is a text and stays empty. Of the repeated key the first line
  // holds.
  for (auto [key, text] : {std::pair("SHIP_word", "Ship"),
                           {"gold", "Gold0"},
                           {"Few", "Few"},
                           {"", ""},
                           {"gaps", ""},
                           {"lesson", "a\nb0"},
                           {"two", "a#b0"}})
    EXPECT_EQ(Loc::GetTextLang(key, "other"), text) << key;
  // A number that is no language makes the fallback come back.
  Loc::SetLang(GameLanguage(-1));
  EXPECT_EQ(Loc::GetTextLang("gold", "other"), "other");
}

TEST_F(LocalizationTest, LinesLoseTheirReturns) {
  // Returns go wherever they stand in a line, while the space at its end and the empty line stay.
  content.Write("tables/goods.txt", "\ra#b \r\r\n\r\nc");
  EXPECT_EQ(V_LoadText::LoadTextToArray("goods", true), (List<std::string>{"a\nb ", "", "c"}));
}

TEST_F(LocalizationTest, ALiveSceneFollowsAllSevenLanguages) {
  OpenPort();
  EXPECT_EQ(Text("Early"), "Ship");
  Object::Create("Saves")->Add<SavesManager>();
  std::string heard;
  // The listener reads a label, so the labels must have their new text before the event is raised.
  // It is raised even for language 0, which is already the current one.
  Loc::LanguageChanged.Add(SavesManager::Instance, [&] { heard = Text("Early"); });
  for (int language = 0; language < LanguageCount; ++language) {
    Loc::SetLang(GameLanguage(language));
    for (const char* label : {"Early", "Hidden", "Named"}) EXPECT_EQ(Text(label), ship[language]) << label;
    EXPECT_EQ(Text("Loud"), ToUpper(ship[language]));
    EXPECT_EQ(Text("Lines"), "a\nb" + ToText(language));
    EXPECT_EQ(Text("Missing"), "No_Key #1");
    EXPECT_EQ(Text("Short"), "x2");
    // The string holds the decimal sign of each language by its number: a point for 0, 4 and 6, a
    // comma for the others.
    EXPECT_EQ(TextFormatting::Tenths(0.5f, false), std::string("0") + ".,,,.,."[language] + "5");
    EXPECT_EQ(heard, ship[language]);
    EXPECT_EQ(SavesManager::Instance->Settings().language, GameLanguage(language));
  }
}

TEST_F(LocalizationTest, WhatAppearsLaterIsTranslatedAtOnce) {
  OpenPort();
  Loc::SetLang(German);
  Ref<Label> card = NewCard();
  EXPECT_EQ(card->Text(), "Gold2");
  // The copy is made from a label that already shows "Gold2" and must still know its key.
  Ref<Label> copy = World::Copy(card->Owner())->Get<Label>();
  Loc::SetLang(French);
  EXPECT_EQ(copy->Text(), "Gold3");

  OpenPort();
  LabelOf("Hidden").Owner().SetActive(true);
  EXPECT_EQ(Text("Early") + Text("Hidden"), "NavireNavire");
}

TEST_F(LocalizationTest, WhatCodeWritesIsLeftAlone) {
  OpenPort();
  // A captain may call himself like a key.
  Ref<Object> window = Object::Create("Window");
  // The text is written while the window is off, so the label first becomes active with a key's
  // name in it that is not meant as a key.
  window->SetActive(false);
  Ref<Label> name = NewCard(window);
  name->SetText("gold");
  window->SetActive(true);
  Ref<Label> copy = World::Copy(name->Owner())->Get<Label>();
  LabelOf("Named").SetText("1 000");
  Loc::SetLang(Spanish);
  EXPECT_EQ(name->Text() + copy->Text(), "goldgold");
  EXPECT_EQ(Text("Named"), "1 000");

  Loc::ChangeLocaHolder(*name, "ship_word");
  EXPECT_EQ(name->Text(), "Barco");
  // What is written here is just what its key gives in Spanish, so the label follows that key
  // again.
  LabelOf("Named").SetText(Loc::GetTextLang("ship_word"));
  Loc::SetLang(Russian);
  EXPECT_EQ(name->Text(), "Корабль");
  EXPECT_EQ(Text("Named"), "Корабль") << "it has its own text back";
}

TEST(WordFilter, LeavesDecentNamesAsTheyAre) {
  // Some of these have a listed word inside a longer one, which must not count. Capitals stay as
  // well.
  for (const char* name :
       {"Anne Bonny", "Капитан корабля", "郑一嫂", "Yamashita", "Hancock", "Хлебанов", "", "Saltwater Jack",
        "Rammsporn", "Подстрахуй меня", "Scunthorpe", "Pornic", "Скипидар", "Awww..."})
    EXPECT_EQ(Loc::AntiBlackword(name), name);
  // Here the name comes back in small letters and with spaces for underscores, even where no word
  // was replaced. Letters of the same script around a word protect it, Chinese signs do not.
  for (auto [name, filtered] : {std::pair("Black_Bart", "black bart"),
                                {"Cpt FUCKfuck", "cpt flowerflower"},
                                {"Oh shit! Shit", "oh flower! flower"},
                                {"你Shit你", "你flower你"},
                                {"Сам МУДАК", "сам цветочек"}})
    EXPECT_EQ(Loc::AntiBlackword(name), filtered);
}

TEST(WordFilter, LeavesWhatTheGameSaysInAnyLanguage) {
  for (const std::string table : Loc::LocalizationFilenames) {
    // The filter changes capitals and underscores itself, so both are evened out first and only
    // replaced words can make a difference.
    std::string texts = ReplaceAll(ToLower(Assets::Load<TextFile>(table)->text), "_", " ");
    List<std::string> lines = SplitLines(texts), left = SplitLines(Loc::AntiBlackword(texts));
    for (int i = 0; i < lines.Count(); ++i) EXPECT_EQ(left[i], lines[i]);
  }
}
