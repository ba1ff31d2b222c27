/*
 * Simulates particles and draws them as squares in a single batch. RunStep reaches the systems
 * that are enabled, and each step moves the particles, removes those whose life is over, emits new
 * ones and ends the system once nothing is left. Positions are kept in the world or relative to
 * the object, depending on moveWithObject, and ForEachShown brings both into the object's own
 * space for Bounds and Draw.
 */
#include "engine/animation/ParticleSystem.h"

#include <cmath>
#include <numbers>
#include <random>

#include "engine/animation/Extent.h"
#include "engine/physics/Body.h"
#include "engine/world/Time.h"
#include "engine/world/World.h"

namespace {

Static<engine::HookList> systems;

// Of their own, so that looks change nothing in the game's chances.
Static<std::minstd_rand> chances;

float Pick(const Range& range) {
  // The generator's smallest number is not 0, so it is taken off to let the share run from 0 to 1,
  // both included. A range from 2 to 4 with a share of 0.5 gives 3.
  const float share = static_cast<float>((*chances)() - std::minstd_rand::min()) /
                      static_cast<float>(std::minstd_rand::max() - std::minstd_rand::min());
  return range.from + (range.to - range.from) * share;
}

Vector3 Towards(float degrees) {
  const float angle = degrees * std::numbers::pi_v<float> / 180;
  return {std::cos(angle), std::sin(angle), 0};
}

template <class F>
void ForAllBelow(ParticleSystem& system, F call) {
  // The call may end a system and with it destroy objects, so each Ref is tested just before its
  // use.
  for (const Ref<ParticleSystem>& each : system.gameObject->GetAllBelow<ParticleSystem>()) {
    if (each) call(*each);
  }
}

}  // namespace

void Codec<Range>::Read(Range& range, const Json& from, ReadScope&) {
  if (from.IsArray()) {
    engine::ReadNumbers(from, &range.from, 2);
  } else {
    // A single number becomes both ends, so 3 is read as 3 to 3 and Pick has no spread. Write puts
    // out both ends in either case.
    range = static_cast<float>(engine::ReadDecimal(from));
  }
}

void Codec<Range>::Write(const Range& range, Json& to, const WriteRules&) { to = Json::Array{range.from, range.to}; }

void ParticleSystem::Burst::Describe(Members<Burst>& members) {
  members("time", &Burst::time);
  members("count", &Burst::count);
}

COMPONENT(ParticleSystem, Renderer) {
  FIELDS(sprite, maxParticles, duration, loop, playOnEnable, moveWithObject, scaleWithParents, ending, rate, bursts,
         radius, direction, startLifetime, startSpeed, startSize, startTurn, spin, startColor, gravity, colorOverLife,
         sizeOverLife, velocityX, velocityY, velocityZ, velocityFactor, columns, rows, frames);
  OPERATIONS(Play, Stop, Restart);
}

// --- running

void ParticleSystem::OnEnabled() {
  systems->Add(this);
  if (playOnEnable) Begin();
}

void ParticleSystem::OnDisabled() {
  systems->Remove(this);
  // Nothing is kept for later: a system that is enabled again starts empty, and without
  // playOnEnable it stays silent until it is played.
  particles.clear();
  emitting = false;
}

void ParticleSystem::RunStep() { systems->Run("Step", &ParticleSystem::Step); }

void ParticleSystem::Step() {
  if (Time::Delta() > 0) Simulate(Time::Delta());
}

void ParticleSystem::Begin() {
  emitting = true;
  time = waiting = 0;
  // Without this the first particles would be spread from wherever the object was when the system
  // last ran. Living particles are left alone here; Restart clears them itself.
  lastPlace = gameObject->Position();
}

void ParticleSystem::Play() {
  ForAllBelow(*this, [](ParticleSystem& system) {
    // A system that is still emitting goes on undisturbed, so playing twice doesn't repeat its
    // bursts.
    if (!system.emitting) system.Begin();
  });
}

