/*
 * Wraps OpenGL ES: the context, the drawing state, textures, vertex arrays and targets. A context
 * is either taken over with Adopt or made without a window by OpenHidden, and everything else here
 * needs it to be current. The objects own their names on the card, and Close marks the end, after
 * which no context is opened by OpenHidden again. Binding is left as it falls, so each method
 * binds what it needs and relies on nothing bound before.
 */
#include "engine/picture/gl.h"

#include <epoxy/egl.h>
#include <epoxy/gl.h>
#include <malloc.h>

#include <algorithm>
#include <array>
#include <cstdlib>

#include "engine/base/log.h"

// ---- the context

static bool isOpen = false;
static bool isOver = false;

// Pictures pass through large blocks on their way to the card. Left to itself, the C library soon keeps those
// for later. What a processor needs to draw each frame comes in smaller ones, and stays: a jungle's corners
// take dozens of megabytes, and to fetch those anew for each picture takes five times as long as to draw it.
static void GiveMemoryBack() {
#ifdef __GLIBC__
  // Blocks of 2 MB and more are mapped on their own and go back to the system when freed. Setting
  // the limit also stops the library from raising it by itself.
  mallopt(M_MMAP_THRESHOLD, 2 << 20);
  mallopt(M_TRIM_THRESHOLD, 64 << 20);
#endif
}

static void Begin() {
  isOpen = true;
  GiveMemoryBack();
  // What lives longer than the context must not free its parts any more.
  static const int registered = std::atexit(Graphics::Close);
  (void)registered;
  // Rows lie close together in memory. With the usual alignment of 4, a one-channel picture 3
  // pixels wide would be read askew.
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  // Whatever builds triangles must wind them clockwise as seen from the front, or Set has them
  // culled.
  glFrontFace(GL_CW);
  glDepthFunc(GL_LEQUAL);  // the sky stands at the far plane
  glEnable(GL_STENCIL_TEST);
}

bool Graphics::IsSoftware() {
  std::string_view name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  for (const char* known : {"llvmpipe", "softpipe", "SwiftShader"})
    if (name.find(known) != std::string_view::npos) return true;
  return false;
}

bool Graphics::IsOpen() { return isOpen; }
void Graphics::Adopt() { Begin(); }
void Graphics::Close() {
  isOpen = false;
  isOver = true;
}

static bool MakeHiddenContext() {
  EGLDisplay display = eglGetPlatformDisplayEXT(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
  if (!eglInitialize(display, nullptr, nullptr) || !eglBindAPI(EGL_OPENGL_ES_API)) return false;
  const EGLint wanted[] = {EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT_KHR,
                           EGL_NONE};
  EGLConfig config;
  EGLint count = 0;
  if (!eglChooseConfig(display, wanted, &config, 1, &count) || count == 0) return false;
  const EGLint version[] = {EGL_CONTEXT_CLIENT_VERSION, 3, EGL_NONE};
  EGLContext context = eglCreateContext(display, config, EGL_NO_CONTEXT, version);
  return context != EGL_NO_CONTEXT && eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context);
}

// A failure is remembered in isOver, so it is reported once and later calls return false straight
// away.
bool Graphics::OpenHidden() {
  if (isOpen) return true;
  if (isOver) return false;
  if (!MakeHiddenContext()) {
    isOver = true;
    EngineLog::Error("this machine offers no OpenGL ES 3.0 without a window: nothing is drawn");
    return false;
  }
  Begin();
  return true;
}

static void Switch(GLenum feature, bool on) { on ? glEnable(feature) : glDisable(feature); }

