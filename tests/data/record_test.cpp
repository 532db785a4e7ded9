/*
 * Turns records into JSON and back by the fields that each type lists in its Fields method.
 * Writing follows the order of that list, and reading fills an existing record, so whatever the
 * text lacks keeps its value. Three things break this symmetry and are checked here: computed
 * values, read-only members, and defaults that may be left out. A wrong value is reported with the
 * names of the members that lead to it.
 */
#include <gtest/gtest.h>

#include <limits>

#include "engine/base/date.h"
#include "engine/scene/fields.h"

// Saved records, as the save files and the cloud hold them.

namespace {

// The value 7 differs from the position 1, which shows that the number itself is written.
enum class Rank { Sailor, Captain = 7 };

struct Step {
  int counter = 0;
  List<bool> flags;

  static void Fields(FieldList& f) {
    // The default for saving differs from the initial 0. When defaults are left out, -1 is omitted
    // and 0 has to be written.
    f.Game("counter", &Step::counter).Default(-1);
    f.Game("flags", &Step::flags);
  }
};

struct Skills {
  int repair = 1;
  int aim = 2;

  int Sum() const { return repair + aim; }

  static void Fields(FieldList& f) {
    f.Game("repair", &Skills::repair);
    f.Game("aim", &Skills::aim);
    // Written with the others, but ignored when read, since it follows from them.
    f.Computed("Sum", &Skills::Sum);
  }
};

struct Profile {
  std::string name = "Анна \"A\"\n";
  long long ticks = std::numeric_limits<long long>::max();
  float morale = 0.1f;
  double spent = 3;
  bool finished = false;
  Rank rank = Rank::Captain;
  Date next;
  TimeSpan played;
  Skills skills;
  Array<int, 2> map;
  List<Step> steps;
  int version = 2;

  // Values other than zero show whether a shorter array in the text leaves the rest alone.
  Profile() { map = {4, 5}; }

  static void Fields(FieldList& f) {
    f.Game("name", &Profile::name);
    f.Game("ticks", &Profile::ticks);
    f.Game("morale", &Profile::morale);
    f.Game("spent", &Profile::spent);
    f.Game("finished", &Profile::finished);
    f.Game("rank", &Profile::rank);
    f.Game("next", &Profile::next);
    f.Game("played", &Profile::played);
    f.Game("skills", &Profile::skills);
    f.Game("map", &Profile::map);
    f.Game("steps", &Profile::steps);
    f.Game("version", &Profile::version).ReadOnly();
  }
};

// Starts from a fresh record, so members missing in the text show their initial values.
Profile Read(std::string_view json, Defaults defaults = Defaults::Write) {
  Profile profile;
  FromJson(profile, Json::Parse(json), defaults);
  return profile;
}

}  // namespace

TEST(Record, IsWrittenWholeAndInOrder) {
  Profile profile;
  profile.next = Date(2030, 5, 1, 12, 0, 0, Date::Kind::Utc);
  // 25 hours are written as one day and one hour, "1.01:00:00".
  profile.played = TimeSpan::FromHours(25);
  profile.steps = {Step{3, {true, false}}, Step{}};
  std::string json = ToJson(profile);
  EXPECT_EQ(
      json,
      R"({"name":"Анна \"A\"\n","ticks":9223372036854775807,"morale":0.1,"spent":3.0,"finished":false,)"
      R"("rank":7,"next":"2030-05-01T12:00:00Z","played":"1.01:00:00","skills":{"repair":1,"aim":2,"Sum":3},)"
      R"("map":[4,5],"steps":[{"counter":3,"flags":[true,false]},{"counter":0,"flags":[]}],"version":2})");
  // Comparing the texts covers every listed member without an operator to compare records.
  EXPECT_EQ(ToJson(Read(json)), json);
}

TEST(Record, KeepsWhatTheTextLacks) {
  Profile profile =
      Read(R"({"unknown":{"a":[1]},"skills":{"aim":9,"Sum":50},"name":null,"map":[8],"version":7})");
  EXPECT_EQ(profile.skills.aim, 9);
  EXPECT_EQ(profile.skills.repair, 1) << "nested records are filled in place";
  EXPECT_EQ(profile.name, Profile().name);
  // An array of fixed size is filled from the front: [8] replaces the 4 and leaves the 5.
  EXPECT_EQ(profile.map[0], 8);
  EXPECT_EQ(profile.map[1], 5);
  EXPECT_EQ(profile.version, 2) << "read-only";
  EXPECT_EQ(profile.next, Date());

  profile.steps = {Step{1, {true}}, Step{2, {}}};
  // The new step has no flags, although the old one in its place had one: elements of a list are
  // made anew, unlike nested records.
  FromJson(profile, Json::Parse(R"({"steps":[{"counter":5}]})"));
  ASSERT_EQ(profile.steps.Count(), 1) << "lists are replaced";
  EXPECT_EQ(profile.steps[0].flags.Count(), 0);
}

TEST(Record, LeavesOutDefaultsAtEveryDepth) {
  Profile profile;
  profile.steps = {Step{-1, {}}, Step{0, {true}}};
  std::string json = ToJson(profile, Defaults::LeaveOut);
  // The first step equals its defaults and shrinks to {}, but it still has to be there, or the
  // second would move up.
  EXPECT_EQ(json, R"({"steps":[{},{"counter":0,"flags":[true]}]})");
  // Reading must know that defaults were left out: the empty step gets its -1 back, not the
  // initial 0.
  EXPECT_EQ(ToJson(Read(json, Defaults::LeaveOut)), ToJson(profile));
}

TEST(Record, SaysWhichMemberIsWrong) {
  // Nested names are joined from the outside in, and an error at the top is called JSON.
  // 5000000000 is a sound number but does not fit an int.
  struct {
    const char *json, *member;
  } cases[] = {{R"({"skills":{"aim":"x"}})", "skills: aim: "},
               {R"({"skills":{"aim":5000000000}})", "skills: aim: "},
               {R"({"steps":{}})", "steps: "},
               {R"({"next":"yesterday"})", "next: "},
               {R"({"finished":1})", "finished: "},
               {R"([])", "JSON: "}};
  for (auto& c : cases) {
    try {
      Read(c.json);
      ADD_FAILURE() << c.json;
    } catch (const FormatError& error) {
      EXPECT_TRUE(std::string_view(error.what()).starts_with(c.member)) << error.what();
    }
  }
}
