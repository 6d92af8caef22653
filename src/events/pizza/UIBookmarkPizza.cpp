/*
 * Shows the drone's level on its bookmark and lets its load appear piece by piece. Draw stores the
 * level in cur_gauge, and PostOpenBookMark looks up the load with it, so Draw has to come first.
 * The two rows fill independently, each in a routine whose handle the row keeps.
 */
#include "events/pizza/UIBookmarkPizza.h"

#include <utility>

#include "assets/loaders/BundleAsset.h"
#include "engine/interface/Image.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/pizza/Pizza.h"
#include "events/pizza/PopupPizzaDron.h"
#include "sound/SoundManager.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "ui/input/TouchUtil.h"
#include "ui/popup/PopupManager.h"

COMPONENT(UIBookmarkPizza);

using EventHelper::Pizza;

EventHelper::EventBase& UIBookmarkPizza::Event() const { return Pizza::It(); }

void UIBookmarkPizza::Describe(Fields& field) {
    RoundBookmark::Describe(field);
    FIELDS(field, m_spine);
    field("IMG_pizza", _pizzas.picture);
    field("RT_pizzaPos", _pizzas.place);
    field("IMG_waffle", _waffles.picture);
    field("RT_wafflePos", _waffles.place);
}

bool UIBookmarkPizza::Draw() {
    cur_gauge = Pizza::It().GetLevel();
    const std::string idle = Text::Format("idle{0}", cur_gauge + 1);
    // The level-up plays only if the level is exactly one above the stored gauge. With 1 stored
    // and level 2 it plays "levelup2" and then loops "idle3", as the idle names count from one.
    if (cur_gauge == ELOCAL_DATA_KEY::PIZZA_DRON_PREV_WIN_CNT.Get() + 1) {
        m_spine->Play(Text::Format("levelup{0}", cur_gauge), false, {},
                      [](const std::string&) { SoundManager::Instance().PlaySFX("pizza_levelup"); });
        m_spine->Queue(idle, true);
    } else {
        m_spine->Play(idle, true);
    }
    // Stored after the comparison: a second Draw at gauge 2 compares level 2 with 3 and goes
    // straight to the idle loop.
    ELOCAL_DATA_KEY::PIZZA_DRON_PREV_WIN_CNT.Set(Pizza::It().GetGauge());
    return true;
}

// What it brings

void UIBookmarkPizza::PostOpenBookMark() {
    const Pizza::Load load = Pizza::Loads()[size_t(cur_gauge)];
    Fill(_pizzas, load.pizzas);
    Fill(_waffles, load.propellers);
}

void UIBookmarkPizza::Fill(Row& row, int count) {
    row.picture->GetComponent<Animator>()->states = BundleAsset<AnimatorStates>(Pizza::FACTS.bundle, "bookmark_pizza");
    // Ends a filling that is still running, or two routines would add copies to the same row.
    row.filling.Stop();
    row.filling = StartRoutine(Co_Fill(&row, count));
}

Routine UIBookmarkPizza::Co_Fill(Row* row, int count) {
    // Also clears what a stopped filling left behind.
    for (const auto& copy : std::exchange(row->copies, {})) GameObject::Destroy(copy);
    row->picture->gameObject->SetActive(count > 0);
    if (count > 0) row->picture->GetComponent<Animator>()->Play("appear");
    for (int i = 1; i < count; ++i) {
        // The first picture comes at once and the others 0.15 seconds apart, so a row of 3 is full
        // after 0.3 seconds.
        co_await Seconds(SECONDS_BETWEEN_BLOCKS);
        row->copies.push_back(GameObject::Clone(*row->picture->gameObject, row->place.Get()));
        row->copies.back()->GetComponent<Animator>()->Play("appear");
    }
}

void UIBookmarkPizza::OnClickButton() {
    AnimateClick();
    if (!TouchUtil::IsTouching() && remainTime >= 0) PopupManager::Instance().Show<PopupPizzaDron>();
}
