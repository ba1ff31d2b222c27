#pragma once

#include <vector>

#include "engine/animation/Track.h"
#include "engine/picture/Graphic.h"

// A value between two ends, drawn anew for each particle. In files one number or two.
struct Range {
  float from = 0, to = 0;

  Range() = default;
  Range(float both) : from(both), to(both) {}
  Range(float from, float to) : from(from), to(to) {}
};

template <>
struct Codec<Range> {
  static void Write(const Range& range, Json& to, const WriteRules& rules);
  static void Read(Range& range, const Json& from, ReadScope& scope);
};

// Particles fly in the world; sizes and ways are its units, on canvases too. What changes over their life goes by the
// share of the life that has passed.
class ParticleSystem : public Renderer {
 public:
  static void Describe(Members<ParticleSystem>& members);
  ParticleSystem() { catchesTouches = false; }

  struct Particle {
    Vector3 position;  // in the world, or from the object's place when the particles move with it
    Vector3 velocity;
    float age = 0, lifetime = 1;
    float size = 1;
    float turn = 0, spin = 0;  // degrees, and degrees a second
    Color color;
  };
  struct Burst {
    static void Describe(Members<Burst>& members);
    float time = 0;
    int count = 10;
  };
  enum class Ending { Stay, Deactivate, Destroy };

  Ref<Sprite> sprite;  // none is a plain square
  int maxParticles = 100;
  float duration = 1;  // of emitting
  bool loop = false;
  bool playOnEnable = true;
  bool moveWithObject = false;
  bool scaleWithParents = false;  // else the object's own scale alone counts
  Ending ending = Ending::Stay;   // what becomes of the object once all is over

  float rate = 0;  // particles a second
  List<Burst> bursts;
  Range radius;             // how far from the middle they begin
  Range direction{0, 360};  // in degrees; 90 is up
  Range startLifetime{1};
  Range startSpeed{1};
  Range startSize{0.2f};
  Range startTurn;
  Range spin;
  Color startColor;
  float gravity = 0;  // 1 is that of falling bodies

  Track colorOverLife;
  Track sizeOverLife;
  Curve velocityX, velocityY, velocityZ;  // on top of their own
  float velocityFactor = 1;
  // The sprite as a sheet of pictures and the part of them that is shown over a life, both ends between 0 and 1.
  int columns = 1, rows = 1;
  Range frames{0, 1};

  // These four count for the systems below, too.
  void Play();
  void Stop();                  // emits no more; what flies flies on
  void Restart();               // from the beginning, without the particles that are there
  void Advance(float seconds);  // as the step does by itself while game time moves

  bool IsPlaying() const { return emitting || !particles.empty(); }
  // Those that live; they may be moved and changed.
  std::vector<Particle>& Particles() { return particles; }

  Rect Bounds() const override;
  void Draw(Painter& painter) override;

  static void RunStep();

 private:
  void OnEnabled() override;
  void OnDisabled() override;
  void Step();
  void Begin();
  void Simulate(float seconds);
  void Move(Particle& particle, float seconds) const;
  void Emit(float seconds);
  void Add(float shareOfStep);
  void End();
  template <class F>
  void ForEachShown(F call) const;
  Rect PictureAt(float life) const;

  std::vector<Particle> particles;
  bool emitting = false;
  float time = 0;     // since emitting began
  float waiting = 0;  // parts of particles that the rate has not yet made whole
  Vector3 lastPlace;  // of the object, so that a fast one leaves an even trail
};
