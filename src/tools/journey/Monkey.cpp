#include "tools/journey/Monkey.h"

#include "app/AppManager.h"
#include "engine/Application.h"
#include "engine/DrivenDate.h"
#include "engine/Input.h"
#include "engine/Time.h"
#include "engine/drawing/DrawingDevice.h"
#include "engine/drawing/Screen.h"
#include "tools/journey/Journey.h"

void Monkey::Join(Journey& journey, std::uint64_t seed, std::function<void(EMishap)> spoilNextRequest) {
    journey.isRough = true;
    Monkey& monkey = *journey.gameObject->AddComponent<Monkey>();
    monkey._journey = &journey;
    monkey._random.Seed(seed);
    monkey._spoilNextRequest = std::move(spoilNextRequest);
}

// Mostly in quick bursts, with a long rest now and then.
void Monkey::Update() {
    _rest -= Time::delta;
    if (_rest > 0 || _journey->hand.IsBusy()) return;
    Application::SetFocused(true);
    _rest = _random.Int(0, 5) == 0 ? _random.Float(5, 40) : _random.Float(0, 0.4f);
    // Quitting or deleting the player is no fault, and two with one account would take it from each other for ever.
    const std::string popup = Sight::TopPopup();
    if (popup != "PopupExitApp" && popup != "PopupSetting" && popup != "PretendSignIn") Meddle();
}

void Monkey::Meddle() {
    const int whim = _random.Int(0, 100);
    if (whim < 35) {
        _journey->hand.Tap(Anywhere());
    } else if (whim < 60) {
        const Vector2 from = Anywhere();
        _journey->hand.Drag(from, from + Vector2(_random.Float(-120, 120), _random.Float(-120, 120)));
    } else if (whim < 80) {
        const auto buttons = Sight::Buttons();
        if (!buttons.empty()) _journey->hand.Tap(buttons[size_t(_random.Int(0, int(buttons.size())))].point);
    } else if (whim < 87) {
        Input::PressKey(EKey::BACK);
    } else if (whim < 89) {
        const int width = _random.Int(640, 1500);
        DrawingDevice::ResizeWindow(width, _random.Int(400, 900));
    } else if (whim < 92) {
        Input::TurnWheel(_random.Float(-3, 3));
    } else if (whim < 95) {
        Application::SetFocused(false);
        _rest = _random.Float(0, 1);
    } else if (whim < 96) {
        DrivenDate::Advance(TimeSpan::FromHours(_random.Int(0, 2) == 0 ? 1 : -1));
    } else if (whim < 97) {
        AppManager::GoToTitle(false);  // as after an error that can't be mended
    } else if (_spoilNextRequest) {
        _spoilNextRequest(EMishap(_random.Int(0, int(EMishap::COUNT))));
    }
}

Vector2 Monkey::Anywhere() {
    const float x = _random.Float(0, float(Screen::Width()));
    return {x, _random.Float(0, float(Screen::Height()))};
}
