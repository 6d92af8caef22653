#include "events/coffee_cave/PopupCoffeeCaveReward.h"

#include <algorithm>

#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/races/CoffeeInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "events/coffee_cave/CoffeeCave.h"
#include "events/coffee_cave/PopupCoffeeCave.h"
#include "locale/ProjectExtensions.h"
#include "sound/SoundManager.h"
#include "ui/popup/PopupAttribute.h"

using EventHelper::CoffeeCave;
using ProjectExtensions::Locale;

POPUP(PopupCoffeeCaveReward, "Event/CoffeeCave", PopupAttribute::NO_BARS);

static constexpr const char *PREFIX = "latteart_", *PREFIX_MULTI = "multilatteart_";
static constexpr float DOUBLE_LINE_POS = 176, ONE_LINE_POS = 80;
static constexpr int PARTICLES_ABOVE = 10, CONTENT_ABOVE = 20;  // the popup, in its sorting order

void PopupCoffeeCaveReward::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_canvas, IMG_reward, TXT_rewardName, TXT_score, RT_upperLayout, RT_lowerLayout, m_particles);
}

void PopupCoffeeCaveReward::PrevOpen() {
    QorPopup::PrevOpen();
    OBJ_canvas->SetSortingLayer(sortingLayerName());
    OBJ_canvas->sortingOrder = sortingOrder() + CONTENT_ABOVE;
    for (const auto& particles : m_particles) {
        particles->SetSortingLayer(sortingLayerName());
        particles->sortingOrder = sortingOrder() + PARTICLES_ABOVE;
    }
    const bool isOne = GetParam<bool>(EParam::one_shot);
    IMG_reward->gameObject->SetActive(isOne);
    if (isOne) ShowOne();
    else ShowAll();

    // The ranking has noted the points when it was last shown.
    const auto round = CoffeeCave::It().RoundToShow(false);
    const int before = round ? PopupCoffeeCave::SEEN.In(round->subevent_id).points : 0;
    TXT_score->SetText(Locale("ROYALE_SCORE_FORMAT", CoffeeCave::It().Points() - before));
    SoundManager::Instance().PlaySFX("UI_All_Clear");
}

std::string PopupCoffeeCaveReward::ArtOf(const ServerDatas::Coffee& coffee, const char* prefix) {
    const auto row = CoffeeCave::CoffeeOf(coffee.id);
    const auto range = Text::Split(row ? row->resource : "", '~');
    const int first = std::max(1, ExtensionMethod::IntValue(range.front()));
    return prefix + Text::From(Random::Int(first, ExtensionMethod::IntValue(range.back()) + 1));
}

void PopupCoffeeCaveReward::ShowOne() {
    const auto coffee = ServerModel::Instance().coffee;
    if (!coffee) return;
    const std::string art = ArtOf(*coffee, PREFIX);
    IMG_reward->sprite = BundleAsset<Sprite>("coffee", art);
    TXT_rewardName->fontSize = TXT_rewardName->largestSize = 48;
    TXT_rewardName->SetText(Locale(art));
}

// Two above, two below, and so on in turns.
void PopupCoffeeCaveReward::ShowAll() {
    auto coffees = ServerModel::Instance().coffee_list;
    std::ranges::stable_sort(coffees, std::ranges::greater(), [](const auto& coffee) { return coffee->id; });
    TXT_rewardName->fontSize = TXT_rewardName->largestSize = 32;
    TXT_rewardName->SetText(
        Text::Replace(Locale("POPUP_COFFEE_USED_BEAN_COUNT"), "[count]", Text::From(int(coffees.size()))));

    const auto isAbove = [](int place) { return place < 2 || (place >= 4 && place % 2 == 0); };
    const int count = int(coffees.size());
    int above = 0, below = 0;
    for (int place = 0; place < count; ++place) ++(isAbove(place) ? above : below);
    for (int i = 0; i < count; ++i) {
        const auto& row = i < above ? RT_upperLayout : RT_lowerLayout;
        const auto copy = GameObject::Clone(*IMG_reward->gameObject, row->transform);
        copy->SetActive(true);
        const auto picture = copy->GetComponent<Image>();
        picture->sprite = BundleAsset<Sprite>("coffee", ArtOf(*coffees[size_t(i)], PREFIX_MULTI));
        if (picture->sprite) picture->SetNativeSize();
    }
    RT_upperLayout->SetAnchoredPosition({0, below > 0 ? DOUBLE_LINE_POS : ONE_LINE_POS});
}

void PopupCoffeeCaveReward::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    Close();
}