// Sets every switch anew, so nothing depends on what was drawn before.
void Graphics::Set(const State& state) {
  Switch(GL_DEPTH_TEST, state.testDepth);
  glDepthMask(state.writeDepth);
  Switch(GL_CULL_FACE, !state.twoSided);
  // Whatever is solid says of its pixels whether they are ground.
  constexpr GLuint ground = 1, dry = 2;
  const bool asks = state.water || (state.ground && !state.writeDepth);
  // Bit 1 marks ground and bit 2 what stays dry. Solid things write 1 or 0 over the old value.
  // Ground that writes no depth, such as a blended layer, passes only where bit 1 is set, and
  // water only where bit 2 is not.
  glStencilFunc(asks ? GL_EQUAL : GL_ALWAYS, state.keepsDry ? dry : state.ground, state.water ? dry : ground);
  glStencilOp(GL_KEEP, GL_KEEP, state.writeDepth || state.keepsDry ? GL_REPLACE : GL_KEEP);
  GLboolean isSeen = state.opacity > 0;
  // At opacity 0 just depth and stencil are written, which the first round of DrawFaded lives on.
  glColorMask(isSeen, isSeen, isSeen, isSeen);
  Switch(GL_BLEND, state.blend != Blend::None || state.opacity < 1);
  if (state.opacity < 1) {
    // A constant weight replaces the usual blending: at 0.25 a quarter of the new colour joins
    // three quarters of the old.
    glBlendColor(0, 0, 0, state.opacity);
    glBlendFunc(GL_CONSTANT_ALPHA, GL_ONE_MINUS_CONSTANT_ALPHA);
    return;
  }
  GLenum source = state.blend == Blend::Premultiplied ? GL_ONE : GL_SRC_ALPHA;
  GLenum target = state.blend == Blend::Additive ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA;
  // Alpha has factors of its own. Additive things leave the target's alpha alone; the others add
  // up what they cover, so 0.5 over 0.5 gives 0.75.
  glBlendFuncSeparate(source, target, state.blend == Blend::Additive ? GL_ZERO : GL_ONE, target);
}

void Graphics::GetGoing() {
  // Asked only once, so the context must be open at the first call.
  static const bool isSoftware = IsSoftware();
  if (isSoftware) glFlush();
}

void FreeTexture(uint32_t id) { glDeleteTextures(1, &id); }
void FreeBuffer(uint32_t id) { glDeleteBuffers(1, &id); }
void FreeVertexArray(uint32_t id) { glDeleteVertexArrays(1, &id); }
void FreeRenderBuffer(uint32_t id) { glDeleteRenderbuffers(1, &id); }
void FreeFrame(uint32_t id) { glDeleteFramebuffers(1, &id); }

template <class Function>
static uint32_t Made(Function make) {
  uint32_t id;
  make(1, &id);
  return id;
}

// ---- textures

namespace {

struct PixelLayout {
  // The format on the card; the other two describe the pixels in memory. Heights, for example,
  // come as 32-bit floats and are kept in 16 bits.
  GLint stored;
  GLenum channels, type;
};

PixelLayout LayoutOf(PixelFormat format) {
  switch (format) {
    case PixelFormat::Color:
      return {GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE};
    case PixelFormat::Alpha:
      return {GL_R8, GL_RED, GL_UNSIGNED_BYTE};
    case PixelFormat::Height:
      return {GL_R16F, GL_RED, GL_FLOAT};
    case PixelFormat::Depth:
      return {GL_DEPTH_COMPONENT24, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT};
  }
  return {};
}

}  // namespace

// Never disturbs what a shader is about to read.
static void BindForChange(uint32_t texture) {
  constexpr GLenum unitOfNoShader = GL_TEXTURE15;
  glActiveTexture(unitOfNoShader);
  glBindTexture(GL_TEXTURE_2D, texture);
}

