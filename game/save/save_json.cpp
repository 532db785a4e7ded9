/*
 * Turns the save records into JSON text and back. Reading parses the body, refuses one whose
 * member names fit another record better, fills the record and checks its values, so a caller gets
 * a checked record or an exception. The cloud's text is put together around a profile that is
 * already written, and its size is judged before it is parsed.
 */
#include "game/save/save_json.h"

#include "engine/scene/fields.h"
#include "game/save/cloud_data_container.h"
#include "game/save/save_data_events.h"
#include "game/save/save_data_profile.h"
#include "game/save/save_data_settings.h"

namespace {

template <class Record>
long MembersKnownTo(const Json& json) {
  return std::ranges::count_if(json.Members(),
                               [](const Json::Member& m) { return RecordFields<Record>().Find(m.first); });
}

// Since every member may be missing, any JSON would pass for a new game, and be saved over the real one.
template <class Record>
bool LooksLike(const Json& json) {
  long own = MembersKnownTo<Record>(json);
  // A tie passes. A body with six names known to the events and one to the profile gives 1 against
  // 6 when read as a profile, and is refused; "{}" gives 0 and is refused too.
  return own > 0 &&
         own == std::max({MembersKnownTo<SaveDataSettings>(json), MembersKnownTo<SaveDataProfile>(json),
                          MembersKnownTo<SaveDataEvents>(json)});
}

template <class Record>
Record Read(std::string_view body, Defaults defaults = Defaults::Write) {
  Json json = Json::Parse(body);
  if (!LooksLike<Record>(json)) throw FormatError("it holds something else");
  Record record;
  FromJson(record, json, defaults);
  if constexpr (requires { record.CheckValues(); }) record.CheckValues();
  return record;
}

}  // namespace

std::string SaveJson::Write(const SaveDataSettings& settings) { return ToJson(settings); }
std::string SaveJson::Write(const SaveDataProfile& profile) { return ToJson(profile); }
// ReadEvents passes the same LeaveOut; change the two together.
std::string SaveJson::Write(const SaveDataEvents& events) { return ToJson(events, Defaults::LeaveOut); }

std::string SaveJson::Write(const CloudDataContainer& container, std::string_view profile) {
  std::string json;
  for (const Field& field : RecordFields<CloudDataContainer>().Fields()) {
    json += json.empty() ? '{' : ',';
    Json::AppendText(json, field.name);
    json += ':';
    // Found by its address, not by its name. The text goes in as it is, so it must be complete
    // JSON.
    if (field.In(&container) == &container.profile)
      json += profile;
    else
      field.type->Write(json, field.In(&container));
  }
  return json += '}';
}

SaveDataSettings SaveJson::ReadSettings(std::string_view body) { return Read<SaveDataSettings>(body); }
SaveDataProfile SaveJson::ReadProfile(std::string_view body) { return Read<SaveDataProfile>(body); }
SaveDataEvents SaveJson::ReadEvents(std::string_view body) {
  return Read<SaveDataEvents>(body, Defaults::LeaveOut);
}

CloudDataContainer SaveJson::ReadCloud(std::string_view body) {
  // Ten times what a long game has. A value takes fifty times its text's room once it is parsed.
  constexpr long MostValues = 500'000;
  // Counted on the raw text, before the parser takes its room; commas and brackets inside strings
  // count too.
  if (std::ranges::count_if(body, [](char c) { return c == ',' || c == '[' || c == '{'; }) > MostValues)
    throw FormatError("it holds more than any game");
  Json json = Json::Parse(body);
  if (!LooksLike<SaveDataProfile>(json["profile"])) throw FormatError("it holds no profile");
  CloudDataContainer container;
  FromJson(container, json);
  container.CheckValues();
  return container;
}
