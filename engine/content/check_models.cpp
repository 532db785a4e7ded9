/*
 * Loads each .glb and .gltf below models, then a mesh for each node, such as "house/Door" for node
 * "Door" of "house", and checks the shapes. The first exception ends that model and is reported
 * against its file.
 */
#include "engine/content/check.h"
#include "engine/content/mistakes.h"
#include "engine/picture/model_shapes.h"

static const ContentCheck models([] {
  for (const char* ending : {".glb", ".gltf"})
    for (const std::string& path : ContentCheck::Files("models", ending)) {
      try {
        Asset<Model> model = Assets::Find<Model>(path);
        for (const Model::Node& node : model->nodes) Assets::Find<Mesh>(path + "/" + node.name);
        model->shapes->Check();
      } catch (const std::exception& error) {
        Mistakes::Report("content/models/" + path + ending, "", error.what());
      }
    }
});
