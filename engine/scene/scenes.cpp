/*
 * Loads, opens and closes scenes. A scene's file is read into a Draft, a set of prototype trees,
 * and opening it copies these trees into a live scene and wakes the copies. Requests that wait for
 * the next frame become Tasks in one queue, which Scenes::Advance works through in order; Add and
 * Close act at once and pass the queue by. A Replace closes the old scenes only when its draft is
 * known to be whole, so a failed load leaves them open. The caller and the Task share one Loading,
 * through which progress and result come back.
 */
#include "engine/scene/scenes.h"

#include <algorithm>
#include <map>
#include <utility>
#include <vector>

#include "engine/assets/shelf.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/content/builder.h"
#include "engine/content/check.h"
#include "engine/content/mistakes.h"
#include "engine/picture/ahead.h"
#include "engine/scene/life.h"
#include "engine/scene/template.h"

namespace {

// The place in this list is a scene's number. Empty lines are dropped before counting: "A", "",
// "B" gives B the number 1. The file is looked up at each call, and without it the list is empty.
List<std::string> MainNames() {
  std::string file = Assets::FindFile("main", {"scenes"}, {".txt"});
  if (file.empty()) return {};
  List<std::string> names = Split(Assets::ReadFile(file), '\n');
  for (std::string& name : names) name = Trim(name);
  std::erase(names, "");
  return names;
}

// A scene's file, read and ready to be copied.
class Draft {
 public:
  // What is to take the place of all else has to be whole.
  Draft(const std::string& name, bool replaces) : name(name) {
    try {
      Asset<Source> source = Assets::Find<Source>("scenes/" + name);
      if (!source) throw IoError("there is no such file");
      bool isWhole = true;
      roots = BuildScene(*source, Empties::Ignore, &isWhole);
      // The roots are stored by now and the error is caught in this constructor, so the destructor
      // still runs and deletes them.
      if (replaces && !isWhole) throw FormatError("parts of it are missing");
      isThere = true;
    } catch (const GameError& error) {
      EngineLog::Error("The scene \"" + name + "\" cannot be loaded: " + error.what());
    }
  }
  Draft(const Draft&) = delete;
  ~Draft() {
    for (Object* root : roots) Template::Delete(root);
  }

  bool IsThere() const { return isThere; }

  // The draft keeps its trees and hands out copies, so a kept one can be opened again and again.
  Scene* Open(bool beside) const {
    Scene* active = beside ? Scene::Active() : nullptr;
    Scene* scene = Life::OpenScene(name, beside ? -1 : MainNames().IndexOf(name));
    scene->MakeActive();
    std::vector<Object*> copies = Life::CopyTrees(roots, nullptr);
    for (const Object* copy : copies) Ahead::Ask(*copy);
    Ahead::isWaitedFor |= !beside;
    // The new scene was active only to receive the copies. The old one is active again before
    // their hooks run, so what those make belongs to it.
    if (active) active->MakeActive();
    Life::Awaken(copies);
    return scene;
  }

 private:
  std::string name;
  bool isThere = false;
  std::vector<Object*> roots;
};

// What Scenes::keepsRead has kept, until content is read anew.
class KeptDrafts final : public AnyShelf {
 public:
  std::shared_ptr<Draft> Read(const std::string& name) {
    if (auto known = drafts.find(name); known != drafts.end()) return known->second;
    auto draft = std::make_shared<Draft>(name, true);
    // A failed read is not kept, so the next request tries the file again.
    if (Scenes::keepsRead && draft->IsThere()) drafts[name] = draft;
    return draft;
  }
  void Clear() override { drafts.clear(); }

