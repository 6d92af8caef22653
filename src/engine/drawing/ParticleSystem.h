#pragma once

#include <string>
#include <vector>

#include "engine/drawing/Picture.h"
#include "engine/drawing/Renderer.h"
#include "engine/drawing/Sprite.h"
#include "engine/values/Fields.h"
#include "engine/values/Random.h"

// Many small moving pictures. Switching its object on starts it anew.
//
// What it looks like can stand in its template or in a file of its own (".particles"), by the names of these fields:
//
//   sprite=spark  duration=0.4  burst=12  rate=0
//   lifetime=0.3,0.6  speed=80,160  gravity=0,-200
class ParticleSystem : public Renderer {
public:
    struct Range {
        float from = 0, to = 0;
    };

    Ref<Sprite> sprite;
    float duration = 1;  // seconds in which it gives off particles
    bool loops = false;
    float rate = 10;  // particles a second
    int burst = 0;    // particles at the start
    int capacity = 100;
    Range lifetime{1, 1}, speed{50, 100}, size{10, 10}, spin{0, 0}, direction{0, 360};
    Vector2 gravity;
    Vector2 drift;               // units a second in the object's space; a change also moves the particles in flight
    Vector2 area;                // width and height in which particles are born
    float endSize = 0;           // the size at the end of a particle's life, as a share of the size at its birth
    Color endColor{1, 1, 1, 0};  // multiplies the colour at the end of a particle's life
    bool inWorld = true;         // particles stay behind when the object moves
    bool hasSheet = false;       // the sprite is a sheet of equal frames, from the upper left one on
    int sheetColumns = 16, sheetRows = 16;
    float sheetFrame = 0;  // the frame to show, 0 to 1 over the whole sheet

    void Play();
    void Stop();  // gives off no more; those in flight end by themselves
    void Clear();
    bool IsAlive() const;  // any particle left or to come

    // Reads the description of a particle effect, a text file of the content.
    void Load(std::string_view path);

    void Draw(DrawList& list) override;
    void Describe(Fields& field) override;

protected:
    void OnEnable() override;
    void StepAnimation() override;

private:
    // How it was born; the rest follows from its age.
    struct Particle {
        Vector2 position, velocity;
        double born;
        float lifetime, size, angle, spin;
    };
    void GiveOff(int count);
    float Pick(Range range) { return _random.Float(range.from, range.to); }
    Picture Frame() const;

    std::vector<Particle> _particles;
    RandomSource _random{++_count};  // leaves the game's own source alone; no two effects look the same
    static inline std::uint64_t _count = 0;
    double _now = 0, _began = 0, _lastEnd = 0;
    Vector2 _drifted;  // the distance drifted so far; particle positions are stored without it
    float _due = 0;    // the fraction of a particle that is still to be emitted
    long _since = 0;
    bool _gives = false;
    Picture _picture;
};

template <> struct FieldTypeOf<ParticleSystem::Range> : FloatsField<2> {};
