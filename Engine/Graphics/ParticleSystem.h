#pragma once
#include "Engine/Core/Curve.h"
#include "Engine/Core/WiredEvent.h"
#include "Engine/Graphics/Renderer.h"

/// Many small things that fly, fall and fade: chips, dust, sparks, splashes. Starts when its object is activated,
/// unless it is told not to.
class ParticleSystem : public Renderer {
public:
    struct Particle {
        Vector3 position, velocity;
        Vector3 axis{0, 1, 0};    // it turns about this; spots turn in the picture
        float turn = 0;           // radians
        float age = 0, life = 1, size = 1, spin = 0;
        Color color;
    };

    // Systems on the objects below play and stop along.

    void Play();
    /// Those that fly end their lives, unless they are cleared.
    void Stop(bool clears = false);
    bool IsPlaying() const { return _isPlaying; }
    const std::vector<Particle>& Particles() const { return _particles; }

    /// Nothing comes out any more, and the last particle has gone.
    WiredEvent<> Stopped;
    /// The fastest of those that hit the ground in this frame was so fast. Only while reports are on.
    Event<float> Collided;
    void SetReportsCollisions(bool reports) { _reportsCollisions = reports; }

    float SizeOf(const Particle& particle) const;
    Color ColorOf(const Particle& particle) const;
    /// What each particle looks like: a model, or a soft round spot.
    const std::string& Shape() const { return shape; }
    bool IsLocal() const { return isLocal; }

    Bounds WorldBounds() const override;
    /// Moves all of them on. The frame calls it.
    static void StepAll();

    FIELDS(Renderer, playWhenCreated, loops, duration, burst, rate, trail, life, speed, startSize, spin, angle, box,
           gravity, drag, sizeOverLife, colors, colorsOverLife, isLocal, collides, bounce, shape, Stopped)
    OPERATIONS(Play, Stop)

protected:
    void OnActivated() override;
    void OnDeactivated() override;
    std::string_view DefaultMaterial() const override;

private:
    void Start();
    void Step(float seconds);
    void Emit();
    /// Returns how fast it hit the ground; 0 if it did not.
    float Move(Particle& particle, float seconds);

    bool playWhenCreated = true;
    bool loops = false;
    float duration = 1;       // of one round, or of all
    int burst = 0;            // at the start of each round
    float rate = 0;           // a second
    float trail = 0;          // a unit that its object moves
    Vector2 life{0.5f, 1};    // between these two, as are the next
    Vector2 speed{1, 2};
    Vector2 startSize{0.1f, 0.2f};
    Vector2 spin{0};      // degrees a second
    float angle = 25;     // half the cone they fly out in, about the object's y axis; 180 is everywhere
    Vector3 box{0};       // half the size of the room they start in
    float gravity = 0;    // units a second²
    float drag = 0;       // the part of the speed lost in a second
    Curve sizeOverLife;
    std::vector<Color> colors;         // each starts in one of these
    std::vector<Color> colorsOverLife; // evenly spread, times the first
    bool isLocal = false;    // they move with the object
    bool collides = false;   // with the ground at the height of the object
    float bounce = 0.3f;
    std::string shape;

    std::vector<Particle> _particles;
    Vector3 _place{0};
    float _time = 0, _toEmit = 0;
    bool _isPlaying = false, _reportsCollisions = false;
};
