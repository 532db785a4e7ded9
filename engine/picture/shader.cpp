#include <epoxy/gl.h>

#include <algorithm>
#include <array>
#include <fstream>
#include <map>
#include <sstream>

#include "engine/assets/asset.h"
#include "engine/assets/shelf.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/picture/frame_values.h"
#include "engine/picture/gl.h"
#include "engine/picture/material.h"

namespace {

// A shader's text with its includes in place. The compiler counts lines by the number of the file.
class ShaderSource {
 public:
  // The part before the first plus names the file, the others become defines ahead of its text:
  // "mesh+CUTOUT" reads mesh.glsl with CUTOUT defined, in its includes as well.
  explicit ShaderSource(std::string_view name) {
    auto words = Split(name, '+');
    for (size_t i = 1; i < words.size(); ++i) text += "#define " + words[static_cast<int>(i)] + "\n";
    Append(words[0] + ".glsl");
  }

  bool IsThere() const { return isThere; }
  // A plain search through the text with all its includes; what Start puts in front is not part of
  // it.
  bool Asks(std::string_view define) const { return text.find(define) != std::string::npos; }
  std::string Vertex(ShaderUse use) const {
    return Start(use) + "#define VERTEX\n#define VARYING out\n" + text;
  }
  std::string Fragment(ShaderUse use) const {
    // The linker drops all light and colour that nobody reads.
    if (use == ShaderUse::Casting) return Start(use) + "void main() {}\n";
    return Start(use) + "#define FRAGMENT\n#define VARYING in\n" + text;
  }

  // What materials may set, with the values that the shader gives itself.
  const std::map<std::string, std::vector<float>>& Usual() const { return usual; }

  // "0:12(5): error: ..." of the compiler, as "shaders/mesh.glsl:12: ...".
  std::string Explain(std::string_view complaint) const {
    // Keeps only the first line of the log. One that does not begin with the number of a known
    // file is passed on as it is.
    complaint = complaint.substr(0, complaint.find('\n'));
    size_t colon = complaint.find(':');
    auto file = ParseInt(complaint.substr(0, colon));
    if (!file || *file < 0 || *file >= files.Count()) return std::string(complaint);
    return "shaders/" + files[*file] + std::string(complaint.substr(colon));
  }

 private:
  static std::string Start(ShaderUse use) {
    // The version has to be the very first line of a shader, so Start goes before everything else.
    std::string start = "#version 300 es\nprecision highp float;\nprecision highp int;\n";
    if (use == ShaderUse::Shadowed || use == ShaderUse::SoftlyShadowed) start += "#define SHADOWED\n";
    if (use == ShaderUse::SoftlyShadowed) start += "#define SOFTLY\n";
    if (ShaderProgram::isOnFoot) start += "#define ON_FOOT\n";
    return start;
  }

  // Each file once, however many others include it.
  void Append(const std::string& file) {
    if (files.Contains(file)) return;
    std::ifstream in(Assets::FindFile(file, {"shaders"}, {""}));
    if (!in) {
      EngineLog::Error("shaders/" + file + " is missing");
      isThere = false;
      return;
    }
    // The file is listed before its lines are read, so two files that include each other come to
    // an end. Its place in the list is the number that Explain turns back into a name.
    int number = files.Count();
    files.push_back(file);
    std::string line;
    text += "#line 1 " + ToText(number) + "\n";
    for (int count = 1; std::getline(in, line); ++count) {
      constexpr std::string_view include = "#include \"";
      if (!line.starts_with(include)) {
        text += TakeUsual(line) + "\n";
        continue;
      }
      Append(line.substr(include.size(), line.rfind('"') - include.size()));
      text += "#line " + ToText(count + 1) + " " + ToText(number) + "\n";
    }
  }

  // OpenGL ES knows no values of uniforms in the text: "uniform vec2 size = vec2(1.0, 2.0);".
  std::string TakeUsual(const std::string& line) {
    // The example above leaves "uniform vec2 size;" in the text and 1 and 2 under "size". The line
    // stays a single line, so the compiler's count still holds. Only declarations at the start of
    // a line, with a space on both sides of the equals sign, are taken.
    size_t equals = line.find(" = ");
    if (!line.starts_with("uniform ") || equals == std::string::npos) return line;
    size_t name = line.rfind(' ', equals - 1) + 1;
    std::string value = line.substr(equals + 3, line.find(';') - equals - 3);
    size_t open = value.find('(');
    if (open != std::string::npos) value = value.substr(open + 1, value.find(')') - open - 1);
    std::vector<float>& numbers = usual[line.substr(name, equals - name)];
    // Every component has to be written out, because Send passes on whole vectors only. A uniform
    // declared in two branches gathers the numbers of both, and the first come first.
    for (const std::string& number : Split(value, ','))
      numbers.push_back(ParseFloat(Trim(number)).value_or(0));
    return line.substr(0, equals) + ";";
  }

