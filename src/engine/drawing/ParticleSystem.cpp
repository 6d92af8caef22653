/*
 * Gives off particles, ages them and draws them. A particle keeps only the state of its birth, and
 * Draw reckons place, size and colour from its age, so a step just moves the clock, adds the newly
 * born and removes the expired. Play starts the emission and wakes the stepping; once nothing is
 * left or to come, the stepping rests. The time is the effect's own and stands still while it
 * isn't stepped.
 */
#include "engine/drawing/ParticleSystem.h"

#include <algorithm>
#include <cmath>

#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/drawing/DrawList.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Files.h"
#include "engine/files/MissingContent.h"
#include "engine/files/Resources.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/ComponentSteps.h"
#include "engine/values/FieldsText.h"
#include "engine/values/Outline.h"

COMPONENT(ParticleSystem);

void ParticleSystem::Describe(Fields& field) {
    Renderer::Describe(field);
    FIELDS(field, sprite, duration, loops, rate, burst, capacity, lifetime, speed, size, spin, direction, gravity,
           drift, area, endSize, endColor, inWorld, hasSheet, sheetColumns, sheetRows, sheetFrame);
}

// Turns the words of the file into the same entries that a template would give, so that Describe
// serves both. Errors are logged, and the fields that could be read keep their new values.
void ParticleSystem::Load(std::string_view path) {
    auto text = Files::ReadContent(path, {".particles"});
    if (!text) return MissingContent::Report("no particles \"" + std::string(path) + "\"");

    std::vector<TemplateText::Entry> entries;
    for (const Outline& line : Outline::Read(*text).below)
        for (const std::string& word : line.words) {
            // A word without a sign is cut at its end and counts as true, so "loops" means
            // "loops=true".
            size_t sign = std::min(word.find('='), word.size());
            TemplateText::Value value;
            value.text = sign < word.size() ? word.substr(sign + 1) : "true";
            entries.push_back({word.substr(0, sign), std::move(value), line.number});
        }
    const TemplateText::Report report = [&](int line, const std::string& error) {
        Log::Error("line " + std::to_string(line) + " of the particles " + std::string(path) + ": " + error);
    };
    const FieldsText::Bind bind = [](void* reference, const FieldType& type, const std::string& name) {
        // Only a field that refers to a sprite can be filled by name; the others are refused.
        return type.target() == typeid(Sprite) && type.bind(reference, Resources::Load<Sprite>(name).Get());
    };
    FieldsText fields(std::move(entries), bind, report);
    Describe(fields);
    for (auto& entry : fields.Unread()) report(entry.line, "there is no field " + entry.name);
}

void ParticleSystem::OnEnable() {
    // Clearing has to come first, or it would remove the burst that Play gives off.
    Clear();
    Play();
}

// Leaves the particles in flight alone, so playing again adds a new burst to them.
void ParticleSystem::Play() {
    _gives = true;
    _due = 0;
    _began = _now;
    // StepAnimation skips this frame, so the burst isn't aged by time that passed before it.
    _since = Time::frame;
    GiveOff(burst);
    ComponentSteps::Wake(*this, ComponentSteps::ANIMATE);
}

void ParticleSystem::Stop() { _gives = false; }

void ParticleSystem::Clear() {
    _particles.clear();
    _lastEnd = 0;
}

bool ParticleSystem::IsAlive() const { return _gives || _now < _lastEnd; }

void ParticleSystem::GiveOff(int count) {
    if (count <= 0) return;
    // Reckoned with the longest lifetime and before the test for a screen, so that IsAlive lasts
    // as long without a window as with one.
    _lastEnd = std::max(_lastEnd, _now + lifetime.to);
    if (!Screen::IsOpen()) return;  // nobody sees them
    _particles.reserve(size_t(std::max(capacity, 0)));
    const Matrix& place = transform->ToWorld();
    // Particles beyond the capacity are dropped, not put off until there is room.
    for (; count > 0 && int(_particles.size()) < capacity; --count) {
        float heading = ToRadians(Pick(direction)), pace = Pick(speed);
        Particle born{{Pick({-area.x / 2, area.x / 2}), Pick({-area.y / 2, area.y / 2})},
                      {std::cos(heading) * pace, std::sin(heading) * pace},
                      _now,
                      Pick(lifetime),
                      Pick(size),
                      Pick({0, 360}),
                      Pick(spin)};
        // In world space the object's place counts only at birth, so the size has to be scaled
        // here too. Otherwise Draw applies the object's matrix, and particles move along with it.
        if (inWorld) {
            born.position = place.Point(born.position);
            born.velocity = place.Direction(born.velocity);
            born.size *= place.right.Length();
        }
        // Draw adds the whole drift, so what came before this birth is taken off: born at 5 after
        // a drift of 3, it is stored as 2 and first drawn at 5.
        born.position = born.position - _drifted;
        _particles.push_back(born);
    }
}