 private:
  // Left alone at the program's end.
  std::map<std::string, std::shared_ptr<Draft>>& drafts = *new std::map<std::string, std::shared_ptr<Draft>>;
};

KeptDrafts keptDrafts;

const ContentCheck mainScenes([] {
  for (const std::string& name : MainNames())
    if (!Assets::Find<Source>("scenes/" + name))
      Mistakes::Report("content/scenes/main.txt", "", "there is no scene " + name);
});

void CloseAll() {
  while (!Life::Scenes().empty()) {
    // The active one last: what the dying still make belongs to it.
    const std::vector<Scene*>& open = Life::Scenes();
    auto other =
        std::find_if(open.begin(), open.end(), [](Scene* scene) { return scene != Scene::Active(); });
    Life::CloseScene(other == open.end() ? *open.front() : **other);
  }
}

}  // namespace

// What Advance has to do, at once or in two turns.
struct Scenes::Task {
  enum class Kind { Replace, Add, Close } kind;
  std::string name;
  Ref<Scene> closing;
  bool isSlow = true;
  std::shared_ptr<Loading> loading = std::make_shared<Loading>();
  std::shared_ptr<Draft> draft;

  void Finish(Ref<Scene> scene) const {
    loading->result = scene;
    loading->progress = 1;
  }

  void Advance() {
    if (kind == Kind::Close) {
      Scenes::Close(closing);
      return Finish({});
    }
    if (!draft) {
      draft = kind == Kind::Replace ? keptDrafts.Read(name) : std::make_shared<Draft>(name, false);
      loading->progress = Loading::Read;
      if (isSlow) return;
    }
    // Only a draft that can be opened is held back; a failed one finishes at once, without a
    // result.
    if (loading->isHeld && draft->IsThere()) return;
    if (kind == Kind::Replace && draft->IsThere()) CloseAll();
    Finish(draft->IsThere() ? draft->Open(kind == Kind::Add) : nullptr);
  }
};

static std::vector<Scenes::Task> tasks;

static Scenes::LoadingPointer Ask(Scenes::Task task) {
  tasks.push_back(std::move(task));
  return tasks.back().loading;
}

void Scenes::Advance() {
  // What a hook asks for in here has its turn in the next frame.
  std::vector<Task> waiting = std::exchange(tasks, {}), unfinished;
  for (Task& task : waiting) {
    task.Advance();
    if (!task.loading->IsDone()) {
      unfinished.push_back(std::move(task));
    } else if (task.kind == Task::Kind::Replace && task.loading->Result()) {
      // What was on its way to the scenes of before has lost its place.
      for (Task& late : unfinished) late.Finish({});
      // Only tasks ahead of this one are dropped: an AddLater that has just been read ends without
      // a result, while one queued behind the Replace goes on beside the new scene.
      unfinished.clear();
    }
  }
  // Unfinished tasks go before those asked for meanwhile, which keeps the order of asking.
  tasks.insert(tasks.begin(), unfinished.begin(), unfinished.end());
}

void Scenes::Reset() { tasks.clear(); }

std::string Scenes::MainName(int number) { return MainNames()[number]; }

void Scenes::Open(std::string_view name) { Ask({Task::Kind::Replace, std::string(name), {}, false}); }
Scenes::LoadingPointer Scenes::OpenLater(std::string_view name) {
  return Ask({Task::Kind::Replace, std::string(name)});
}

Ref<Scene> Scenes::Add(std::string_view name) {
  Draft draft{std::string(name), false};
  return draft.IsThere() ? draft.Open(true) : nullptr;
}
Scenes::LoadingPointer Scenes::AddLater(std::string_view name) {
  return Ask({Task::Kind::Add, std::string(name)});
}

// A CloseLater whose scene is gone by its turn gets here with an empty reference, and still
// finishes.
void Scenes::Close(Ref<Scene> scene) {
  if (scene) Life::CloseScene(*scene);
}
Scenes::LoadingPointer Scenes::CloseLater(Ref<Scene> scene) { return Ask({Task::Kind::Close, {}, scene}); }

Ref<Scene> Scenes::Find(std::string_view name) {
  for (Scene* scene : Life::Scenes())
    if (scene->Name() == name) return scene;
  return {};
}