  bool isThere = true;
  std::map<std::string, std::vector<float>> usual;
  std::string text;
  List<std::string> files;
};

uint32_t Compile(GLenum kind, const std::string& text, const ShaderSource* source) {
  uint32_t shader = glCreateShader(kind);
  const char* start = text.c_str();
  glShaderSource(shader, 1, &start, nullptr);
  glCompileShader(shader);
  GLint isGood = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &isGood);
  if (isGood) return shader;
  char complaint[1000] = "";
  glGetShaderInfoLog(shader, sizeof complaint, nullptr, complaint);
  EngineLog::Error(source ? source->Explain(complaint) : complaint);
  glDeleteShader(shader);
  return 0;
}

uint32_t Link(uint32_t vertex, uint32_t fragment, std::string_view name) {
  uint32_t program = glCreateProgram();
  glAttachShader(program, vertex);
  glAttachShader(program, fragment);
  glLinkProgram(program);
  // Shaders still attached are only marked here; they go when the program is deleted.
  glDeleteShader(vertex);
  glDeleteShader(fragment);
  GLint isGood = 0;
  glGetProgramiv(program, GL_LINK_STATUS, &isGood);
  if (isGood) return program;
  char complaint[1000] = "";
  glGetProgramInfoLog(program, sizeof complaint, nullptr, complaint);
  EngineLog::Error("shaders/" + std::string(name) + ".glsl: " + complaint);
  glDeleteProgram(program);
  return 0;
}

uint32_t Build(const ShaderSource& source, ShaderUse use, std::string_view name) {
  if (!source.IsThere()) return 0;
  uint32_t vertex = Compile(GL_VERTEX_SHADER, source.Vertex(use), &source);
  // Tried only once the vertex shader has passed, so a mistake in text that both share is logged
  // once.
  uint32_t fragment = vertex ? Compile(GL_FRAGMENT_SHADER, source.Fragment(use), &source) : 0;
  return fragment ? Link(vertex, fragment, name) : 0;
}

// Draws the right shape in a colour that nobody overlooks.
uint32_t BuildStandIn() {
  // Its Frame block declares only the matrix, at offset 0 under std140, so the shared buffer has
  // to begin with viewProjection.
  const char* vertex =
      "#version 300 es\n"
      "layout(std140) uniform Frame { mat4 viewProjection; };\n"
      "uniform mat4 world;\n"
      "layout(location = 0) in vec3 position;\n"
      "void main() { gl_Position = viewProjection * world * vec4(position, 1.0); }\n";
  const char* fragment =
      "#version 300 es\n"
      "precision mediump float;\n"
      "out vec4 colour;\n"
      "void main() { colour = vec4(1.0, 0.0, 1.0, 1.0); }\n";
  return Link(Compile(GL_VERTEX_SHADER, vertex, nullptr), Compile(GL_FRAGMENT_SHADER, fragment, nullptr),
              "stand-in");
}

// Only these types get a texture unit; a shader that uses another kind of sampler needs it added
// here.
bool IsSampler(uint32_t type) {
  return type == GL_SAMPLER_2D || type == GL_SAMPLER_2D_SHADOW || type == GL_SAMPLER_CUBE;
}

}  // namespace

const ShaderProgram& ShaderProgram::Load(std::string_view name, ShaderUse use) {
  // Never destroyed, and a map does not move its entries, so the references that Load gives out
  // stay good while more programs are added.
  static auto& known = *new std::array<std::map<std::string, ShaderProgram, std::less<>>, 8>;
  // Four uses, then the same four on foot: use 1 is at 1, or at 5 on foot. A fifth use would need
  // a larger step and array.
  auto& programs = known[static_cast<size_t>(use) + (isOnFoot ? 4 : 0)];
  if (auto found = programs.find(name); found != programs.end()) return found->second;
  ShaderProgram& program = programs[std::string(name)];
  ShaderSource source(name);
  // Without ON_FOOT in its text the shader would come out the same, so this entry copies the
  // ordinary one, which shares its program id. The flag is lowered for the inner call because it
  // chooses both the map and the define in Start.
  if (isOnFoot && !source.Asks("ON_FOOT")) {
    isOnFoot = false;
    program = Load(name, use);
    isOnFoot = true;
    return program;
  }
  program.id = Build(source, use, name);
  if (!program.id) program.id = BuildStandIn();
  program.ListUniforms(source.Usual());
  return program;
}

