#pragma once

#include <string>
#include <vector>

#include "engine/Renderer.h"
#include "engine/Sprite.h"

// Many small moving pictures. Switching its object on starts it anew.
class ParticleSystem : public Renderer {
public:
    struct Range {
        float from = 0, to = 0;
    };

    Ref<Sprite> sprite;
    float duration = 1;                  // seconds in which it gives off particles
    bool loops = false;
    float rate = 10;                     // particles a second
    int burst = 0;                       // particles at the start
    int capacity = 100;
    Range lifetime{1, 1}, speed{50, 100}, size{10, 10}, spin{0, 0}, direction{0, 360};
    Vector2 gravity;
    Vector2 area;                        // width and height in which particles are born
    float endSize = 0;                   // part of the size at the end of a life
    Color endColor{1, 1, 1, 0};
    bool inWorld = true;                 // particles stay behind when the object moves
    bool hasSheet = false;               // the sprite is one frame of a sheet
    float sheetFrame = 0;                // which one, 0 to 1 over all its frames

    void Play();
    void Stop();                         // gives off no more; those in flight end by themselves
    void Clear();
    bool IsAlive() const;                // any particle left or to come

    // Reads the description of a particle effect, a text file of the content.
    void Load(std::string_view path);

    void Draw(DrawList& list) override;
    void Describe(Fields& field) override;

protected:
    void OnEnable() override;
    void Animate() override;

private:
    struct Particle {
        Vector2 position, velocity;
        float age, lifetime, size, angle, spin;
    };
    std::vector<Particle> _particles;
    double _elapsed = 0, _due = 0;
    bool _gives = false;
};
