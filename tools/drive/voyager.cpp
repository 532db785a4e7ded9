/*
 * Plays the game by itself for a given number of minutes, through windows, lessons, harbours,
 * chart, sea and walks ashore, and prints what it met. GoOn takes one step at a time: it looks at
 * the state of the game anew and hands over to the method for that state, so only the captain's
 * fields carry a plan from step to step. His choices are drawn from one generator. A hook after
 * each frame counts down the time and ends the voyage by an exception; too many errors in a row,
 * or a window that stays open, end it as a failure.
 */
#include "tools/drive/voyager.h"

#include <algorithm>
#include <cstdio>
#include <iostream>
#include <map>
#include <optional>
#include <random>
#include <utility>

#include "engine/app/application.h"
#include "engine/app/screen.h"
#include "engine/base/date.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/interface/graphic.h"
#include "engine/interface/interface.h"
#include "engine/interface/slider.h"
#include "engine/picture/camera.h"
#include "engine/scene/world.h"
#include "game/control/new_controlling.h"
#include "game/core/now.h"
#include "game/core/v_core.h"
#include "game/events/events.h"
#include "game/events/goals.h"
#include "game/events/journal_rules.h"
#include "game/events/micro_event.h"
#include "game/events/new_event.h"
#include "game/loc/v_localization.h"
#include "game/onfoot/abstract_explore_logic.h"
#include "game/onfoot/explore.h"
#include "game/onfoot/islands/isl_location.h"
#include "game/onfoot/islands/landing_ring.h"
#include "game/onfoot/islands/terrian_initer.h"
#include "game/onfoot/islands/terrian_initer_det.h"
#include "game/save/saves_manager.h"
#include "game/ships/b_core.h"
#include "game/ships/boarding_ring.h"
#include "game/ships/fitted_ship.h"
#include "game/ships/ship.h"
#include "game/tutorial/abstract_quest.h"
#include "game/ui/hud_panels.h"
#include "game/ui/in_front.h"
#include "game/ui/v_message.h"
#include "game/world/new_global_map.h"
#include "game/world/point_on_map.h"
#include "tools/drive/commands.h"
#include "tools/drive/deals.h"
#include "tools/drive/duellist.h"
#include "tools/drive/landsman.h"
#include "tools/drive/log_book.h"
#include "tools/drive/play.h"
#include "tools/drive/pupil.h"
#include "tools/drive/words.h"

namespace {

// ---- what he does, for whoever wants to follow him

bool isTold = false;
// Counted by the hook in PlayVoyage, so the told times are game frames and not the time on the
// wall.
int framesPlayed = 0;

// Silent unless the script asked for `told`. After 125 seconds' worth of frames the line begins
// with 2:05.
void Tell(const std::string& what) {
  if (!isTold) return;
  int seconds = framesPlayed / Play::FramesPerSecond;
  std::printf("%3d:%02d %s\n", seconds / 60, seconds % 60, what.c_str());
}

// ---- what can be pressed

// Whoever presses these plays no longer, or plays with others.
bool IsAvoided(const Control& control) {
  // These are parts of full names, so a whole branch such as all below `/Commands/` is left out,
  // and so is a longer name that merely contains one of them.
  constexpr std::string_view avoided[] = {"Doors/Leave", "OverTheSea/Leave", "ResetSaves_btn", "ToRooms",
                                          "SignIn",      "SignOut",          "/Commands/"};
  std::string name = control.Owner().FullName();
  return std::ranges::any_of(avoided, [&](std::string_view part) { return name.find(part) != name.npos; });
}

// Keeps only what FindTap has a place for at this moment. The list holds for this moment alone, so
// callers gather it again before each choice.
List<Ref<Control>> WithinReach(const Object& window) {
  List<Ref<Control>> found;
  for (Control& control : World::All<Control>())
    if (control.Owner().IsBelow(window) && !IsAvoided(control) && Interface::FindTap(control.Owner()))
      found.push_back(control);
  return found;
}

std::string Pixels(Vec2 place) { return ToText(std::llround(place.x)) + " " + ToText(std::llround(place.y)); }

void Tap(Vec2 place) { TryCommand("tap " + Pixels(place)); }

// All of it, or as far as it goes.
void Do(std::initializer_list<std::string_view> lines) {
  // Waits are left out of what is told; of `tap OpenMap` and `seconds 1` only the tap is read.
  std::string told;
  for (std::string_view line : lines)
    if (!line.starts_with("seconds") && !line.starts_with("frames"))
      told += (told.empty() ? "" : ", ") + std::string(line);
  if (TryCommand(lines)) return Tell(told);
  Tell(told + ": no");
  if (!Application::IsOver()) Play::Frames(6);  // or he would try the same for ever
}

// ---- the captain

class Voyager {
 public:
  // The standard fixes the sequence of this generator, so the same seed gives the same draws.
  explicit Voyager(unsigned seed) : chance(seed) {}