void ParticleSystem::Stop() {
  ForAllBelow(*this, [](ParticleSystem& system) { system.emitting = false; });
}

void ParticleSystem::Restart() {
  ForAllBelow(*this, [](ParticleSystem& system) {
    system.particles.clear();
    system.Begin();
  });
}

void ParticleSystem::Advance(float seconds) {
  constexpr float longest = 0.05f;
  ForAllBelow(*this, [&](ParticleSystem& system) {
    // Long times are cut up, 0.12 into 0.05, 0.05 and 0.02, since Emit can finish just one round
    // in a call and particles born in a step don't move until the next.
    for (float left = seconds; left > 0; left -= longest) system.Simulate(std::min(left, longest));
  });
}

void ParticleSystem::Simulate(float seconds) {
  // A system at rest returns here, so End below is reached once, in the step in which the last
  // particle goes and emitting is over.
  if (!IsPlaying()) return;
  for (Particle& particle : particles) Move(particle, seconds);
  // What remains has an age below its lifetime, so the share of life used for drawing stays under
  // 1.
  std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.lifetime; });
  if (emitting) Emit(seconds);
  // Emit needs the place of the previous step, so this has to follow it.
  lastPlace = gameObject->Position();
  if (!IsPlaying()) End();
}

void ParticleSystem::Move(Particle& particle, float seconds) const {
  const float life = particle.age / particle.lifetime;
  // The curves give a speed for this share of life. It is added to the way and not to the
  // particle's velocity, so it doesn't pile up from step to step.
  const Vector3 along{velocityX.At(life), velocityY.At(life), velocityZ.At(life)};
  particle.velocity.y += Body::gravity * gravity * seconds;
  particle.position += (particle.velocity + along * velocityFactor) * seconds;
  particle.turn += particle.spin * seconds;
  particle.age += seconds;
}

void ParticleSystem::Emit(float seconds) {
  const float from = time;
  time += seconds;
  for (const Burst& burst : bursts) {
    // A burst belongs to the step that starts at or before it and ends after it, so one at time 0
    // comes with the first step.
    if (burst.time < from || burst.time >= time) continue;
    for (int i = 0; i < burst.count; i++) Add(1);
  }
  // Fractions wait for later steps. A rate of 30 over 0.05 seconds gives 1.5: one particle now,
  // and two in the next step.
  waiting += rate * seconds;
  const int count = static_cast<int>(waiting);
  waiting -= static_cast<float>(count);
  // Two particles get the shares 0.5 and 1, which places them halfway along and at the end of the
  // object's movement in this step.
  for (int i = 1; i <= count; i++) Add(static_cast<float>(i) / static_cast<float>(count));
  if (time < duration) return;
  emitting = loop;
  // What goes beyond the duration is dropped, so each round of a loop starts at exactly 0 and
  // meets bursts at 0 again.
  time = 0;
}

void ParticleSystem::Add(float shareOfStep) {
  // When full, new particles are dropped and not made up for later.
  if (static_cast<int>(particles.size()) >= maxParticles) return;
  const float scale = std::abs((scaleWithParents ? gameObject->Scale() : gameObject->LocalScale()).x);
  // One direction serves both place and velocity, so particles start on a ring around the middle
  // and fly straight outwards.
  const Vector3 way = gameObject->Rotation() * Towards(Pick(direction));
  Particle& particle = particles.emplace_back();
  particle.position = way * (Pick(radius) * scale);
  if (!moveWithObject) particle.position += Lerp(lastPlace, gameObject->Position(), shareOfStep);
  particle.velocity = way * (Pick(startSpeed) * scale);
  // The age is divided by this, so it must not be 0.
  particle.lifetime = std::max(Pick(startLifetime), 0.001f);
  particle.size = Pick(startSize) * scale;
  particle.turn = Pick(startTurn);
  particle.spin = Pick(spin);
  particle.color = startColor;
}

