#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/assets/errand.h"
#include "engine/picture/mesh.h"
#include "engine/picture/parcel.h"

// The vertices of all meshes that are made of one model. They are read together, sent together, and let go
// together when nobody has shown them for a while.
class ModelShapes final : public Parcel, public std::enable_shared_from_this<ModelShapes> {
 public:
  explicit ModelShapes(std::string file);
  ~ModelShapes() override;

  // How a mesh is put together from those of the file.
  struct Piece {
    int node;  // its number in the file
    std::optional<Mat4> pose;
    std::vector<size_t> parts;  // of the whole, in which its own go on
  };
  struct Plan {
    std::vector<Piece> pieces;
    size_t parts = 0, bones = 0;
  };
  struct Body {
    std::vector<MeshVertex> vertices;
    std::vector<uint32_t> triangles;
    std::vector<std::array<Mesh::Grip, 4>> grips;
    std::vector<Mat4> toBones;
  };
  // Of one node, in its own frame.
  std::unique_ptr<Mesh> NewMesh(const Model::Node& node);
  // Of all nodes, each in its place.
  std::unique_ptr<Mesh> NewMesh(const Model& whole);

  // The meshes will soon be seen.
  void Ask();
  // The mesh's vertices, now. A broken file is one line in the log, and a mesh that nobody sees.
  void Bring(const Mesh& mesh);
  // Onto the card, now.
  void Show(const Mesh& mesh);

  // Of the last picture that showed one of them, or was about to.
  int LastSeen() const { return lastSeen; }
  void Keep() { lastSeen = Count(); }
  void LetGo();
  static const std::vector<ModelShapes*>& All();

  // Throws what is wrong with the vertices.
  void Check() const;

 private:
  struct Member {
    Mesh* mesh;
    Plan plan;
  };

  static std::vector<Body> Read(const std::string& file, const std::vector<Plan>& plans);
  bool Deliver(size_t& room) override;
  std::unique_ptr<Mesh> Enlist(std::unique_ptr<Mesh> mesh, Plan plan);
  // To read what is not there; the wanted one even if it lies on the card.
  void Begin(const Mesh* wanted = nullptr);
  void Finish();

  std::string file;
  std::vector<Member> members;
  std::optional<Errand<std::vector<Body>>> reading;
  std::vector<Mesh*> awaited;  // from it
  int lastSeen = 0;
};
