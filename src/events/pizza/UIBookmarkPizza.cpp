#include "events/pizza/UIBookmarkPizza.h"

#include <cmath>
#include <utility>

#include "assets/loaders/BundleAsset.h"
#include "data/TimeLeft.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/pizza/Pizza.h"
#include "events/pizza/PopupPizzaDron.h"
#include "sound/SoundManager.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "storage/LocalDataManager.h"
#include "ui/input/TouchUtil.h"
#include "ui/popup/PopupManager.h"

COMPONENT(UIBookmarkPizza);

using EventHelper::Pizza;

void UIBookmarkPizza::Describe(Fields& field) {
    UIBookmarkBase::Describe(field);
    FIELDS(field, TXT_RemainTime, m_spine);
    field("IMG_pizza", _pizzas.picture);
    field("RT_pizzaPos", _pizzas.place);
    field("IMG_waffle", _waffles.picture);
    field("RT_wafflePos", _waffles.place);
}

void UIBookmarkPizza::StartBookmark(Ref<PopupInGameStart> popup, Ref<UIBookmark> column) {
    UIBookmarkBase::StartBookmark(popup, column);
    const auto rounds = Pizza::It().Get(true, false);
    if (rounds.empty()) {
        remainTime = -1;
        return;
    }
    e = std::make_shared<ServerStatics::PermanentEvent>(*rounds.front());
    cur_gauge = Pizza::It().GetLevel();

    LocalDataManager& seen = LocalDataManager::Instance();
    const std::string idle = Text::Format("idle{0}", cur_gauge + 1);
    if (cur_gauge == seen.GetUserData<int>(ELOCAL_DATA_KEY::PIZZA_DRON_PREV_WIN_CNT) + 1) {
        m_spine->Play(Text::Format("levelup{0}", cur_gauge), false, {},
                      [](const std::string&) { SoundManager::Instance().PlaySFX("pizza_levelup"); });
        m_spine->Queue(idle, true);
    } else {
        m_spine->Play(idle, true);
    }
    seen.SetUserData<int>(ELOCAL_DATA_KEY::PIZZA_DRON_PREV_WIN_CNT, Pizza::It().GetGauge(), true);
    UpdateBookmarkInfo();
}

void UIBookmarkPizza::UpdateBookmarkInfo() {
    if (!e || !gameObject->IsActive()) return;
    const TimeSpan left = e->GetLeftTime();
    remainTime = int(std::floor(left.TotalSeconds()));
    if (remainTime >= 0) TXT_RemainTime->SetText(TimeLeft::OnBanner(left));
}

// What it brings

void UIBookmarkPizza::PostOpenBookMark() {
    const auto states = BundleAsset<AnimatorStates>(Pizza::FACTS.bundle, "bookmark_pizza");
    for (const Row* row : {&_pizzas, &_waffles}) row->picture->GetComponent<Animator>()->states = states;
    const Pizza::Load load = Pizza::Loads()[size_t(cur_gauge)];
    StopRoutine("Co_SetPizza");
    StopRoutine("Co_SetWaffle");
    StartRoutine(Co_SetPizza(load.pizzas), "Co_SetPizza");
    StartRoutine(Co_SetWaffle(load.propellers), "Co_SetWaffle");
}

Routine UIBookmarkPizza::Co_Fill(Row* row, int count) {
    for (const auto& copy : std::exchange(row->copies, {})) GameObject::Destroy(copy);
    row->picture->gameObject->SetActive(count > 0);
    if (count > 0) row->picture->GetComponent<Animator>()->Play("appear");
    for (int i = 1; i < count; ++i) {
        co_await Seconds(SECONDS_BETWEEN_BLOCKS);
        row->copies.push_back(GameObject::Clone(*row->picture->gameObject, row->place.Get()));
        row->copies.back()->GetComponent<Animator>()->Play("appear");
    }
}

void UIBookmarkPizza::OnClickButton() {
    AnimateClick();
    if (!TouchUtil::IsTouching() && remainTime >= 0) PopupManager::Instance().Show<PopupPizzaDron>();
}