void ShaderProgram::ListUniforms(const std::map<std::string, std::vector<float>>& usual) {
  uint32_t block = glGetUniformBlockIndex(id, "Frame");
  if (block != GL_INVALID_INDEX) glUniformBlockBinding(id, block, FrameValues::Binding);
  // glUniform1i below writes to the current program. This one stays current afterwards, so a Load
  // can change what is in use.
  glUseProgram(id);
  GLint count = 0;
  glGetProgramiv(id, GL_ACTIVE_UNIFORMS, &count);
  int unit = 0;
  for (GLint i = 0; i < count; ++i) {
    char name[100];
    GLint size = 0;
    GLenum type = 0;
    glGetActiveUniform(id, static_cast<GLuint>(i), sizeof name, nullptr, &size, &type, name);
    GLint location = glGetUniformLocation(id, name);
    if (location < 0) continue;  // of a block
    std::string_view plain = name;
    // GL reports an array as "name[0]"; callers and materials use the bare name.
    plain = plain.substr(0, plain.find('['));
    auto own = usual.find(std::string(plain));
    uniforms.push_back({std::string(plain), location, type, size, 0,
                        own == usual.end() ? std::vector<float>() : own->second});
    if (!IsSampler(type)) continue;
    // The shadow map has a fixed unit; the others count up from 0 and have to stay clear of it.
    uniforms.back().unit = plain == "shadowMap" ? FrameValues::ShadowUnit : unit++;
    glUniform1i(location, uniforms.back().unit);
  }
}

const ShaderProgram::Uniform* ShaderProgram::Find(std::string_view name) const {
  for (const Uniform& uniform : uniforms)
    if (uniform.name == name) return &uniform;
  return nullptr;
}

void ShaderProgram::Use() const { glUseProgram(id); }

// A name that the program lacks is passed over, since the linker drops uniforms that nothing
// reads.
void ShaderProgram::Set(std::string_view name, std::span<const float> numbers) const {
  if (const Uniform* uniform = Find(name)) Send(*uniform, numbers);
}

void ShaderProgram::Set(std::string_view name, const CardTexture& texture) const {
  if (const Uniform* uniform = Find(name)) Send(*uniform, texture);
}

void ShaderProgram::Set(const Material& material) const {
  // Goes through the shader's uniforms, not the material's values, so that what an earlier
  // material set falls back to the shader's own value. A uniform with neither keeps what it holds.
  for (const Uniform& uniform : uniforms) {
    const Material::Value* value = material.Find(uniform.name);
    if (IsSampler(uniform.type)) {
      // The shadow map belongs to the frame, so no material touches it.
      if (uniform.unit != FrameValues::ShadowUnit)
        Send(uniform, value && value->texture ? CardTexture::Of(value->texture) : CardTexture::White());
    } else if (value) {
      Send(uniform, std::span(&value->numbers.r, 4));
    } else if (!uniform.usual.empty()) {
      Send(uniform, uniform.usual);
    }
  }
}

void ShaderProgram::Send(const Uniform& uniform, std::span<const float> numbers) const {
  // The shader's own type says how many numbers one value takes.
  auto fits = [&](int each) { return std::min(uniform.count, static_cast<int>(numbers.size()) / each); };
  const float* first = numbers.data();
  switch (uniform.type) {
    case GL_FLOAT:
      return glUniform1fv(uniform.location, fits(1), first);
    case GL_FLOAT_VEC2:
      return glUniform2fv(uniform.location, fits(2), first);
    case GL_FLOAT_VEC3:
      return glUniform3fv(uniform.location, fits(3), first);
    case GL_FLOAT_VEC4:
      return glUniform4fv(uniform.location, fits(4), first);
    case GL_FLOAT_MAT4:
      return glUniformMatrix4fv(uniform.location, fits(16), GL_FALSE, first);
    case GL_INT:
    case GL_BOOL:
      // Takes the first number only and cuts its fraction: 2.7 becomes 2.
      if (!numbers.empty()) glUniform1i(uniform.location, static_cast<int>(*first));
  }
}

void ShaderProgram::Send(const Uniform& uniform, const CardTexture& texture) const {
  if (!IsSampler(uniform.type)) return;
  // The sampler has known its unit since ListUniforms, so only the binding changes. The unit stays
  // active for whatever binds a texture next.
  glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(uniform.unit));
  glBindTexture(GL_TEXTURE_2D, texture.Id());
}
