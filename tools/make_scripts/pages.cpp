// What a script tells, asks, promises and pays.

#include "game/catalogue/tovar.h"
#include "game/events/landings.h"
#include "tools/make_scripts/almanac.h"
#include "tools/make_scripts/draft.h"

namespace {

using enum CommandTypes;

// The number a page keeps in its param_int: Tell writes Pays, Offer writes Promises, and Pay turns
// the page before it to LetsChoose.
enum PageMode { Pays = 0, Promises = 1, LetsChoose = 2 };

// Of() is called only for its check: an unknown key ends the reading there with a guess at the
// right one. The reference belongs to the phrase's own word, so it lasts as long as the phrase
// does.
const std::string& NextPage(Phrase& words, const Draft& draft) {
  const Piece& key = words.Next("a text");
  draft.known.pages.Of(key);
  return key.text;
}
const std::string& NextText(Phrase& words, const Draft& draft) {
  const Piece& key = words.Next("a text");
  draft.known.texts.Of(key);
  return key.text;
}

// Callers fill in the texts through the returned step. Pages of a legend differ in their
// param_journ_save, which is why pages are added through here and not by draft.Add.
CMD& AddPage(Draft& draft, CommandTypes type) {
  CMD& step = draft.Add(type, StepRole::Wait);
  if (draft.isOfLegend) step.param_journ_save = 0;
  return step;
}

// ---- rewards

struct Lot {
  std::string_view name;
  int code;
};
// Drawn when the page opens; the last ones by the kind of the last landing.
constexpr Lot Lots[] = {{"treasure", -202}, {"drink", -203}, {"landing-gold", -200}, {"landing-goods", -201}};

// "gold" is tried first because it has an index of its own; whatever else stands here has to be
// known goods.
int CodeOf(const Piece& name, const Draft& draft) {
  return name.text == "gold" ? Tovar::PiastresIndex : draft.known.goods.Of(name);
}

// Each name makes a step of its own: "gold 300 Rum 5" adds two. The body runs before the end is
// tested, so a line without any goods fails with "gold or goods is missing".
void AddGoods(Phrase& words, Draft& draft, int sign) {
  do {
    const Piece& name = words.Next("gold or goods");
    auto lot = std::ranges::find(Lots, name.text, &Lot::name);
    // Lots can only be given. Behind "take" the sign is -1, so the same word is looked up among
    // the goods.
    bool isLot = sign > 0 && lot != std::end(Lots);
    int code = isLot ? lot->code : CodeOf(name, draft);
    // A lot has no number behind it: in "pay treasure Rum 5" the word after "treasure" is already
    // the next name. For the others the number is at least 1, and the direction comes from the
    // sign alone.
    int amount = isLot ? 1 : draft.Amount(code, words.Number("how many", 1));
    draft.Add(ChangeItemAmount, StepRole::Action).param_int = draft.Change(code, sign * amount);
  } while (!words.AtEnd());
}

void Pay(Phrase& words, Draft& draft) {
  if (words.Take("one-of")) {
    // Only the very last step counts as the page; with another step between them the choice would
    // have no page to stand on.
    CMD* page = draft.event.SCR.empty() ? nullptr : &draft.event.SCR.back();
    if (!page || (page->type != ShowWindow && page->type != ShowWindowWithMultipleStrings))
      words.Fail(words.line.text, "the captain picks on a page: this line stands right behind a \"tell\"");
    // Done before AddGoods adds its steps, while the page is still the last step and the pointer
    // to it holds.
    page->param_int = {LetsChoose};
  }
  AddGoods(words, draft, 1);
}

// ---- pages

// By line below it: nothing or a text, perhaps "back", and when it is told.
void TellWhatFits(Phrase& words, Draft& draft) {
  // Line i fills entry i of param_str, param_bool and multiChoice, so the three lists have to grow
  // together. "nothing" leaves an empty text in its place instead of skipping the entry.
  CMD& step = AddPage(draft, ShowMultiOptionalWindow);
  words.hasReadBelow = true;
  for (const ScriptLine& line : words.line.below) {
    Phrase option(line, "TEXT when has Rum 5, or: TEXT back when has Rum 5, or: nothing otherwise");
    step.param_str.push_back(option.Take("nothing") ? "" : NextPage(option, draft));
    // True stands for a line without "back". The word has to be taken before the terms are read,
    // since it stands in front of them.
    step.param_bool.push_back(!option.Take("back"));
    step.multiChoice.push_back({ReadTerms(option, draft.known, draft.homeSea)});
    option.ExpectEnd();
  }
}

void Tell(Phrase& words, Draft& draft) {
  // A bare "tell" with nothing below it goes on to NextPage, which reports the missing text.
  if (words.AtEnd() && !words.line.below.empty()) return TellWhatFits(words, draft);
  List<std::string> keys{NextPage(words, draft)};
  while (!words.AtEnd()) keys.push_back(NextPage(words, draft));
  // What he has done ashore is told first, by the landing.
  bool isBehindLanding = !draft.event.SCR.empty() && Landings::IsLanding(draft.event.SCR.back());
  // Behind a landing even a single text becomes a window of multiple strings, as the landing's own
  // text joins it. This is found out before AddPage, after which the last step would be the page
  // itself.
  bool isOne = keys.Count() == 1 && !isBehindLanding;
  CMD& step = AddPage(draft, isOne ? ShowWindow : ShowWindowWithMultipleStrings);
  step.param_str = keys;
  step.param_int = {Pays};
}

// Goods are optional here; those named become the same steps that "pay" makes, and only the page's
// mode tells the two apart.
void Offer(Phrase& words, Draft& draft) {
  CMD& step = AddPage(draft, ShowWindow);
  step.param_str = {NextPage(words, draft)};
  step.param_int = {Promises};
  if (!words.AtEnd()) AddGoods(words, draft, 1);
}

// Two answers are the buttons of a page; three, or brief ones, those of a message.
void Ask(Phrase& words, Draft& draft) {
  constexpr size_t most = CMD::MostAnswers;
  constexpr const char* usage =
      "answer TEXT, or: answer TEXT locked, with what follows from it below; or: answer TEXT back";
  // Three answers make the question brief without the word. The word is tried first, so that it is
  // not read as the text's key.
  bool isBrief = words.Take("briefly") || words.line.below.size() == most;
  const Piece& key = words.Next("a text");
  draft.known.pages.Of(key);
  words.hasReadBelow = true;
  const List<ScriptLine>& answers = words.line.below;
  if (answers.size() < 2 || answers.size() > most)
    words.Fail(words.line.text, "two or three answers stand below a question");

  // The list begins with the question, then holds a pair for each answer: the script that follows,
  // then the caption. Followers thus stand at 1, 3 and 5, where StartedBy looks for them.
  List<std::string> texts{key.text}, ways;
  List<bool> isOpen, sendsBack;
  for (const ScriptLine& line : answers) {
    Phrase answer(line, usage);
    if (!answer.Take("answer")) answer.Fail(answer.Peek(), "only answers stand below a question");
    const std::string& caption = NextText(answer, draft);
    isOpen.push_back(!answer.Take("locked"));
    sendsBack.push_back(answer.Take("back"));
    // An answer with "back" starts no script and leaves its way empty. Lines below such an answer
    // stay unread, so ExpectEnd refuses them.
    ways.push_back(sendsBack.back() ? "" : draft.AddWay(answer, caption));
    answer.ExpectEnd();
    texts.push_back(ways.back());
    texts.push_back(caption);
  }
  // Two answers fill 5 of the 7 texts; the last pair is padded with empty ones so that slot 5 can
  // be read in any case. The flags are likewise filled up to three.
  texts.resize(1 + 2 * most);
  isOpen.resize(most);
  CMD& step = AddPage(draft, isBrief ? ShowChoiceWindow : ShowChoiceWinMessage);
  step.param_str = texts;
  step.param_bool = isOpen;
  // These flags come behind the three of isOpen, one for each answer, and only if some answer
  // sends back. Two answers with one "back" make five flags in all.
  if (sendsBack.Contains(true)) std::ranges::copy(sendsBack, std::back_inserter(step.param_bool));
  draft.Await(ways);
}

// Its last page pays, when he has come to that. The script waits for it.
void GiveLesson(Phrase& words, Draft& draft) {
  // Without a reward the step keeps -1 and 0. Goods named without a number keep the amount 0.
  constexpr int nothing = -1;
  std::string name = words.Next("a lesson").text, page;
  List<int> reward{nothing, 0};
  // The word right behind the lesson is always read as its page, so "unseen" and the reward can
  // only follow a text.
  if (!words.AtEnd()) page = NextPage(words, draft);
  bool isHidden = words.Take("unseen");
  if (!words.AtEnd()) reward[0] = CodeOf(words.Next("gold or goods"), draft);
  if (!words.AtEnd()) reward[1] = draft.Amount(reward[0], words.Number("how many"));
  CMD& step = draft.Add(CreateQuestTemplate, StepRole::Action);
  step.param_str = {name, page};
  step.param_int = reward;
  step.param_bool = {isHidden};
  draft.Add(WaitForNextScriptStep, StepRole::Wait);
}

void Note(Phrase& words, Draft& draft) {
  const std::string& key = NextPage(words, draft);
  draft.Add(MakeNoteInJournal, StepRole::Action).param_str = {key};
}

constexpr Verb Verbs[] = {
    {"tell TEXT", Tell},
    {"offer TEXT gold 300 Rum 5", Offer},
    {"ask TEXT, or: ask briefly TEXT, with the answers below", Ask},
    {"pay gold 300 Rum 5, or: pay one-of gold 300 Rum 5", Pay},
    {"take gold 300 Rum 5", [](Phrase& w, Draft& d) { AddGoods(w, d, -1); }},
    {"lesson TEMPLATE TEXT gold 50, with the text of its last page", GiveLesson},
    {"note TEXT", Note},
    {"forget-notes", [](Phrase&, Draft& d) { d.Add(RemoveAnyNoteFromJournal, StepRole::Action); }},
};

}  // namespace

std::span<const Verb> Pages() { return Verbs; }