void ParticleSystem::End() {
  if (ending == Ending::Deactivate) gameObject->SetActive(false);
  if (ending == Ending::Destroy) gameObject->Destroy();
}

// --- drawing

// Hands over each particle with its corners in the object's own space, against the clock from the lower left one.
template <class F>
void ParticleSystem::ForEachShown(F call) const {
  const Affine toOwn = gameObject->ToWorld().Inverse();
  const Vector3 origin = moveWithObject ? gameObject->Position() : Vector3();
  for (const Particle& particle : particles) {
    const float life = particle.age / particle.lifetime;
    const float size = particle.size * (sizeOverLife.IsEmpty() ? 1 : sizeOverLife.At(life));
    // Half a side, turned, and then the same turned by a further 90 degrees. For size 2 and turn 0
    // they are (1, 0) and (0, 1), which gives corners from (-1, -1) to (1, 1).
    const Vector3 right = Towards(particle.turn) * (size / 2);
    const Vector3 up{-right.y, right.x, 0};
    const Vector3 middle = origin + particle.position;
    const Vector3 corners[] = {toOwn.Point(middle - right - up), toOwn.Point(middle + right - up),
                               toOwn.Point(middle + right + up), toOwn.Point(middle - right + up)};
    call(particle, life, corners);
  }
}

Rect ParticleSystem::Bounds() const {
  engine::Extent extent;
  ForEachShown([&](const Particle&, float, const Vector3* corners) {
    for (int i = 0; i < 4; i++) extent.Add(corners[i]);
  });
  return extent.Area();
}

// The part of the texture that a particle shows at this share of its life. Sheets are read like a page.
Rect ParticleSystem::PictureAt(float life) const {
  const Rect whole = sprite ? sprite->TextureArea() : Rect{0, 0, 1, 1};
  const int count = columns * rows;
  if (count <= 1) return whole;
  // With 4 columns, 2 rows and frames from 0.5 to 1, the first picture is 4 and the end 8. A life
  // of 0.6 gives 4 + 2 = 6, which is column 2 of the second row. The end is at least one past the
  // first, so equal ends show a single picture, and the clamp covers ends at 1.
  const int first = static_cast<int>(std::lround(frames.from * static_cast<float>(count)));
  const int end = std::max(static_cast<int>(std::lround(frames.to * static_cast<float>(count))), first + 1);
  const int frame = std::clamp(first + static_cast<int>(life * static_cast<float>(end - first)), 0, count - 1);
  const float width = whole.width / static_cast<float>(columns);
  const float height = whole.height / static_cast<float>(rows);
  return {whole.x + static_cast<float>(frame % columns) * width,
          whole.Top() - static_cast<float>(frame / columns + 1) * height, width, height};
}

void ParticleSystem::Draw(Painter& painter) {
  // A sprite without a texture draws nothing, while no sprite at all draws plain squares.
  if (sprite && !sprite->texture) return;
  std::vector<Vertex> vertices;
  std::vector<int> indices;
  ForEachShown([&](const Particle& particle, float life, const Vector3* corners) {
    const Color tone = particle.color * colorOverLife.ColorAt(life) * color;
    const Rect part = PictureAt(life);
    const int first = static_cast<int>(vertices.size());
    vertices.push_back({corners[0], {part.x, part.y}, tone});
    vertices.push_back({corners[1], {part.Right(), part.y}, tone});
    vertices.push_back({corners[2], {part.Right(), part.Top()}, tone});
    vertices.push_back({corners[3], {part.x, part.Top()}, tone});
    // Two triangles share the diagonal between corners 0 and 2. The second particle starts at
    // vertex 4 and gives 4, 5, 6, 6, 7, 4.
    for (const int corner : {0, 1, 2, 2, 3, 0}) indices.push_back(first + corner);
  });
  if (!vertices.empty()) painter.Triangles(sprite ? sprite->texture.Get() : nullptr, material.Get(), vertices, indices);
}
