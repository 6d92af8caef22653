#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Random.h"
#include "world/animals/flying/Bird.h"

// A quicker bird that is seen from the side, from its front or its back, and ignores taps. No landing point takes
// sparrows yet, so the map shows none.
class Sparrow : public Bird {
protected:
    void Dress() override {
        static constexpr const char* SKINS[] = {"blue", "yellow", "red"};
        ska->SetSkin(SKINS[Random::Int(0, int(std::size(SKINS)))]);
        ska->Play("idle1", true);
        ska->OnComplete(*this, [this](const std::string&) { PlayNext(); });
    }

    void PlayState() override {
        if (_state == State::FLYING) return PlaySided("fly1");
        _isGlidingStill = false;
        if (_state == State::IDLING) ska->Play("idle1");
        else PlaySided(_state == State::TAKE_OFF ? "flyup1" : "flydown1");
    }

    void Face(Vector2 step) override {
        FlipHorizontal(step.x);
        isFrontSide = step.y < 0;
    }

    void OnTapped() override {}
    float Briskness() const override { return 1.2f; }

private:
    static constexpr int RARER_PERCENT = 30;

    static bool TakesRarer() { return Random::Int(0, 100) < RARER_PERCENT; }
    void PlaySided(const std::string& animation) { ska->Play(isFrontSide ? animation : animation + "_back"); }

    void PlayNext() {
        switch (_state) {
            case State::NONE: return;
            case State::TAKE_OFF: _state = State::FLYING; return PlaySided("fly1");
            case State::FLYING: return PlaySided(TakesRarer() ? "fly2" : "fly1");
            case State::LANDING: _state = State::IDLING; return PlaySided("idle1");
            case State::IDLING: return ska->Play(TakesRarer() ? "eat1" : "idle1");
        }
    }

    bool isFrontSide = false;
};

COMPONENT(Sparrow);