void ParticleSystem::StepAnimation() {
    if (_since == Time::frame) return;
    _now += Time::delta;
    const Vector2 way = drift * float(Time::delta);
    // The sum may start again from zero only when no particle is left, as the stored positions of
    // all depend on it.
    _drifted =
        _particles.empty() ? Vector2() : _drifted + (inWorld ? Vector2(transform->ToWorld().Direction(way)) : way);
    if (_gives) {
        // The fraction is carried over: at a rate of 10, a step of 0.25 seconds makes 2.5, so two
        // are born now and 0.5 waits.
        _due += rate * float(Time::delta);
        int whole = int(_due);
        _due -= float(whole);
        const size_t before = _particles.size();
        GiveOff(whole);
        // They were born one after the other since the last frame, not in a clump.
        for (size_t i = before; i < _particles.size(); ++i)
            _particles[i].born -= Time::delta * double(_particles.size() - 1 - i) / whole;
        // At the end of a round a looping effect gives its burst again; any other stops emitting,
        // and its particles live on to their ends.
        if (Time::Reached(_now - _began, duration)) {
            _gives = loops;
            _began = _now;
            if (loops) GiveOff(burst);
        }
    }
    std::erase_if(_particles, [this](const Particle& particle) { return _now - particle.born >= particle.lifetime; });
    if (!IsAlive()) Component::StepAnimation();  // rests until the next play
}

Picture ParticleSystem::Frame() const {
    Picture frame = _picture;
    if (!hasSheet || sheetColumns < 1 || sheetRows < 1) return frame;
    int count = sheetColumns * sheetRows;
    // The clamp keeps a sheetFrame of 1 on the last frame, since rounding gives the count itself.
    int index = std::clamp(int(std::lround(sheetFrame * float(count))), 0, count - 1);
    frame.pixels.width /= float(sheetColumns);
    frame.pixels.height /= float(sheetRows);
    frame.pixels.x += frame.pixels.width * float(index % sheetColumns);
    // Frames are counted from the top, but pixels from the bottom. On a sheet of 4 by 2, a
    // sheetFrame of 0.5 gives index 4: the first column of the lower row.
    frame.pixels.y += frame.pixels.height * float(sheetRows - 1 - index / sheetColumns);
    return frame;
}

void ParticleSystem::Draw(DrawList& list) {
    // Followed at each Draw, so a new sprite shows at once and a destroyed one keeps its last
    // picture.
    _picture.Follow(sprite);
    if (!_picture || _particles.empty()) return;
    const Picture frame = Frame();
    const float height = frame.pixels.height / frame.pixels.width;
    const Matrix space = inWorld ? Matrix() : transform->ToWorld();
    for (const Particle& particle : _particles) {
        float age = float(_now - particle.born), part = Clamp01(age / particle.lifetime);
        Matrix place = Matrix::Rotation({0, 0, particle.angle + particle.spin * age});
        // The path of an even acceleration, plus the drift that all particles share.
        place.origin = Vector3(particle.position + _drifted + particle.velocity * age + gravity * (age * age / 2));
        float width = particle.size * Lerp(1, endSize, part);
        float fading = part * part;  // stays bright for most of its life
        Color faded{Lerp(1, endColor.r, fading), Lerp(1, endColor.g, fading), Lerp(1, endColor.b, fading),
                    Lerp(1, endColor.a, fading)};
        // The particle's size is its width; the height follows from the frame's proportions. The
        // rectangle lies around the origin, so the particle spins about its middle.
        list.AddPicture(space * place, {-width / 2, -width * height / 2, width, width * height}, frame, color * faded);
    }
}
