/*
 * Reads the indented text sources into entries, records and settings, and runs the tools that make
 * tables from them. Text is cut into ever smaller pieces, from line to word to name and value, and
 * each cut carries its file, line and column along, so that a mistake found late can still name
 * its place. Failures are thrown from wherever they are found and end in RunMaker, which keeps the
 * message in a file until a later run succeeds.
 */
#include "tools/make_tables/source_file.h"

#include <unistd.h>

#include <iostream>
#include <map>

#include "engine/assets/asset.h"
#include "engine/base/text.h"
#include "engine/data/files.h"

Piece Piece::Part(size_t start, size_t length) const {
  // The column moves on by the TextLength of what is skipped, while start and length count bytes.
  return {text.substr(start, length), file, line, column + TextLength(text.substr(0, start))};
}

Piece Piece::Trimmed() const {
  std::string_view kept = Trim(text);
  // Trim gives a view into text, so the distance of the two pointers is the number of bytes cut
  // off in front. That distance is not asked for when nothing is left.
  return Part(kept.empty() ? 0 : kept.data() - text.data(), kept.size());
}

List<Piece> Piece::Split(char separator) const {
  List<Piece> parts;
  // Empty parts are kept: "a,,b" gives three, and an empty text gives one. At the last part end is
  // npos, and a length that reaches beyond the text means all the rest.
  for (size_t start = 0, end = 0; end != std::string::npos; start = end + 1) {
    end = text.find(separator, start);
    parts.push_back(Part(start, end - start).Trimmed());
  }
  return parts;
}

List<Piece> Piece::Words() const {
  List<Piece> words = Split(' ');
  std::erase_if(words, [](const Piece& word) { return word.text.empty(); });
  return words;
}

Piece Piece::FirstWord() const {
  Piece all = Trimmed();
  return all.Part(0, all.text.find(' '));
}

std::string Piece::Place() const { return file + ":" + ToText(line) + ":" + ToText(column); }

void Piece::Fail(const std::string& what) const { throw FormatError(Place() + ": " + what); }

const std::string& Piece::Whole() const {
  // The number is parsed only as a test. What goes on is the text as it was written, by a
  // reference that lives no longer than this piece.
  if (!ParseInt(text)) Fail("\"" + text + "\" is no whole number");
  return text;
}

const std::string& Piece::Fraction() const {
  if (!ParseFloat(text)) Fail("\"" + text + "\" is no number");
  return text;
}

List<Piece> Piece::Parts(int count, const char* shape) const {
  List<Piece> parts = Split('/');
  if (parts.Count() != count) Fail("\"" + text + "\" is not " + shape);
  return parts;
}

List<List<Piece>> ReadEntries(const std::string& file) {
  return EntriesOf(Files::Read(Assets::Root() + "source/" + file), "content/source/" + file);
}

List<List<Piece>> EntriesOf(const std::string& text, const std::string& name) {
  List<List<Piece>> entries;
  int number = 0;
  // A tab would end a cell or a word of the table.
  for (const std::string& raw : SplitLines(ReplaceAll(text, "\t", " "))) {
    // Every line is counted, also the blank ones and comments that are skipped below, so that
    // places agree with the file. After trimming, column 1 means that nothing stood before the
    // text, which is what begins an entry.
    Piece line = Piece{raw, name, ++number}.Trimmed();
    if (line.text.empty() || line.text.front() == '#') continue;
    if (line.column == 1) entries.emplace_back();
    if (entries.empty()) line.Fail("this line is indented, but has nothing to go on with");
    entries.back().push_back(line);
  }
  return entries;
}

List<std::string> SourceFiles(const std::string& folder) {
  List<std::string> files;
  for (const std::string& name : Files::Names(Assets::Root() + "source/" + folder))
    if (name.ends_with(".txt")) files.push_back(folder + "/" + name);
  return files;
}

const Piece* Record::Find(std::string_view name) const {
  for (const Setting& setting : settings)
    if (setting.name.text == name) return &setting.value;
  return nullptr;
}

void Record::Default(const std::string& name, const std::string& value) {
  if (Find(name)) return;
  settings.push_back({id, id});
  settings.back().name.text = name;
  settings.back().value.text = value;
}

static Setting ReadSetting(const Piece& word) {
  size_t sign = word.text.find('=');
  // A name alone gets an empty value at the place of the word. Otherwise the first '=' divides:
  // "a=b=c" is the name "a" with the value "b=c".
  if (sign == std::string::npos) return {word, word.Part(0, 0)};
  if (sign + 1 == word.text.size()) word.Fail("nothing stands behind the '='");
  return {word.Part(0, sign), word.Part(sign + 1)};
}

Record ReadRecord(const List<Piece>& entry) {
  List<Piece> words;
  for (const Piece& line : entry) std::ranges::copy(line.Words(), std::back_inserter(words));
  // There is a first word, for EntriesOf keeps no empty line. If it holds a '=', it is most likely
  // a setting whose line should have been indented.
  Record record{words[0]};
  if (record.id.text.find('=') != std::string::npos)
    record.id.Fail("an id has to come first; or indent the line");
  for (int i = 1; i < words.Count(); ++i) record.settings.push_back(ReadSetting(words[i]));
  return record;
}

List<Record> ReadRecords(const std::string& file) {
  List<Record> records;
  List<Setting> common;
  for (const List<Piece>& lines : ReadEntries(file)) {
    const Record own = ReadRecord(lines);
    if (own.id.text == "each") {
      common = own.settings;
      continue;
    }
    Record& record = records.emplace_back(own);
    // The question goes to own, not to the growing record: a name that stands twice in the common
    // settings then arrives twice, while one that the entry says itself keeps out all common ones
    // of that name.
    for (const Setting& setting : common)
      if (!own.Find(setting.name.text)) record.settings.push_back(setting);
  }
  return records;
}

void ExpectId(const Piece& id, const List<Record>& records, const char* what) {
  if (std::ranges::none_of(records, [&](const Record& record) { return record.id.text == id.text; }))
    id.Fail("\"" + id.text + "\" is no id of " + what);
}

void ExpectUniqueIds(const List<Record>& records) {
  std::map<std::string, const Piece*> seen;
  for (const Record& record : records)
    if (auto [first, isNew] = seen.emplace(record.id.text, &record.id); !isNew)
      record.id.Fail("\"" + record.id.text + "\" stands at " + first->second->Place() + " already");
}

void WriteMade(const std::string& name, const std::string& text) {
  // The process number gives each running tool a file of its own to write, and only the finished
  // file takes the real name.
  std::string file = Assets::Root() + name, own = file + "." + ToText(getpid());
  Files::Replace(own, text);
  Files::Rename(own, file);
}

static std::string RefusalsFolder() { return Assets::Root() + "refused/"; }

int RunMaker(int count, char** arguments, const std::function<void()>& make) {
  if (count > 1) Assets::SetRoot(arguments[1]);
  // The root has to be set before this line, for the folder of refusals lies in it. A tool called
  // without any '/' keeps its whole name, since npos + 1 is 0.
  std::string tool = arguments[0], refusal = RefusalsFolder() + tool.substr(tool.rfind('/') + 1);
  try {
    make();
    Files::Delete(refusal);
    return 0;
  } catch (const GameError& error) {
    std::cerr << error.what() << '\n';
    Files::Replace(refusal, error.what());
    return 1;
  }
}

std::vector<std::string> RefusedSources() {
  std::vector<std::string> lines;
  for (const std::string& tool : Files::Names(RefusalsFolder()))
    std::ranges::copy(SplitLines(Files::Read(RefusalsFolder() + tool)), std::back_inserter(lines));
  return lines;
}