  void GoOn();
  // The windows that he has seen, and the places where he has been.
  std::map<std::string, int> seen;

 private:
  // From 0 to count - 1. The count must be above zero, or this divides by zero; callers with a
  // list look first whether it is empty.
  int Draw(int count) { return static_cast<int>(chance() % static_cast<unsigned>(count)); }
  // Draw(100) gives 0 to 99, so Likes(0) is never true, and Likes(100) would always be.
  bool Likes(int percent) { return Draw(100) < percent; }
  std::unique_ptr<Hands> EitherHands() {
    // The second draw happens only when the first fails: keys in half of the cases, pad and
    // buttons in a quarter each.
    return Hands::Called(Likes(50) ? "keys" : Likes(50) ? "pad" : "buttons");
  }

  void DoNextThing();
  void ComeAboard();
  void Learn();

  void PlayWithKeys();
  void LookAway();

  void SeeToWindow(InFront& window);
  void PressAnything(const Object& window);
  void Press(const Control& control);
  void Leave(const Object& window);

  void WalkOn();
  void StayInHarbour();
  void FollowWhim();
  void UnloadSomething();

  void LookAtChart();
  const PointOnMap* NextPlace();
  const PointOnMap* ChoosePlace();
  void SendShipTo(Vec2 place);

  void StayAtSea();
  void Fight();
  void SailTo(const Vec3& place);