CardTexture::CardTexture(int width, int height, PixelFormat format, const void* pixels, Edge edge,
                         bool smooth, int levels)
    : id(Made(glGenTextures)), width(width), height(height), format(format) {
  PixelLayout layout = LayoutOf(format);
  GLint filter = smooth ? GL_LINEAR : GL_NEAREST, wrap = edge == Edge::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
  BindForChange(id);
  // Made one by one, the versions would be copied once more when all are there.
  if (levels > 1)
    glTexStorage2D(GL_TEXTURE_2D, levels, static_cast<GLenum>(layout.stored), width, height);
  else
    glTexImage2D(GL_TEXTURE_2D, 0, layout.stored, width, height, 0, layout.channels, layout.type, pixels);
  // The choice between versions is only set where there are some, since a texture that lacks
  // versions its filter asks for can't be sampled.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, levels > 1 ? GL_LINEAR_MIPMAP_NEAREST : filter);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
  if (format == PixelFormat::Alpha)
    for (GLenum channel : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
      glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
  // Shaders ask depths whether something is nearer.
  if (format == PixelFormat::Depth)
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
}

void CardTexture::Update(int x, int y, int partWidth, int partHeight, const void* pixels, int level) {
  PixelLayout layout = LayoutOf(format);
  BindForChange(id);
  glTexSubImage2D(GL_TEXTURE_2D, level, x, y, partWidth, partHeight, layout.channels, layout.type, pixels);
}

void CardTexture::CalmDistance() {
  BindForChange(id);
  // Works from the largest version, so it has to be called after the pixels are there, and again
  // when they change.
  glGenerateMipmap(GL_TEXTURE_2D);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
}

Rect CardTexture::ShareOf(const Rect& pixels) const {
  float x = 1 / static_cast<float>(width), y = 1 / static_cast<float>(height);
  // Drawn in by half a pixel on each side, so that smoothing doesn't fetch from neighbours on the
  // same sheet. For 32 of 64 pixels the share starts at 0.5/64 and is 31/64 wide.
  return {{(pixels.min.x + 0.5f) * x, (pixels.min.y + 0.5f) * y},
          {(pixels.size.x - 1) * x, (pixels.size.y - 1) * y}};
}

const CardTexture& CardTexture::White() {
  const uint32_t pixel = 0xffffffff;
  // Made with new and never deleted, so it isn't torn down at exit, when the context may be gone.
  static auto& white = *new CardTexture(1, 1, PixelFormat::Color, &pixel);
  return white;
}

// ---- vertices

VertexArray::VertexArray(std::initializer_list<VertexPart> parts, size_t stride)
    : id(Made(glGenVertexArrays)), vertices(Made(glGenBuffers)), indices(Made(glGenBuffers)) {
  // The array is bound first because it remembers the index buffer and the layout set below.
  glBindVertexArray(id);
  glBindBuffer(GL_ARRAY_BUFFER, vertices);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
  for (const VertexPart& part : parts) {
    glEnableVertexAttribArray(part.place);
    // Bytes are scaled, so that 255 reaches the shader as 1; floats go through unchanged.
    glVertexAttribPointer(part.place, part.count,
                          part.kind == VertexPart::Float ? GL_FLOAT : GL_UNSIGNED_BYTE,
                          part.kind == VertexPart::Byte, static_cast<GLsizei>(stride),
                          reinterpret_cast<const void*>(part.offset));
  }
}

// Buffers that change often keep their memory on the card while the new content fits.
static void Fill(GLenum target, size_t& size, const void* data, size_t bytes, VertexArray::Use use) {
  // The size noted is that of the storage, not the content. A buffer of 4000 bytes filled with
  // 3000 still counts 4000, so 3500 fit the next time.
  if (use == VertexArray::Use::Often && bytes <= size) {
    glBufferSubData(target, 0, static_cast<GLsizeiptr>(bytes), data);
    return;
  }
  glBufferData(target, static_cast<GLsizeiptr>(bytes), data,
               use == VertexArray::Use::Often ? GL_STREAM_DRAW : GL_STATIC_DRAW);
  size = bytes;
}

void VertexArray::SetVertices(const void* data, size_t bytes, Use use) {
  glBindVertexArray(id);
  glBindBuffer(GL_ARRAY_BUFFER, vertices);
  Fill(GL_ARRAY_BUFFER, vertexBytes, data, bytes, use);
}

void VertexArray::SetIndices(std::span<const uint32_t> order, Use use) {
  // Index buffers belong to the bound array; without this line another array's indices would be
  // overwritten.
  glBindVertexArray(id);
  Fill(GL_ELEMENT_ARRAY_BUFFER, indexBytes, order.data(), order.size_bytes(), use);
  indexCount = static_cast<int>(order.size());
}

void VertexArray::Draw(int first, int count) const {
  glBindVertexArray(id);
  glDrawElements(GL_TRIANGLES, count, GL_UNSIGNED_INT,
                 reinterpret_cast<const void*>(static_cast<size_t>(first) * sizeof(uint32_t)));
}

const VertexArray& VertexArray::WholePicture() {
  static auto& triangle = *new VertexArray({{VertexPart::Position, VertexPart::Float, 2, 0}}, sizeof(Vec2));
  if (triangle.IsEmpty()) {
    // One triangle larger than the picture covers it without a diagonal seam. Its corners run
    // clockwise, so it isn't culled.
    triangle.SetVertices(std::vector<Vec2>{{-1, -1}, {-1, 3}, {3, -1}});
    triangle.SetIndices(std::array<uint32_t, 3>{0, 1, 2});
  }
  return triangle;
}

// ---- targets

RenderTarget::RenderTarget(int width, int height, PixelFormat format, int wantedSamples)
    : frame(Made(glGenFramebuffers)), width(width), height(height) {
  GLint most = 1;
  glGetIntegerv(GL_MAX_SAMPLES, &most);
  // Asking for more samples than the card has would leave the target without storage.
  samples = std::min(wantedSamples, most);
  glBindFramebuffer(GL_FRAMEBUFFER, frame);
  // With samples the colour lies in a buffer that no shader can read; it has to go through CopyTo
  // into a plain target first.
  if (samples > 1) {
    color = CardHandle<FreeRenderBuffer>(Made(glGenRenderbuffers));
    glBindRenderbuffer(GL_RENDERBUFFER, color);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA8, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, color);
  } else {
    texture = CardTexture(width, height, format);
    GLenum place = format == PixelFormat::Depth ? GL_DEPTH_ATTACHMENT : GL_COLOR_ATTACHMENT0;
    glFramebufferTexture2D(GL_FRAMEBUFFER, place, GL_TEXTURE_2D, texture.Id(), 0);
  }
  if (format == PixelFormat::Depth) return;
  depth = CardHandle<FreeRenderBuffer>(Made(glGenRenderbuffers));
  glBindRenderbuffer(GL_RENDERBUFFER, depth);
  // 0 samples means ordinary storage. The stencil bits are needed for the marks that Graphics::Set
  // makes.
  glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0, GL_DEPTH24_STENCIL8, width,
                                   height);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth);
}

