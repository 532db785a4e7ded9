// Builds the models of content/models from the table of ships and from the props, and the ships' templates:
//   build/shipwright content
// Every build runs it after a change.

#include <atomic>
#include <functional>
#include <iostream>
#include <thread>

#include "engine/base/error.h"
#include "engine/data/files.h"
#include "game/world/land.h"
#include "tools/shipwright/ashore.h"
#include "tools/shipwright/deck_gear.h"
#include "tools/shipwright/deck_plan.h"
#include "tools/shipwright/finery.h"
#include "tools/shipwright/fitting_out.h"
#include "tools/shipwright/landscape.h"
#include "tools/shipwright/props.h"
#include "tools/shipwright/wreckage.h"

namespace {

// Sails that move as a whole stand each in its own frame.
void AddAlone(Draft& model, const std::string& name, const char* material, const Part& shape,
              const Pose& frame) {
  // The shape comes in the ship's own space. Taking the frame out of its points and giving it to
  // the part as its pose leaves it where it was, but lets it move about that frame.
  Part& part = model.Add(name, material);
  part.pose = frame;
  part.Join(shape, Inverse(frame));
}

// Panels and sails share one running number: after three panels the first sail gets 3. It goes
// both into Sew and into the names of the parts, so the order of the lists matters.
void AddSails(const Measures& m, const Rigging& rigging, Draft& model) {
  int number = 0;
  for (const Rigging::Panel& panel : rigging.panels) {
    Part shape = panel.sail.Sew(m, number);
    shape.Rope(panel.sail.spar.At(-0.02f), panel.sail.spar.At(1.03f), 0.004f, m.Timber());
    AddAlone(model, Numbered("Panel", number++), "sail", shape, panel.sail.Frame());
  }
  // What stands along the ship has its booms and ropes with it.
  Part all, along = rigging.swinging;
  for (const Sail& sail : rigging.sails) {
    if (m.cursed) {
      AddAlone(model, Numbered("Sail", number), "sail-worn", sail.Sew(m, number), sail.Frame());
    } else {
      // Square sails and those between masts go straight to `all`. The others gather in `along`
      // with the swinging rigging, because GoOver below is meant for these alone.
      Part& rig = sail.cut == Sail::Cut::Square || sail.isBetweenMasts ? all : along;
      rig.Join(sail.Sew(m, number));
      rig.Join(sail.Sheets());
    }
    ++number;
  }
  // This has to come before the join, or GoOver would also work on the square sails and the braced
  // rigging.
  along.GoOver();
  all.Join(rigging.braced);
  all.Join(along);
  if (!all.IsEmpty()) model.Add("Sails", "sail").Join(all);
}

void Save(const Draft& model, const std::string& content, const std::string& name) {
  model.Write(content + "/models/" + name + ".glb");
}

// The hull comes first, since joinery and rigging are made from it, and the deck plan and finery
// need those in turn. Name and number become file names, so two ships must not share either: the
// pieces run side by side and would write over each other.
void BuildShip(const Measures& m, const std::string& content) {
  Hull hull(m);
  Joinery joinery(hull);
  Rigging rigging(hull);

  // The whole ship; what is shown in its place from afar; and what is shown only now and then.
  Draft near, far, more;
  Part& body = near.Add("HullNear", "hull");
  hull.Build(body, Grain::Near);
  joinery.Outside(body, Grain::Near);
  joinery.Aboard(body);
  near.Add("Masts", "hull").Join(rigging.near);
  joinery.Gear(near.Add("Gear", "hull"));
  joinery.Gratings(near.Add("Gratings", "hull"));
  AddSails(m, rigging, near);

  Part& coarse = far.Add("Hull", "hull");
  hull.Build(coarse, Grain::Far);
  joinery.Outside(coarse, Grain::Far);
  far.Add("Masts", "hull").Join(rigging.far);

  joinery.Trifles(more.Add("Trifles", "hull"));
  rigging.Poles(more.Add("Poles", "hull"));
  BuildWreckage(hull, more);

  Save(near, content, m.name);
  Save(far, content, m.name + "-far");
  Save(more, content, m.name + "-more");
  Plan plan("Ships.ship", "ships.txt");
  FittingOut(hull, joinery, rigging).Write(plan.Root());
  DeckPlan deck(hull, joinery, rigging);
  deck.Write(plan.Root());
  Finery finery(m, hull, rigging, deck);
  finery.Write(plan.Root()["Model"]["Visual"]);
  Draft lanterns;
  finery.BuildLanterns(lanterns);
  Save(lanterns, content, m.name + "-lanterns");
  plan.Write(content + "/templates/Ships/Rank" + std::to_string(m.number) + ".xml");
}

// Writes a near and a far model and a template for each. A tile's templates go to Coast/, an
// island's to LocationsTemplates/ with isle- before the name.
void BuildLand(const Land& land, const std::string& content) {
  Landscape landscape(land);
  std::string name = "land/" + land.Name(), file = content + "/templates/" +
                                                   (land.IsTile() ? "Coast/" : "LocationsTemplates/isle-") +
                                                   land.Name();
  Draft near, far;
  landscape.Build(near, Grain::Near);
  landscape.Build(far, Grain::Far);
  Save(near, content, name);
  Save(far, content, name + "-far");

  // The near template names both meshes and holds the ground and the shores. The far one has the
  // far mesh as its only mesh.
  Plan nearPlan("Coast.land", "lands.txt"), farPlan("Coast.land", "lands.txt");
  Tag root = nearPlan.Root().Set("mesh", name).Set("farMesh", name + "-far");
  // The test for a tile stands in the loop's condition, so an island gets no shores at all.
  for (int side = 0; land.IsTile() && side < Land::Sides; ++side) {
    Draft shore;
    Landscape(land.ShoreOn(side)).BuildShore(shore);
    std::string sideName = Land::SideNames[side];
    Save(shore, content, name + "-" + sideName);
    root.Add(sideName, "Coast.edge").Set("mesh", name + "-" + sideName);
  }
  landscape.WriteGround(root["Ground"]);
  nearPlan.Write(file + ".xml");
  farPlan.Root().Set("mesh", name + "-far").Set("farGrain", 0);
  farPlan.Write(file + "-far.xml");
}

using Work = std::vector<std::function<void()>>;

// The tables are read here, before any worker starts. The pieces run after this function has
// returned, so they hold copies of the measures, the land and the path. Only a prop is held by
// reference, so the list from Props() must outlive the work.
Work AllWork(const std::string& content) {
  Work work{[=] { BuildLanding(content); }};
  for (const Measures& measures : ReadMeasures(Files::Read(content + "/models/ships.txt")))
    work.push_back([=] { BuildShip(measures, content); });
  for (const Land& land : Land::Read(Files::Read(content + "/models/lands.txt")))
    if (!land.IsExplored()) work.push_back([=] { BuildLand(land, content); });
  for (const Prop& prop : Props())
    work.push_back([&prop, content] {
      Draft model;
      prop.build(model);
      Save(model, content, prop.name);
    });
  work.push_back([=] {
    Draft gear;
    DeckGear::Build(gear);
    Save(gear, content, "deck-gear");
  });
  return work;
}

// Each core takes the next piece.
void DoAll(const Work& work) {
  std::atomic<size_t> next = 0;
  std::atomic<bool> failed = false;
  // hardware_concurrency may return 0, and then one worker still has to do it all.
  std::vector<std::jthread> workers(std::max(1u, std::thread::hardware_concurrency()));
  for (std::jthread& worker : workers)
    worker = std::jthread([&] {
      // The atomic step hands out each index once. A piece that throws is reported and the worker
      // goes on with the next, so one run shows the errors of all failed pieces.
      for (size_t i = next++; i < work.size(); i = next++) try {
          work[i]();
        } catch (const std::exception& error) {
          std::cerr << error.what() << std::endl;
          failed = true;
        }
    });
  // Destroying a jthread joins it. Only after that is `failed` final.
  workers.clear();
  if (failed) throw GameError("not all models could be built");
}

}  // namespace

// The program's own name counts too, so 2 means one argument. Whatever is thrown while the work is
// listed or done ends here, with exit code 1.
int main(int count, char** arguments) try {
  if (count != 2) throw GameError("usage: shipwright CONTENT");
  DoAll(AllWork(arguments[1]));
} catch (const std::exception& error) {
  std::cerr << error.what() << std::endl;
  return 1;
}