  std::mt19937 chance;
  std::string window;  // that he has before him
  // Both belong to the window named above: how often he has been at it, and how many of these
  // times he presses at random before he tries to leave.
  int presses = 0, wanted = 0;
  int refusals = 0;        // one after the other
  int thoughts = 0;        // in a lesson
  int ashore = 0;          // seconds on foot
  bool isInHurry = false;  // and presses nothing but what he wants
  // Set when he takes up an offer on the chart, and used up by the next StayAtSea, which then
  // waits for the enemy.
  bool awaitsFight = false;
  int minutesOfFight = 0;
  bool hasSeenLoot = false;  // that still floats around him
  std::string destination;   // the script of a place on the chart
  int attempts = 0;          // to get there
  size_t deeds = 0;          // in this harbour
};

// Through the logos and the menu. The captain may look around there.
void Voyager::ComeAboard() {
  // Some other window may lie over the menu, and it has to be dealt with first. Without a menu
  // there may be no Play to tap, and then a tap on a fixed spot helps the game along.
  Ref<InFront> menu = InFront::Top();
  if (menu && menu->Owner().Name() != "Menu") return SeeToWindow(*menu);
  if (menu && Likes(40)) return PressAnything(menu->Owner());
  if (!TryCommand("tap Play")) Tap({640, 100});
  Play::Seconds(1);
}

void Voyager::Learn() {
  // In two lessons of five the first thought jumps straight to the limit, so he leaves at once.
  // Otherwise he does what is wanted for 299 calls and leaves from the 300th on. DoNextThing sets
  // the count back when no lesson runs.
  constexpr int patience = 300;
  if (++thoughts == 1 && Likes(40)) thoughts = patience;
  thoughts < patience ? DoWhatIsWanted() : LeaveLesson();
}

// What is pressed by the way, or by mistake. Whatever is switched by that, he switches back.
void Voyager::PlayWithKeys() {
  constexpr Command switches[] = {Command::HideHud, Command::Pause, Command::FreeCamera, Command::Spyglass};
  constexpr Command others[] = {
      Command::NextAmmunition, Command::GunsUp,    Command::LookLeft,  Command::LookUp,
      Command::Artefact1,      Command::Artefact2, Command::Artefact3, Command::Artefact4,
      Command::Journal,        Command::Map,       Command::Fire,      Command::MoreSail};
  bool isSwitch = Likes(50);
  Command command = isSwitch ? switches[Draw(std::size(switches))] : others[Draw(std::size(others))];
  Tell("presses a key: " + ToText(static_cast<int>(command)));
  std::unique_ptr<Hands> hands = Hands::Called("keys");
  // A switch is pressed twice, so that the second press undoes the first; the others are pressed
  // once.
  for (int presses = isSwitch ? 2 : 1; presses > 0; --presses) {
    hands->Put(command, true);
    // Held for 2 to 41 frames, so that both short and long presses occur.
    Play::Frames(2 + Draw(40));
    hands->Put(command, false);
    Play::Frames(40);
  }
}

void Voyager::LookAway() {
  // Each list ends by undoing its beginning, so the game has its focus back, or runs again, before
  // the next step.
  Likes(50) ? Do({"focus off", "seconds 2", "focus on"}) : Do({"pause", "frames 5", "resume"});
}

// ---- windows

bool IsAsked(std::string_view question) {
  // Compares with the text in the language of the moment, so it works in whichever one the game is
  // set to.
  const V_Message& message = *V_Message::singletone;
  return message.IsOpened() && message.MessageText->Text() == V_Localization::GetTextLang(question);
}

void Voyager::SeeToWindow(InFront& top) {
  constexpr int most = 60;
  const Object& owner = top.Owner();
  std::string name = owner.FullName();
  // A new name starts the counts afresh. DoNextThing empties the name once no window is open, so
  // the same window counts as new when it opens again.
  if (std::exchange(window, name) != name) {
    ++seen[name];
    presses = 0;
    // From 0 to 4 presses. With 2, the first two calls press anything and the third begins to
    // leave; in a hurry he leaves at the first.
    wanted = isInHurry ? 0 : Draw(5);
  }
  // Random presses and tries to leave count alike, so the 61st call for the same window gives up
  // the voyage.
  if (++presses > most) throw Stuck{name + " does not close"};
  // Pages can only be answered after a moment.
  Play::Seconds(0.4f);
  // Whoever takes what the test shop gives away never learns what a poor captain meets.
  if (IsAsked(Explore::Farewell()) || IsAsked("store_test_page")) return Do({"tap No"});
  if (Now::Result() && Likes(70) && TryCommand({"tap Accept", "seconds 0.5"})) return;
  presses <= wanted ? PressAnything(owner) : Leave(owner);
}

void Voyager::PressAnything(const Object& of) {
  // With nothing to press he leaves. That cannot go round in a circle, since Leave presses a
  // control itself and does not come back here.
  List<Ref<Control>> choices = WithinReach(of);
  if (choices.empty()) return Leave(of);
  Press(*choices[Draw(choices.Count())]);
}

void Voyager::Press(const Control& control) {
  Tell("presses " + control.Owner().FullName());
  Vec2 place = Interface::FindTap(control.Owner()).pixel;
  // Asked before the touch, because a press may close the window and take the control with it.
  bool isPulled = static_cast<bool>(control.Owner().Get<Slider>()), isWritten = control.TakesText();
  if (isPulled)
    TryCommand("drag " + Pixels(place) + " " + Pixels(place + Vec2{static_cast<float>(Draw(300) - 150), 0}));
  else if (Likes(10))
    TryCommand("hold " + Pixels(place) + " 0.8");
  else
    Tap(place);
  if (isWritten) TryCommand({"type Anne", "frames 2", "key Return down", "frames 2", "key Return up"});
  Play::Seconds(0.3f);
}

// As players do: by its cross, by the way back, by the key, or by a tap beside it.
void Voyager::Leave(const Object& of) {
  // The draw is made for each cross found, so one time in five he passes it by and tries the other
  // ways.
  for (const Ref<Control>& control : WithinReach(of))
    if (control->Owner().Name() == "Close" && Likes(80)) return Press(*control);
  if (Likes(50) && TryCommand("tap BackBtnMobile")) return Play::Seconds(0.3f);
  // Of the times that come this far, four in ten go to the key, three to a tap at the side and
  // three to any control. None of these has to work; SeeToWindow calls again while the window is
  // there.
  if (Likes(40))
    TryCommand({"key Escape down", "frames 2", "key Escape up"});
  else if (Likes(50))
    Tap({5, 400});
  else if (List<Ref<Control>> choices = WithinReach(of); !choices.empty())
    Press(*choices[Draw(choices.Count())]);
  Play::Seconds(0.3f);
}

// ---- on foot

void Voyager::WalkOn() {
  // One call walks for at most 20 seconds. After more than 480 seconds ashore he only wants to go
  // home.
  constexpr int aWhile = 20, long_ = 480;
  using Wish = Landsman::Wish;
  bool isOnIsland = static_cast<bool>(TerrianIniterDet::current);
  // Only the first call of a landing is noted, since DoNextThing puts this back to zero when he is
  // no longer on foot.
  if (ashore == 0) {
    const Ref<AbstractExploreLogic>& landing = Explore::Singletone->exploreLogic;
    ++seen["on foot: " + (isOnIsland ? TerrianIniterDet::current->island
                          : landing  ? landing->Owner().Name()
                                     : "deck")];
  }
  Wish wish = ashore > long_ ? Wish::Home : isOnIsland ? Wish::Place : Wish::Task;
  Landsman landsman(Hands::Called("keys"), wish);
  landsman.waves = 1 + Draw(5);
  // Places count from 1, and he turns to the next one after each 120 seconds. With 5 places, 3
  // deeds and 240 seconds ashore it is 1 + (2 + 3) % 5, which is place 1. The deeds make visits
  // begin at different places.
  if (isOnIsland)
    landsman.place = 1 + (ashore / 120 + static_cast<int>(deeds)) %
                             TerrianIniterDet::current->AllIslLocationComplex.Count();
  for (int frame = 0; frame < aWhile * Play::FramesPerSecond; ++frame) {
    // Asked before each frame, because a window or the end of the landing may come in the middle
    // of the walk.
    if (!Now::Clear() || !landsman.Play()) break;
    Play::Frames(1);
  }
  Tell("walks on");
  landsman.LetGo();
  Play::Frames(20);
  // The full time is added even when the walk broke off early. So the count surely grows with each
  // call, and the wish to go home comes in the end.
  ashore += aWhile;
}

// ---- in a harbour

// What a ship needs before she sails again, of all deals: repairs, shot, men, and guns and whatever else fits
// her better.
constexpr size_t Needs[] = {2, 0, 3, 6, 6};

void Voyager::StayInHarbour() {
  // Each call is one deed: 0 takes up the task, 1 the visit, 2 to 7 are whims, 8 to 12 are needs,
  // and from 13 on he tries to sail. LookAtChart and StayAtSea begin the count again for the next
  // harbour.
  constexpr size_t whims = 6;
  size_t deed = deeds++;
  if (deed == 0) return Do({"tap Task/Caller/TakeUp", "seconds 1"});
  if (deed == 1) return Do({"tap Visit/Caller/TakeUp", "seconds 1"});
  if (deed < 2 + whims) return FollowWhim();
  // From here on he closes windows without random presses, so that the needs are met and he gets
  // away.
  isInHurry = true;
  // This comes before the needs and uses up the deed, so a need whose turn it was is passed over.
  if (FittedShip::GRUZOPODJOMmul == 0 && Likes(80)) return UnloadSomething();
  // The subtraction cannot go below zero, as smaller deeds have returned above. Deed 9 is need 1,
  // and Needs[1] is 0, so it makes the first of all deals.
  if (size_t need = deed - 2 - whims; need < std::size(Needs)) return Deals()[Needs[need]].Make();
  // By the chart, or past the moles.
  Likes(70) ? Do({"tap OpenMap", "seconds 1"})
            : Do({"tap MoreSail", "frames 5", "tap MoreSail", "seconds 20"});
}

void Voyager::FollowWhim() {
  // Cases 3 and 4 both end in the default, so two whims of five are a deal, drawn from all there
  // are.
  switch (Draw(5)) {
    case 0:
      return Do({"tap buttonsCONFIG_2", "seconds 1", "tap letters_" + ToText(Draw(4)), "seconds 1.5",
                 "tap Accept", "seconds 1"});
    case 1:
      return Do({"tap buttonsCONFIG_" + ToText(Draw(7)), "seconds 1"});
    case 2:
      return Do({"tap buttonsCONFIG_0", "seconds 0.6", "tap Ships/Tiles/Tile_" + ToText(Draw(8)),
                 "seconds 0.5", "tap BuyButton", "seconds 0.4", "tap Yes", "seconds 0.5", "tap ChooseButton",
                 "seconds 0.5", "tap Yes"});
    default:
      Deals()[static_cast<size_t>(Draw(static_cast<int>(Deals().size())))].Make();
  }
}

// Else she will not move. In a harbour it is sold, and at sea it goes overboard.
void Voyager::UnloadSomething() {
  if (Now::Town())
    Do({"tap buttonsCONFIG_6", "seconds 0.4", "tap Trum/Open", "seconds 0.4"});
  else
    Do({"tap ToHold", "seconds 0.5"});
  // Any of the first 12 items; if the hold has fewer, the tap may be refused, and a later call
  // draws again.
  Do({"tap UI_Hold_Window/Window/Content/Goods/ItemList/Item" + ToText(Draw(12)), "seconds 0.3"});
  // As many as can be: by a button, or by the slider.
  if (Ref<Object> counter = World::Find("Counter"); counter && !TryCommand("tap AmountRightBTN")) {
    // The drag goes from the middle of the counter to 5 pixels before the right edge of the
    // screen, at the same height, which takes the slider as far as it goes.
    Vec2 middle = Interface::FindTap(*counter).pixel;
    TryCommand("drag " + Pixels(middle) + " " + Pixels({Screen::Size().x - 5, middle.y}));
  }
  Do({"tap SellOneBTN", "seconds 0.4", "tap Yes", "seconds 0.4"});
}

// ---- on the chart

bool IsHurt() { return MyShip()->case_HP * 2 < MyShip()->Max_HP_case; }

// The chart lies flat in x and z, while places on it keep two coordinates, so the height is
// dropped to compare them.
Vec2 ShipOnChart() {
  Vec3 ship = NewGlobalMap::singletone->ShipPointVirtual;
  return {ship.x, ship.z};
}

void Voyager::LookAtChart() {
  // Whoever sees the chart has left the harbour, so the next one begins with its first deed and
  // without hurry.
  deeds = 0;
  isInHurry = false;
  ++seen["sea " + ToText(SavesManager::Profile()->map.currentMapNumber)];
  if (FittedShip::GRUZOPODJOMmul == 0) return Do({"tap ToSea", "seconds 1"});
  Ref<Object> offer = World::Find("Bar_0");
  // A hurt ship takes up no offer at all, others in 2 of 100 looks. The look repeats about once a
  // second, so small chances add up.
  if (offer && offer->IsActiveInHierarchy() && Likes(IsHurt() ? 0 : 2)) {
    awaitsFight = true;
    return PressAnything(*offer);
  }
  // Nothing below is decided while she is under way. The next looks come here again until she
  // stands still.
  if (NewGlobalMap::IsSailing()) return Play::Seconds(1);
  if (Likes(8)) return PressAnything(HudPanels::Instance->Owner());
  if (Likes(3)) return PlayWithKeys();
  const PointOnMap* place = NextPlace();
  if (!place || Likes(4)) return Do({"tap ToSea", "seconds 1"});
  // Not there yet: the ship is sent, and a later look measures again. Each such look costs one of
  // the attempts that NextPlace allows.
  if ((ShipOnChart() - place->mypos).Length() > PointOnMap::Reach) {
    SendShipTo(place->mypos);
    return Play::Seconds(1);
  }
  // Notes the place and forgets it in one go, so that NextPlace chooses anew. ChoosePlace looks up
  // the same `came to` key to count visits, so the two texts must stay alike.
  ++seen["came to " + std::exchange(destination, "")];
  Do({"tap ToSea", "seconds 1"});
}

// Where he wants to go, until he is there or loses heart.
const PointOnMap* Voyager::NextPlace() {
  constexpr int patience = 12;
  // A choice puts the count to 0, the next 12 calls keep to it, and the 13th gives it up. Without
  // this a place that cannot be reached would hold him for the whole voyage.
  if (++attempts > patience) {
    ++seen["never came to " + destination];
    destination.clear();
  }
  // Remembered by script and looked up each time, because the places on the chart may change
  // meanwhile and a kept pointer could dangle. If it has gone, a new choice is made below.
  for (const PointOnMap& place : World::All<PointOnMap>())
    if (place.MyEvent && place.MyEvent->ID == destination) return &place;
  const PointOnMap* place = ChoosePlace();
  attempts = 0;
  if (place) destination = place->MyEvent->ID;
  if (place) Tell("wants to go to " + destination);
  return place;
}

bool IsPassage(const PointOnMap& place) {
  const std::string& script = place.MyEvent->ID;
  return script.starts_with("map_GoTo") || script.starts_with("DLC_Chine_Portal");
}

// Wherever something waits, and rather nearby. What his tasks want comes first, and before that a harbour
// when his ship is in a bad way. He does not want to go where he has often been.
const PointOnMap* Voyager::ChoosePlace() {
  // A goal gives only a spot and not the script of a place, so tasks are matched to places by
  // distance further down.
  List<Vec2> tasks;
  for (const JournalRules::Task& task : JournalRules::TasksAmong(Events::NewEventsList()))
    for (const Goal& goal : GoalsOfStory(task.Quest())) tasks.push_back(goal.place);
  List<std::pair<const PointOnMap*, float>> places;
  float sum = 0;
  for (const PointOnMap& place : World::All<PointOnMap>()) {
    if (!place.MyEvent) continue;
    constexpr float asNear = 0.3f, sameSpot = 0.05f;
    auto visits = seen.find("came to " + place.MyEvent->ID);
    // Near places weigh more: 3.3 at no distance, 1 at a distance of 0.7. The added 0.3 keeps the
    // division from blowing up where the ship already lies.
    float weight = 1 / (asNear + (ShipOnChart() - place.mypos).Length());
    // Two earlier visits divide the weight by 5. It never falls to zero, so an often visited place
    // can still be drawn when there is little else.
    if (visits != seen.end()) weight /= static_cast<float>(1 + 2 * visits->second);
    // The factors multiply. For a hurt ship a town weighs 20 times as much, more than the 15 of a
    // task, and a town with a task 300 times.
    if (IsHurt() && place.IsTown()) weight *= 20;
    if (IsPassage(place)) weight *= 5;
    if (std::ranges::any_of(tasks, [&](Vec2 task) { return (task - place.mypos).Length() < sameSpot; }))
      weight *= 15;
    places.push_back({&place, weight});
    sum += weight;
  }
  // A draw in proportion to weight. With weights 3 and 1 and a draw of 8000, it starts at 3.2; the
  // first place leaves 0.2, the second takes it below zero and is chosen. With no places the loop
  // does not run, and the caller gets nothing.
  float drawn = sum * static_cast<float>(Draw(10000)) / 10000;
  for (const auto& [place, weight] : places)
    if ((drawn -= weight) <= 0) return place;
  return nullptr;
}

// He pulls the chart until he sees the place well, or until it goes no further.
void Voyager::SendShipTo(Vec2 place) {
  const Vec2 middle{640, 400};
  Vec2 before;
  // Ends as soon as the chart closes or a window covers it, for then a drag would land on
  // something else.
  for (int pulls = 0; pulls < 15 && Now::Map() && !InFront::Top(); ++pulls) {
    Vec3 pixel = Camera::Main()->WorldToScreen({place.x, 0, place.y});
    Vec2 seenAt{pixel.x, pixel.y}, away = middle - seenAt;
    bool isSeenWell = std::abs(away.x) < 330 && std::abs(away.y) < 170;
    // The place counts as seen well within 330 pixels sideways and 170 up or down from the middle.
    // If the last pull moved it less than 2 pixels, the chart is at its end, and he taps where the
    // place is.
    if (isSeenWell || (seenAt - std::exchange(before, seenAt)).Length() < 2) return Tap(seenAt);
    // At most 280 pixels at once, in the direction in which the place has to move: 560 to the
    // right is halved to 280, while 100 stays 100. The length cannot be zero here, since a place
    // in the middle has been tapped already.
    Vec2 pull = away * std::min(1.0f, 280 / away.Length());
    TryCommand("drag " + Pixels(middle) + " " + Pixels(middle + pull));
    Play::Frames(10);
  }
}

// ---- at sea

void Voyager::StayAtSea() {
  deeds = 0;
  isInHurry = false;
  // Whoever has given up stays in sight for a while.
  // They come from afar.
  if (std::exchange(awaitsFight, false)) return Do({"until NewControlling.EnemyInAGR != none 2400"});
  // A duellist is asked once for an intent. Without one there is an enemy but nothing to do
  // against him, so he waits a second and asks again.
  if (NewControlling::EnemyInAGR) return Duellist().Fight() ? Fight() : Play::Seconds(1);
  // Reached only with no enemy about, so the next fight is timed from its beginning.
  minutesOfFight = 0;
  if (FittedShip::GRUZOPODJOMmul == 0) return UnloadSomething();
  // What he leaves there has no room in his hold.
  bool isNew = NewControlling::AnyLootAround && !hasSeenLoot;
  // Remembered until no loot is near, so he tries to take it once and does not reach for the same
  // leftovers in each step.
  hasSeenLoot = NewControlling::AnyLootAround;
  if (isNew && TryCommand({"tap TakeLoot", "seconds 1"})) return;
  // Each waiting place has its own draw, so the first is usually taken, but he may pass it by for
  // a later one or for something else.
  for (const MicroEvent& place : World::All<MicroEvent>())
    if (place.IsAwaiting() && Likes(80)) return SailTo(place.Goal());
  if (LandingRing::inSight && LandingRing::inSight->IsOpen() && Likes(80))
    return SailTo(LandingRing::inSight->Owner().Position());
  if (Likes(70)) return Do({"tap OpenMap", "seconds 1"});
  if (Likes(50)) return PressAnything(HudPanels::Instance->Owner());
  if (Likes(50)) return PlayWithKeys();
  if (Likes(30)) return LookAway();
  // From -20 to 19 on each axis, drawn separately, so he cruises a short way in any direction.
  auto away = [this] { return static_cast<float>(Draw(40) - 20); };
  SailTo(MyShip()->Owner().Position() + Vec3{away(), 0, away()});
}

// Something else wants him.
static bool IsDisturbed() {
  // Covers whatever would make DoNextThing choose another method, so the long sailing below gives
  // way to it.
  return !Now::Clear() || Now::Map() || Explore::ExploreMode || Now::Defeated() || InFront::Top();
}

// Without shot, or after a long fight, he runs from her.
void Voyager::Fight() {
  constexpr int longFight = 5;  // minutes
  ++seen["fights"];
  // One call counts as one minute, as it follows for 60 at most, so he flees from the sixth call
  // on, or at once without shot. Boarding is drawn only when he does not flee.
  bool flees = ++minutesOfFight > longFight || !HelmState::HasAmunition(), wantsToBoard = !flees && Likes(50);
  Tell(flees ? "flees" : "fights");
  Duellist duellist;
  // Asked again and again while he sails, so it reads the enemy and the rings anew each time
  // instead of keeping them from the start.
  auto think = [&]() -> std::optional<Intent> {
    if (IsDisturbed()) return {};
    const Ref<Ship>& enemy = HelmState::EnemyInAGR;
    if (flees && !enemy) return {};
    // The heading to the enemy turned by 180 degrees, which is straight away from her, then
    // adjusted by ClearHeading.
    if (flees) return Intent{ClearHeading(*B_Core::MyShip, HeadingTo(PlaceOf(enemy->Owner())) + 180)};
    Ref<Object> ring =
        wantsToBoard ? BoardingRing::NearestTo(B_Core::MyShip->Owner().Position()) : Ref<Object>();
    // Until there is a ring, or if he does not want to board, the duellist decides as in any other
    // fight.
    if (!ring) return duellist.Fight();
    return Intent{ClearHeading(*B_Core::MyShip, HeadingTo(PlaceOf(*ring)))};
  };
  Quartermaster(EitherHands()).Follow(think, 60);
}

// And stops there.
void Voyager::SailTo(const Vec3& place) {
  Tell("steers");
  constexpr float near = 2, there = 0.5f;
  Quartermaster(EitherHands())
      .Follow(
          [&]() -> std::optional<Intent> {
            // An enemy ends the trip too, which Fight cannot ask for, since it needs one.
            if (IsDisturbed() || NewControlling::EnemyInAGR) return {};
            float way = (MyShip()->Owner().Position() - place).Length();
            float heading = ClearHeading(*B_Core::MyShip, HeadingTo({place.x, place.z}));
            // Full speed from a distance of 2 on, half below that, and none within 0.5. At 1.2 he
            // goes at half, so that she does not run past the place.
            return Intent{heading, way < there ? 0.0f : way < near ? 0.5f : 1.0f};
          },
          40);
}

// What he would press may have gone just now, as when a fight ends.
void Voyager::GoOn() {
  constexpr int most = 20;
  try {
    DoNextThing();
    refusals = 0;
  } catch (const GameError& error) {
    // Only errors in a row count: 20 are borne, the 21st ends the voyage with its text. One step
    // without an error sets the count back.
    if (++refusals > most) throw Stuck{error.what()};
    Tell(error.what());
    if (!Application::IsOver()) Play::Frames(30);
  }
}

void Voyager::DoNextThing() {
  // The order of these questions matters: a window can lie over the chart, the sea or a walk, so
  // it is seen to before them, and a lesson comes before its windows. Each count is put back once
  // its own state has passed.
  if (!Now::Clear()) return Play::Frames(6);
  if (!V_Core::Main_Gameplay) return ComeAboard();
  if (AbstractQuest::Running()) return Learn();
  thoughts = 0;
  if (Ref<InFront> top = InFront::Top()) return SeeToWindow(*top);
  window.clear();
  if (InFront::Holds(InFront::Orders) || Now::Defeated()) return Play::Frames(30);
  if (Explore::ExploreMode) return WalkOn();
  ashore = 0;
  if (Now::Map()) return LookAtChart();
  Now::Town() ? StayInHarbour() : StayAtSea();
}

// Has no base class, so the handler for GameError in GoOn does not take it for a refusal, and it
// gets out to PlayVoyage.
struct ItIsLate {};

}  // namespace

