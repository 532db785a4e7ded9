/*
 * Turns the table of scripts into bytes and back. Read and Write send a list of NewEvent through
 * the same Pass functions, with a Reader or a Writer as the file, down from script to step to
 * choices and tasks until only numbers and texts are left. The order in which a record lists its
 * members is the format itself, as no names go with the values. Whoever adds, drops or swaps a
 * member has to write the table anew.
 */
#include "game/events/events_data_asset.h"

#include "engine/data/bytes.h"
#include "game/events/new_event.h"

namespace {

// Whatever is written goes the same way as whatever is read, so each record lists its members once.

struct Writer {
  template <class T>
  void Number(T& number) {
    bytes.Write<T>(number);
  }
  void Text(std::string& text) { bytes.WriteBytes(text); }

  ByteWriter bytes;
};

struct Reader {
  template <class T>
  void Number(T& number) {
    number = bytes.Read<T>();
  }
  // Reads as many bytes as the text is long already, so PassSize must have resized it first.
  void Text(std::string& text) { text = bytes.ReadBytes(static_cast<long long>(text.size())); }

  ByteReader bytes;
};

// ---- what members are made of

template <class File, class... Members>
void PassAll(File& file, Members&... members) {
  (Pass(file, members), ...);
}

// PassAll stands above these overloads and finds them all the same, because Reader and Writer
// belong to this namespace. A file type from elsewhere would not bring them along.
template <class File>
void Pass(File& file, int& number) {
  file.Number(number);
}
template <class File>
void Pass(File& file, float& number) {
  file.Number(number);
}
template <class File>
void Pass(File& file, bool& flag) {
  unsigned char number = flag;
  file.Number(number);
  flag = number;
}
template <class File>
void Pass(File& file, Flag& flag) {
  Pass(file, flag.on);
}
template <class File>
void Pass(File& file, int_z& counter) {
  int number = counter;
  file.Number(number);
  counter.Set(number);
}
template <class File>
void Pass(File& file, Vec3& place) {
  PassAll(file, place.x, place.y, place.z);
}
template <class File, class T>
requires std::is_enum_v<T>
void Pass(File& file, T& word) {
  // Enumerators go as their numbers, so renumbering an enum changes the meaning of a table already
  // written.
  int number = static_cast<int>(word);
  file.Number(number);
  word = static_cast<T>(number);
}

// Nothing in a script is longer than that.
template <class File, class T>
void PassSize(File& file, T& list) {
  // Two bytes hold the length, so 65535 is the most. Reading, the resize makes the room that is
  // filled next; writing, it changes nothing.
  auto size = static_cast<unsigned short>(list.size());
  file.Number(size);
  list.resize(size);
}
template <class File>
void Pass(File& file, std::string& text) {
  PassSize(file, text);
  file.Text(text);
}
template <class File, class T>
void Pass(File& file, List<T>& list) {
  PassSize(file, list);
  for (auto& item : list) Pass(file, item);
}
template <class File, class T>
void Pass(File& file, std::optional<T>& member) {
  // The flag goes first, and an absent member is the flag alone. Reading, an empty member is
  // created before it can be filled.
  bool isThere = member.has_value();
  Pass(file, isThere);
  if (!isThere) return member.reset();
  if (!member) member.emplace();
  Pass(file, *member);
}

// ---- the records

template <class File>
void Pass(File& file, TaskCondition& c) {
  PassAll(file, c.type, c.valueName, c.valueCount, c.paramsInt, c.paramsString, c.counterForTask);
}
template <class File>
void Pass(File& file, OptionsForTask& o) {
  PassAll(file, o.conditions, o.nextQuest, o.nextStepInLandQuest);
}
template <class File>
void Pass(File& file, LandTaskCondition& t) {
  PassAll(file, t.type, t.valueName, t.valueCount, t.intParams, t.floatParams, t.stringParams, t.boolParams,
          t.options, t.counterForTask, t.nextTask, t.enemyRank);
}
template <class File>
void Pass(File& file, TasksForLandQuests& t) {
  PassAll(file, t.conditions, t.nextQuest, t.lvlOfLandGameplay);
}
template <class File>
void Pass(File& file, WaterFightCondition& c) {
  PassAll(file, c.conditionType, c.value);
}
template <class File>
void Pass(File& file, WaterFightOption& o) {
  PassAll(file, o.conditions, o.nextStep, o.nextQuest);
}
template <class File>
void Pass(File& file, WaterFightTasks& t) {
  PassAll(file, t.type, t.paramInt, t.paramString, t.paramFloat, t.paramBool, t.options, t.nextStep);
}
template <class File>
void Pass(File& file, WaterMultiPhase& b) {
  PassAll(file, b.stepNumber, b.tasks, b.nextQuest);
}
template <class File>
void Pass(File& file, CMD& s) {
  // Events, goods, ships and loot go as ids. The pointers, such as param_event and param_tovar,
  // are not listed, so Read leaves them unset.
  PassAll(file, s.type, s.IF, s.WAIT, s.DO, s.param_strLOC, s.param_int, s.param_int_extra1, s.param_flo,
          s.param_vec3, s.param_str, s.param_bool, s.multiChoice, s.landTasks, s.waterMultiPhase,
          s.param_event_ids, s.param_tovar_ids, s.param_ship_ids, s.param_loot_ids, s.param_reward_repair,
          s.param_reward_recruitment, s.param_int_save, s.param_journ_save);
}
template <class File>
void Pass(File& file, NewEvent& e) {
  PassAll(file, e.ID, e.NAME, e.IS_LEGEND, e.HAVE_QWEST, e.SaveIndex, e.ENABLE, e.SCR);
}

}  // namespace

List<NewEvent> EventsDataAsset::Read(std::string_view bytes) {
  Reader reader{ByteReader(bytes)};
  List<NewEvent> events;
  Pass(reader, events);
  return events;
}

// Taken by value because Pass wants members that it may change, even when writing; the caller's
// list stays untouched.
std::string EventsDataAsset::Write(List<NewEvent> events) {
  Writer writer;
  Pass(writer, events);
  return writer.bytes.Bytes();
}
