/*
 * Plays through OpenAL what Mix picks each frame. Update finds the ear, has Mix fill the list of
 * heard sources, silences the voices whose source is not in it, and only then plays the list, so
 * that a freed voice can be taken in the same frame. A voice stays with its source until that
 * drops out, restarts or changes its sound. Short sounds share one buffer each; long ones are
 * decoded in pieces that go round in the voice's queue.
 */
#include "engine/sound/output.h"

#include <al.h>
#include <alc.h>

#include <algorithm>
#include <map>

#include "engine/base/error.h"
#include "engine/base/log.h"
#include "engine/picture/camera.h"
#include "engine/scene/world.h"
#include "engine/sound/decoder.h"
#include "engine/sound/mix.h"
#include "engine/sound/sound.h"
#include "engine/sound/source.h"

namespace {

constexpr size_t VoiceCount = 32;
// Longer sounds are read while they play.
constexpr float LongestWhole = 8;
constexpr int PieceCount = 4;
// Four pieces hold one second at normal pitch, which is the longest frame a stream can bridge.
constexpr float PieceLength = 0.25f;

Vec3 ToDevice(const Vec3& v) { return {v.x, v.y, -v.z}; }  // the device's axes are right-handed

// One sound that is being heard.
struct Voice {
  ALuint name = 0;
  Ref<SoundSource> source;
  // The source's count of starts when this voice began. When they differ, the source was played
  // anew and the voice must begin again.
  int start = 0;
  float tuning = 1;
  Asset<Sound> sound;
  std::unique_ptr<Decoder> stream;
  ALuint pieces[PieceCount] = {};
};

}  // namespace

struct SoundOutput::Device {
  ALCdevice* device = nullptr;
  ALCcontext* context = nullptr;
  std::vector<Voice> voices;
  // Filled at the first use of a short sound and kept until the device closes.
  std::map<const Sound*, ALuint> whole;
  size_t begun = 0;

  // OpenAL does not delete a buffer that a source still holds, so the voices let go first and the
  // shared buffers come last. The context must no longer be current when it is destroyed, and it
  // goes before its device. This also runs for a device that opened only in part; it has no voices
  // then.
  ~Device() {
    for (Voice& voice : voices) {
      Silence(voice);
      alDeleteSources(1, &voice.name);
      alDeleteBuffers(PieceCount, voice.pieces);
    }
    for (auto& [sound, buffer] : whole) alDeleteBuffers(1, &buffer);
    alcMakeContextCurrent(nullptr);
    if (context) alcDestroyContext(context);
    if (device) alcCloseDevice(device);
  }

  void Silence(Voice& voice) {
    // The buffer can be changed only on a stopped source. Setting it to 0 also empties the queue,
    // which frees the pieces to be filled again.
    alSourceStop(voice.name);
    alSourcei(voice.name, AL_BUFFER, 0);
    voice.source = nullptr;
    voice.sound = {};
    voice.stream.reset();
  }

  static void Fill(ALuint buffer, const std::vector<int16_t>& samples, const Sound& sound) {
    alBufferData(buffer, sound.channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.data(),
                 static_cast<ALsizei>(samples.size() * 2), sound.rate);
  }

  ALuint Whole(const Sound& sound) {
    auto [entry, isNew] = whole.try_emplace(&sound, 0);
    if (isNew) {
      alGenBuffers(1, &entry->second);
      Decoder decoder(sound.file);
      // The count is over all channels: 2 seconds of stereo at 44100 are 176400 samples. One more
      // makes up for the fraction that the cast cuts off.
      Fill(entry->second,
           decoder.Read(static_cast<size_t>(sound.length * static_cast<float>(sound.rate * sound.channels)) +
                        1),
           sound);
    }
    return entry->second;
  }

  // The next piece of a long sound; false at its end.
  static bool ReadPiece(Voice& voice, ALuint buffer) {
    const Sound& sound = *voice.sound;
    // The cast comes before the channels, so that a piece never splits a stereo pair: 11025 * 2 =
    // 22050 samples at 44100.
    size_t count = static_cast<size_t>(PieceLength * static_cast<float>(sound.rate)) *
                   static_cast<size_t>(sound.channels);
    std::vector<int16_t> samples = voice.stream->Read(count);
    // A loop starts over only when nothing is left, so the piece before may be short. If there is
    // still nothing after the rewind, the sound counts as ended.
    if (samples.empty() && voice.source->loop) {
      voice.stream->Seek(0);
      samples = voice.stream->Read(count);
    }
    if (samples.empty()) return false;
    Fill(buffer, samples, sound);
    return true;
  }

