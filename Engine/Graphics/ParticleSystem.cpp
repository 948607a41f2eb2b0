/*
 * Simulates particles on the processor, one step a frame. StepAll picks the playing systems from
 * the shown renderers; each Step moves and ages the particles, drops the dead, emits new ones and
 * then decides whether the round repeats or the system has ended. `_time` is the clock of the
 * round, and infinity in it means that emission was stopped. Positions are in the object's space
 * if `isLocal` is set, else in the world's.
 */
#include "Engine/Graphics/ParticleSystem.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "Engine/Core/Random.h"
#include "Engine/Time/Time.h"

COMPONENT(ParticleSystem)

namespace {

float Between(Vector2 range) { return Random::Range(range.x, range.y); }

}    // namespace

std::string_view ParticleSystem::DefaultMaterial() const { return shape.empty() ? "Particle" : "Toon"; }

void ParticleSystem::OnActivated() {
    Renderer::OnActivated();
    if (playWhenCreated) Start();
}

// Drops the particles at once and does not raise Stopped.
void ParticleSystem::OnDeactivated() {
    _isPlaying = false;
    _particles.clear();
    Renderer::OnDeactivated();
}

void ParticleSystem::Play() {
    for (ParticleSystem* system : AllInChildren<ParticleSystem>()) system->Start();
}

// Particles still flying from an earlier run stay. Taking the place anew keeps `trail` from
// counting the way the object moved before.
void ParticleSystem::Start() {
    _isPlaying = true;
    _time = _toEmit = 0;
    _place = sceneObject().Position();
    for (int i = 0; i < burst; ++i) Emit();
}

void ParticleSystem::Stop(bool clears) {
    for (ParticleSystem* system : AllInChildren<ParticleSystem>()) {
        // An infinite clock ends emission and cannot loop, while Step goes on until the last
        // particle is gone and then raises Stopped.
        system->_time = Math::Infinity;
        if (clears) system->_particles.clear();
    }
}

void ParticleSystem::Emit() {
    Particle particle;
    const float turn = Random::Range(0.0f, 2 * Math::Pi);
    // Drawing the cosine instead of the angle spreads directions evenly over the cone, without
    // crowding at its axis. An `angle` of 180 gives cosines from -1 to 1, the whole sphere.
    const float tilt = std::acos(Random::Range(std::cos(glm::radians(angle)), 1.0f));
    particle.velocity =
        Between(speed) * Vector3(std::sin(tilt) * std::cos(turn), std::cos(tilt), std::sin(tilt) * std::sin(turn));
    particle.position =
        box * Vector3(Random::Range(-1.0f, 1.0f), Random::Range(-1.0f, 1.0f), Random::Range(-1.0f, 1.0f));
    // Particles in the world take the object's place and turn at birth and do not follow it
    // afterwards.
    if (!isLocal) {
        particle.position = sceneObject().ToWorld(particle.position);
        particle.velocity = sceneObject().Rotation() * particle.velocity * sceneObject().WorldScale();
    }
    particle.axis = Random::OnUnitSphere();
    particle.turn = Random::Range(0.0f, 2 * Math::Pi);
    particle.spin = Between(spin);
    particle.life = Between(life);
    particle.size = Between(startSize);
    if (!colors.empty()) particle.color = colors[std::size_t(Random::Range(0, int(colors.size())))];
    _particles.push_back(particle);
}

float ParticleSystem::Move(Particle& particle, float seconds) {
    particle.age += seconds;
    particle.velocity.y -= gravity * seconds;
    // The clamp lets strong drag stop a particle but not reverse it: drag 5 over 0.3 seconds would
    // give the factor -0.5.
    particle.velocity *= std::max(0.0f, 1 - drag * seconds);
    particle.position += particle.velocity * seconds;
    particle.turn += glm::radians(particle.spin) * seconds;
    const float ground = isLocal ? 0 : sceneObject().Position().y;
    // Only what is below the ground and still falling hits it, so a particle already on its way up
    // is not caught twice.
    if (!collides || particle.position.y >= ground || particle.velocity.y >= 0) return 0;
    const float impact = glm::length(particle.velocity);
    particle.position.y = ground;
    // With a bounce of 0.3, a velocity of (2, -4, 0) becomes (0.6, 1.2, 0). The impact was
    // measured before this and includes the sideways speed.
    particle.velocity *= Vector3(bounce, -bounce, bounce);
    particle.spin *= bounce;
    return impact;
}

void ParticleSystem::Step(float seconds) {
    if (!_isPlaying) return;
    float hardest = 0;
    for (Particle& particle : _particles) hardest = std::max(hardest, Move(particle, seconds));
    std::erase_if(_particles, [](const Particle& particle) { return particle.age >= particle.life; });
    // Raised once a step and after the loop, so listeners that clear the particles do not disturb
    // it.
    if (hardest > 0 && _reportsCollisions) Collided.Raise(hardest);

    const Vector3 before = std::exchange(_place, sceneObject().Position());
    if (_time < duration) {
        _toEmit += trail * glm::distance(before, _place);
        // Counts only what is left of the round: at rate 10 with 0.05 seconds left, a step of 0.1
        // adds 0.5. The fraction below 1 waits in `_toEmit` for later steps.
        _toEmit += rate * std::min(seconds, duration - _time);
        for (; _toEmit >= 1; --_toEmit) Emit();
    }
    _time += seconds;
    if (_time >= duration && loops && std::isfinite(_time)) {
        // The overshoot carries into the next round: 1.02 in a round of 1 goes on at 0.02.
        _time -= duration;
        for (int i = 0; i < burst; ++i) Emit();
    } else if (_time >= duration && _particles.empty()) {
        _isPlaying = false;
        Stopped.Raise();
    }
}

void ParticleSystem::StepAll() {
    // Listeners called from Step may remove or switch off systems, so the loop runs over its own
    // references and tests each again.
    std::vector<Ref<ParticleSystem>> systems;
    for (Renderer* renderer : Shown()) {
        if (auto* system = CastTo<ParticleSystem>(*renderer); system && system->_isPlaying) systems.push_back(system);
    }
    for (const Ref<ParticleSystem>& system : systems) {
        if (system && system->IsActive()) system->Step(Time::Delta());
    }
}

float ParticleSystem::SizeOf(const Particle& particle) const {
    return particle.size * (sizeOverLife.Keys().empty() ? 1 : sizeOverLife.At(particle.age / particle.life));
}

Color ParticleSystem::ColorOf(const Particle& particle) const {
    if (colorsOverLife.empty()) return particle.color;
    // With three colours, a quarter of the life gives 0.5, halfway between the first and second.
    // At the end of life both indices are held at the last colour.
    const float place = particle.age / particle.life * float(colorsOverLife.size() - 1);
    const std::size_t index = std::min(std::size_t(place), colorsOverLife.size() - 1);
    const Color now = Color::Mix(colorsOverLife[index], colorsOverLife[std::min(index + 1, colorsOverLife.size() - 1)],
                                 place - float(index));
    const Color& first = particle.color;
    return {first.r * now.r, first.g * now.g, first.b * now.b, first.a * now.a};
}

Bounds ParticleSystem::WorldBounds() const {
    Bounds bounds;
    for (const Particle& particle : _particles) {
        bounds.Include(particle.position - particle.size);
        bounds.Include(particle.position + particle.size);
    }
    // Local particles are stored in the object's space and need its transform; the others are in
    // the world already. An empty box is returned as it is.
    return isLocal && !bounds.IsEmpty() ? bounds.Transformed(sceneObject().World()) : bounds;
}
