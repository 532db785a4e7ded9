// Builds the models of content/models from the table of ships and from the props:
//   build/shipwright content/models

#include <fstream>
#include <iostream>
#include <sstream>

#include "engine/base/error.h"
#include "tools/shipwright/finery.h"
#include "tools/shipwright/fitting_out.h"
#include "tools/shipwright/props.h"
#include "tools/shipwright/rigging.h"

namespace {

void Build(const Measures& measures, Model& model) {
  Hull hull(measures);
  Rigging rigging(measures, hull);
  Part& near = model.Add("HullNear", "hull");
  hull.BuildNear(near);
  hull.AddGuns(model, near);
  Part& masts = model.Add("Masts", "wood");
  Part& sails = model.Add("Sails", "sail");
  rigging.Build(model, masts, sails);

  // Where shots strike, where the crew stands, where the flags fly.
  for (int i = 0; i < 3; ++i) {
    float u = 0.25f + 0.25f * static_cast<float>(i);
    model.AddPoint("Target_" + std::to_string(i), {0, hull.Rail(u) * 0.6f, hull.Z(u)});
  }
  for (int i = 0; i < 6; ++i) {
    float u = 0.28f + 0.1f * static_cast<float>(i), side = i % 2 ? 1.0f : -1.0f;
    model.AddPoint("Crew_" + std::to_string(i),
                   {side * hull.HalfBreadth(u, hull.Deck(u)) * 0.55f, hull.Deck(u), hull.Z(u)}, side * 90);
  }
  model.AddPoint("Ensign", {0, hull.Rail(1) + measures.freeboard * 0.9f, hull.Z(1)});
}

// What is shown in its place from afar, and what shots leave on it.
void BuildFar(const Measures& measures, Model& model) { Hull(measures).BuildFar(model.Add("Hull", "hull")); }

void BuildDamage(const Measures& measures, Model& model) {
  for (int stage = 0; stage < 3; ++stage)
    Hull(measures).BuildDamage(model.Add("Stage_" + std::to_string(stage), "wood"), stage);
}

void Save(const Model& model, const std::string& folder, const std::string& name) {
  model.Write(folder + "/" + name + ".glb");
  std::cout << name << ": " << model.TriangleCount() << " triangles\n";
}

}  // namespace

int main(int count, char** arguments) try {
  if (count != 2) throw GameError("usage: shipwright FOLDER");
  std::string folder = arguments[1];
  std::ifstream file(folder + "/ships.txt");
  if (!file) throw IoError(folder + "/ships.txt cannot be read");
  std::stringstream table;
  table << file.rdbuf();
  for (const Measures& measures : ReadMeasures(table.str())) {
    Model model, far, damage;
    Build(measures, model);
    BuildFar(measures, far);
    BuildDamage(measures, damage);
    Save(model, folder, measures.name);
    Save(far, folder, measures.name + "-far");
    Save(damage, folder, measures.name + "-damage");
    Hull hull(measures);
    Rigging rigging(measures, hull);
    Plan plan("Ships.ship");
    FittingOut(measures, hull, rigging).Write(plan.Root());
    Finery finery(measures, hull, rigging);
    finery.Write(plan.Root()["Model"]["Visual"]);
    Model lanterns;
    finery.BuildLanterns(lanterns);
    Save(lanterns, folder, measures.name + "-lanterns");
    plan.Write(folder + "/../templates/Ships/Rank" + std::to_string(measures.number) + ".xml");
  }
  for (const Prop& prop : Props()) {
    Model model;
    prop.build(model);
    Save(model, folder, prop.name);
  }
} catch (const std::exception& error) {
  std::cerr << error.what() << std::endl;
  return 1;
}
