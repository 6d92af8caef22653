#include "events/hero/HeroStart.h"

#include <algorithm>
#include <utility>

#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Image.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/hero/Hero.h"
#include "storage/ELOCAL_DATA_KEY.h"

using EventHelper::Hero;

COMPONENT(HeroStart);

static constexpr float gaugeMaxSize = 158;

void HeroStart::Describe(Fields& field) { FIELDS(field, IMG_gauge_bg, IMG_gauge, IMG_gaugefx, RT_line); }

void HeroStart::Init(std::function<void()> onCreate, std::function<void()> onDestroy) {
    this->onCreate = std::move(onCreate);
    this->onDestroy = std::move(onDestroy);
}

void HeroStart::Start() { _start.Start(*this, Co_Start()); }

void HeroStart::OnDestroy() {
    if (onDestroy) onDestroy();
}

Routine HeroStart::Co_Start() {
    if (onCreate) onCreate();
    IMG_gauge_bg->gameObject->SetActive(false);
    co_await NextFrame();
    IMG_gauge_bg->gameObject->SetActive(true);
    const auto races = Hero::It().Running();
    if (races.empty()) {
        GameObject::Destroy(Ref<GameObject>(gameObject));
        co_return;
    }
    const int version = races.front()->subevent_id;
    _timer.Start(*this, Co_Timer());
    const int full = Hero::It().MaxPower();
    CreateGaugeLine(full);

    const Ref<Image> bars[] = {IMG_gauge, IMG_gaugefx};
    const int before = std::clamp(ELOCAL_DATA_KEY::HERO_PREV_GAUGE.Get(), 0, full);
    for (const auto& bar : bars) {
        auto& place = *bar->GetComponent<RectTransform>();
        place.SetSize({WidthFor(before), place.Size().y});
    }
    IMG_gaugefx->gameObject->SetActive(before > 0);
    const auto animator = GetComponent<Animator>();
    animator->Play(before >= full ? "idle_full" : "idle");
    co_await Seconds(0.3);

    const int gauge = std::clamp(Hero::It().GetPower(version), 0, full);
    for (const auto& bar : bars) {
        auto& place = *bar->GetComponent<RectTransform>();
        Tween::Size(place, {WidthFor(gauge), place.Size().y}, 0.75);
    }
    co_await Seconds(0.75);
    if (gauge == before) co_return;
    IMG_gaugefx->gameObject->SetActive(gauge > 0);
    animator->Play(gauge >= full ? "gauge_full" : "gauge");
    ELOCAL_DATA_KEY::HERO_PREV_GAUGE.Set(gauge);
}

Routine HeroStart::Co_Timer() {
    while (true) {
        const auto races = Hero::It().Running();
        const TimeSpan left = races.empty() ? TimeSpan() : races.front()->GetLeftTime();
        if (left.TotalSeconds() < 1) break;
        co_await Seconds(1);
    }
    GameObject::Destroy(Ref<GameObject>(gameObject));
}

float HeroStart::WidthFor(int gauge) const { return gaugeMaxSize * float(gauge) / float(Hero::It().MaxPower()); }

void HeroStart::CreateGaugeLine(int count) {
    for (int step = int(gaugeLines.size()) + 1; step < count; ++step) {
        const auto line = GameObject::Clone(*RT_line->gameObject, RT_line->transform->Parent());
        line->GetComponent<RectTransform>()->SetAnchoredPosition({WidthFor(step), RT_line->AnchoredPosition().y});
        gaugeLines.push_back(line);
    }
    RT_line->gameObject->SetActive(false);
}
