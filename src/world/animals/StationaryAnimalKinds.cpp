#include "engine/Time.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Random.h"
#include "world/animals/StationaryAnimal.h"

namespace {

// Hides for a while when its building is tapped or a character comes by.
class ShyInsect : public StationaryAnimal {
    static constexpr double HIDING_TIME = 5;  // seconds

    void Begin() override {
        _isHidden = false;
        _ska->Play("create1");
        _ska->Queue("idle1", true);
    }

    void OnTouchSKA() override { Meet(); }

    void Meet() override {
        if (!_ska) return;
        _hideTime = 0;
        if (!std::exchange(_isHidden, true)) _ska->Play("remove1");
    }

    void Update() override {
        if (_isHidden && (_hideTime += Time::delta) > HIDING_TIME) Begin();
    }

    bool _isHidden = false;
    double _hideTime = 0;
};

class Bee : public ShyInsect {};
class Fly : public ShyInsect {};

// After every second wait or so it comes out, until its animation raises "end". Its skeleton lies on a child.
class Scarab : public StationaryAnimal {
    static constexpr float SHORTEST_WAIT = 10, LONGEST_WAIT = 30;  // seconds

    void Begin() override {
        _ska->OnEvent(*this, [this](const std::string& event) {
            if (event == "end") Hide();
        });
        Hide();
    }

    void Hide() {
        _waitLeft = Random::Float(SHORTEST_WAIT, LONGEST_WAIT);
        _ska->gameObject->SetActive(false);
    }

    void Update() override {
        if (!_ska || _ska->gameObject->IsActiveSelf() || (_waitLeft -= Time::delta) >= 0) return;
        if (Random::Float() <= 0.5f) return Hide();
        _ska->gameObject->SetActive(true);
        _ska->Play("idle" + std::to_string(Random::Int(1, 4)), true);
    }

    double _waitLeft = 0;
};

// Looks about, and now and then bends down to eat. In a closed area it sleeps.
class Squirrel : public StationaryAnimal {
    enum class EState { IDLE, DOWN, EAT };
    static constexpr int BITES = 3;

    void Begin() override {
        _ska->OnComplete(*this, [this](const std::string&) { _ska->Play(NextAnimation()); });
        _ska->Play(_areaOpened ? "idle1" : "dimd1");
    }

    void CheckArea(bool isOpened) override { _areaOpened = isOpened; }

    const char* NextAnimation() {
        if (!_areaOpened) return "dimd1";
        if (status == EState::DOWN) {
            status = EState::EAT;
            return "down1";
        }
        if (status == EState::EAT) {
            eatCount = (eatCount + 1) % BITES;
            if (eatCount == 0) status = EState::IDLE;
            return "eat1";
        }
        if (Random::Int(0, 10) >= 6) status = EState::DOWN;
        return "idle1";
    }

    bool _areaOpened = true;
    EState status = EState::IDLE;
    int eatCount = 0;
};

COMPONENT(Bee);
COMPONENT(Fly);
COMPONENT(Scarab);
COMPONENT(Squirrel);

}  // namespace