void RenderTarget::Use() const {
  glBindFramebuffer(GL_FRAMEBUFFER, frame);
  glViewport(0, 0, width, height);
}

void RenderTarget::UseScreen(int width, int height) {
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  glViewport(0, 0, width, height);
}

void RenderTarget::CopyTo(const RenderTarget* target) const {
  CopyTo(target, {{}, {static_cast<float>(width), static_cast<float>(height)}});
}

void RenderTarget::CopyTo(const RenderTarget* target, const Rect& pixels) const {
  // Without a target it goes to the screen. Both bindings are changed, so a target must be used
  // anew before more is drawn.
  glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target ? target->frame : 0);
  int left = RoundEven(pixels.min.x), bottom = RoundEven(pixels.min.y);
  int right = RoundEven(pixels.Max().x), top = RoundEven(pixels.Max().y);
  // At equal size each pixel is copied exactly; otherwise it is smoothed. A target with samples
  // can't be stretched: OpenGL ES 3.0 demands the same rectangle on both sides.
  bool isSameSize = right - left == width && top - bottom == height;
  glBlitFramebuffer(0, 0, width, height, left, bottom, right, top, GL_COLOR_BUFFER_BIT,
                    isSameSize ? GL_NEAREST : GL_LINEAR);
}

std::vector<uint8_t> RenderTarget::ReadPixels() const {
  std::vector<uint8_t> pixels(static_cast<size_t>(width) * static_cast<size_t>(height) * 4);
  glBindFramebuffer(GL_FRAMEBUFFER, frame);
  // Waits until the card has finished drawing. Rows come from the bottom up, four bytes a pixel,
  // so 100 by 50 pixels give 20000 bytes.
  glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  return pixels;
}
