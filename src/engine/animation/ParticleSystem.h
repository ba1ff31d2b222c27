#pragma once

#include <string>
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

// Numbers belong to particles as they are made; what changes over their life goes by the share of the life that has
// passed. Sizes and ways are units of the world, on canvases too.
class ParticleSystem : public Renderer {
 public:
  static void Describe(Members<ParticleSystem>& members);

  struct Particle {
    Vector3 position;  // in the world, or from the object's place when the particles move with it
    Vector3 velocity;
    float age = 0, lifetime = 1;
    float size = 1;
    float turn = 0, spin = 0;  // degrees, and a second
    Color color;
    float chance = 0;  // the same all its life, between 0 and 1
  };
  struct Burst {
    static void Describe(Members<Burst>& members);
    float time = 0;
    int count = 10;
  };
  enum class Ending { Stay, Deactivate, Destroy };

  Ref<Sprite> sprite;
  int maxParticles = 100;
  float duration = 1;  // of emitting
  bool loop = false;
  bool playOnEnable = true;
  bool moveWithObject = false;
  bool scaleWithParents = false;  // else the object's own scale alone counts
  Ending ending = Ending::Stay;   // what becomes of the object once the last particle is gone

  float rate = 0;  // particles a second
  List<Burst> bursts;
  Range radius;             // how far from the middle they begin
  Range direction{0, 360};  // degrees, 90 is up
  Range startLifetime{1};
  Range startSpeed{1};
  Range startSize{0.2f};
  Range startTurn;
  Range spin;
  Color startColor;
  float gravity = 0;  // a share of the bodies' one

  Track colorOverLife;
  Track sizeOverLife;
  Curve velocityX, velocityY, velocityZ;  // on top of their own
  float velocityFactor = 1;
  // The sprite as a sheet of pictures: columns and rows, and the part of them that is shown over a life (0 to 1).
  int columns = 1, rows = 1;
  Range frames{0, 1};

  void Play();
  void Stop();     // emits no more; what flies flies on
  void Restart();  // from its beginning, with the systems below
  bool IsPlaying() const;
  // Moves it on with the systems below it, also while game time stands still.
  void Advance(float seconds);
  // The living ones; they may be moved and changed.
  std::vector<Particle>& Particles() { return particles; }

  Rect Bounds() const override;
  void Draw(Painter& painter) override;

 private:
  void OnEnabled() override;
  void OnDisabled() override;

  std::vector<Particle> particles;
};