  void Begin(Voice& voice, SoundSource& source) {
    Silence(voice);
    voice.source = source;
    voice.start = source.Starts();
    voice.sound = source.sound;
    // No two guns sound quite alike.
    static constexpr float tunings[] = {1, 0.94f, 1.04f, 0.97f, 1.07f};
    voice.tuning = source.spatialBlend > 0 && !source.loop ? tunings[begun++ % std::size(tunings)] : 1;
    // Both ways begin at the source's own position: its clock runs on while it has no voice, so it
    // may join in the middle.
    if (source.sound->length <= LongestWhole) {
      alSourcei(voice.name, AL_BUFFER, static_cast<ALint>(Whole(*source.sound)));
      alSourcef(voice.name, AL_SEC_OFFSET, source.Position());
    } else {
      voice.stream = std::make_unique<Decoder>(source.sound->file);
      voice.stream->Seek(source.Position());
      for (ALuint piece : voice.pieces)
        if (ReadPiece(voice, piece)) alSourceQueueBuffers(voice.name, 1, &piece);
    }
    // A looping queue never reports a piece as done, so streams loop in ReadPiece instead.
    alSourcei(voice.name, AL_LOOPING, source.loop && !voice.stream);
    alSourcePlay(voice.name);
  }

  static void GoOn(Voice& voice) {
    if (!voice.stream) return;
    ALint done = 0, state = 0;
    alGetSourcei(voice.name, AL_BUFFERS_PROCESSED, &done);
    // Each piece that has been played is filled again and goes to the end of the queue. At the end
    // of the sound it stays out, and the queue runs empty.
    for (; done > 0; --done) {
      ALuint piece = 0;
      alSourceUnqueueBuffers(voice.name, 1, &piece);
      if (ReadPiece(voice, piece)) alSourceQueueBuffers(voice.name, 1, &piece);
    }
    // After a long frame it has run dry.
    alGetSourcei(voice.name, AL_SOURCE_STATE, &state);
    if (state == AL_STOPPED) alSourcePlay(voice.name);
  }

  void Play(const Heard& heard, const Vec3& ear) {
    SoundSource& source = *heard.source;
    // The voice that already plays this source comes first, so that the sound goes on unbroken;
    // otherwise any free one, known by having no sound.
    auto voice =
        std::find_if(voices.begin(), voices.end(), [&](const Voice& v) { return v.source == &source; });
    if (voice == voices.end())
      voice = std::find_if(voices.begin(), voices.end(), [](const Voice& v) { return !v.sound; });
    if (voice == voices.end()) return;
    if (voice->source != &source || voice->start != source.Starts() || voice->sound != source.sound)
      Begin(*voice, source);
    GoOn(*voice);
    alSourcef(voice->name, AL_GAIN, heard.loudness);
    alSourcef(voice->name, AL_PITCH, source.pitch * voice->tuning);
    // The direction alone; the distance is in the loudness. What comes from everywhere is at the ear.
    Vec3 direction = ToDevice((source.Owner().Position() - ear).Normalized() * source.spatialBlend);
    alSource3f(voice->name, AL_POSITION, direction.x, direction.y, direction.z);
  }
};

SoundOutput::SoundOutput() {
  // Handed to the member only when all is ready. On the early return its destructor closes what
  // was opened, and Update finds no device.
  auto opened = std::make_unique<Device>();
  opened->device = alcOpenDevice(nullptr);
  opened->context = opened->device ? alcCreateContext(opened->device, nullptr) : nullptr;
  if (!opened->context || !alcMakeContextCurrent(opened->context)) {
    EngineLog::Warning("There is no sound device: the game is silent");
    return;
  }
  // The distance is already in the gain, so OpenAL must not weaken the sound a second time.
  alDistanceModel(AL_NONE);
  opened->voices.resize(VoiceCount);
  for (Voice& voice : opened->voices) {
    alGenSources(1, &voice.name);
    alGenBuffers(PieceCount, voice.pieces);
  }
  device = std::move(opened);
}

SoundOutput::~SoundOutput() = default;

void SoundOutput::Update() {
  if (!device) return;
  Ref<SoundListener> listener = SoundListener::Active();
  Ref<Camera> camera = Camera::Main();
  const Object* head = listener ? &listener->Owner() : camera ? &camera->Owner() : nullptr;
  Vec3 ear = head ? head->Position() : Vec3{};
  Vec3 forward = ToDevice(head ? head->ForwardAxis() : Forward), up = ToDevice(head ? head->UpAxis() : Up);
  float facing[] = {forward.x, forward.y, forward.z, up.x, up.y, up.z};
  alListenerfv(AL_ORIENTATION, facing);

  // Static to use its memory again each frame; Mix clears it first.
  static std::vector<Heard> heard;
  Mix(ear, VoiceCount, heard);

  for (Voice& voice : device->voices)
    if (voice.sound &&
        std::none_of(heard.begin(), heard.end(), [&](const Heard& h) { return voice.source == h.source; }))
      device->Silence(voice);
  // A source that fails is stopped, so Mix leaves it out and it is not tried again every frame.
  for (const Heard& one : heard)
    if (!Guarded("a sound", [&] { device->Play(one, ear); })) one.source->Stop();
}