void PlayVoyage(Words& words) {
  // Minutes turned into frames, as the hook counts frames; the length does not depend on how fast
  // the machine plays.
  int left = static_cast<int>(words.NextNumber("the minutes") * 60 * Play::FramesPerSecond);
  isTold = !words.AtEnd() && words.Next("told") == "told";
  static Random luck("voyage");
  // Each time that the game begins it is later.
  Voyager captain(static_cast<unsigned>(luck.Range(0, 1 << 30)) ^
                  static_cast<unsigned>(Clock::UtcNow().Ticks() / 10'000'000));
  LogBook log;
  std::string trouble;
  Play::isTimed = true;
  // Runs inside whatever is being played, so time can run out in the middle of a command. It holds
  // references to the variables of this function and must not outlive them.
  auto before = std::exchange(Play::afterFrame, [&] {
    log.Note();
    ++framesPlayed;
    constexpr double halting = 20;
    if (Play::frameTime > halting && Now::Clear())
      Tell("a frame of " + ToText(std::llround(Play::frameTime)) + " ms");
    if (--left <= 0) throw ItIsLate{};
  });
  try {
    while (!Application::IsOver()) captain.GoOn();
  } catch (const ItIsLate&) {
  } catch (const Stuck& stuck) {
    trouble = stuck.why;
  }
  // Put back before the report and the screenshot, so that neither is counted as part of the
  // voyage.
  Play::afterFrame = before;
  log.Print();
  for (const auto& [what, count] : captain.seen) std::cout << "  " << count << " x " << what << '\n';
  std::cout << "it is " << Clock::UtcNow().Print("yyyy-MM-ddTHH:mm") << std::endl;
  // Thrown last, so that the log and the counts are printed for a failed voyage as well. Running
  // out of time is the normal end and leaves this text empty.
  if (!trouble.empty()) {
    TryCommand("shot build/voyage/stuck.png");
    throw GameError(trouble);
  }
}
