#include "ui/rewards/PopupSubtitleMissionAllClear.h"

#include <algorithm>

#include "engine/drawing/ParticleSystem.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"
#include "sound/SoundManager.h"
#include "ui/rewards/AllClearRewardIcon.h"

COMPONENT(PopupSubtitleMissionAllClear);

// Opening and closing

void PopupSubtitleMissionAllClear::PrevOpen() {
    QorPopup::PrevOpen();
    for (const auto& figure : {m_skeleton_tobble, m_skeleton_quenby, m_skeleton_pibbo}) {
        figure->timeScale = 0;
        figure->Play("start1");  // whose first frame shows nothing
        figure->gameObject->SetActive(!GetParam<bool>(EParam::B_ANGEL_DISABLE));
    }
    ShowHint(false);
    for (const auto& icon : _icons) {
        icon->gameObject->SetActive(false);
        icon->SetLayerOrder(sortingLayerName(), sortingOrder() + ICON_ORDER);
    }
    for (const OrderData& effect : _effects) effect.Apply(*this);
    ShowEffects(false);
    if (GetParam<bool>(EParam::B_UPDATE_FROM_SERVER_DATA))
        for (const ItemIdsData& reward : Rewards()) RewardShow::HoldBackCounter(*this, reward);
    TXT_Title->gameObject->SetActive(HasParam(EParam::S_TITLE));
    TXT_Title->SetAlpha(1);
    if (HasParam(EParam::S_TITLE))
        TXT_Title->SetText(ProjectExtensions::Locale(GetParam<std::string>(EParam::S_TITLE)));
}

void PopupSubtitleMissionAllClear::PostOpen() {
    QorPopup::PostOpen();
    RaiseCounters({ECounter::Heart, ECounter::Cash}, ABOVE_EFFECTS);
    if (const auto start = GetParam<Vector3>(EParam::V_ITEM_APPEAR_POS); start != Vector3())
        RT_itemStartPos->transform->SetPosition(start);
    FillIcons();
    StartRoutine(Co_Present());
    if (!GetParam<bool>(EParam::B_ANGEL_DISABLE)) StartCharacters();
}

// After the back key, or when the row was too short, counters are still held back.
void PopupSubtitleMissionAllClear::PrevClose() {
    QorPopup::PrevClose();
    if (GetParam<bool>(EParam::B_UPDATE_FROM_SERVER_DATA))
        for (const ItemIdsData& reward : Rewards()) RewardShow::UpdateCounter(reward, true, false);
}

void PopupSubtitleMissionAllClear::PostClose() { _touchBlink.Kill(); }

// The row

std::vector<ItemIdsData> PopupSubtitleMissionAllClear::Rewards() const {
    return RewardShow::InOrder(GetParam<std::string>(EParam::S_REWARD_ITEM_IDS));
}

void PopupSubtitleMissionAllClear::FillIcons() {
    const auto nextIcon = [this] { return _shown.emplace_back(_icons[_shown.size()]); };
    if (HasParam(EParam::S_REWARD_CUSTOM_ITEM_IDS)) {
        const auto parts = Text::Split(GetParam<std::string>(EParam::S_REWARD_CUSTOM_ITEM_IDS), ',');
        nextIcon()->SetIcon(std::string_view(parts.front()), parts.size() > 1 ? parts[1] : std::string());
    } else {
        for (const ItemIdsData& reward : Rewards())
            if (_shown.size() < _icons.size()) nextIcon()->SetIcon(reward.ToString());
    }

    const float length = ICON_SPACE * std::max(0.f, float(_shown.size()) - 1);
    float x = -length / 2;
    for (const auto& icon : _shown) {
        RectTransform& place = *icon->GetComponent<RectTransform>();
        place.SetAnchoredPosition({std::exchange(x, x + ICON_SPACE), place.AnchoredPosition().y});
    }
    _row->transform->SetLocalScale(std::min(1.f, ROW_WIDTH / (length + ROOM_FOR_FRIENDS)));
}

Routine PopupSubtitleMissionAllClear::Co_Present() {
    _step = EStep::APPEAR_WITH_ITEMS;
    SoundManager::Instance().PlaySFX("UI_All_Clear_Touch");
    co_await RewardShow::Co_Jump(_shown, RT_itemStartPos->transform->Position(), FlightTime());

    _step = EStep::WAIT_FOR_TOUCH_SCREEN;
    ShowEffects(true);
    ShowHint(true);
    if (_shown.empty()) OnClick();
    co_await Until([this] { return _step == EStep::SEND_WITH_ITEMS; });

    if (m_skeleton_tobble->gameObject->IsActive())
        for (const auto& figure : {m_skeleton_tobble, m_skeleton_quenby, m_skeleton_pibbo}) figure->Play("disappear1");
    SoundManager::Instance().PlaySFX("UI_All_Clear_Reward");
    ShowEffects(false);
    co_await RewardShow::Co_Send(_shown, GetParam<bool>(EParam::B_UPDATE_FROM_SERVER_DATA), FlightTime());

    _step = EStep::FINISH;
    if (GetParam<bool>(EParam::B_STAYS_DARK)) co_return Exit();
    GetComponent<Animator>()->Play("Lift");
    SetParam(ANIM_CLOSE_KEY, std::string("CloseLifted"));
    co_await Seconds(1);
    Exit();
}

void PopupSubtitleMissionAllClear::OnClick() {
    if (_step != EStep::WAIT_FOR_TOUCH_SCREEN) return;
    _step = EStep::SEND_WITH_ITEMS;
    ShowHint(false);
    Tween::Fade(*TXT_Title, 0, 0.2);
}

// Around the row

void PopupSubtitleMissionAllClear::StartCharacters() {
    const std::string hats = RewardShow::HatsOfTheDay();
    const float end = _shown.empty() ? 0 : _shown.back()->GetComponent<RectTransform>()->AnchoredPosition().x;
    const std::pair<Ref<Skeleton>, Vector2> places[] = {{m_skeleton_pibbo, {-end - 260, 0}},
                                                        {m_skeleton_tobble, {end + 230, 108}},
                                                        {m_skeleton_quenby, {end + 260, -92}}};
    for (const auto& [figure, place] : places) {
        figure->SetSkin(hats);
        figure->timeScale = 1;
        figure->GetComponent<RectTransform>()->SetAnchoredPosition(place);
        figure->Play("start1");
        figure->Queue("idle1", true);
    }
    particle->SetSortingLayer(sortingLayerName());
    particle->sortingOrder = sortingOrder() + ICON_ORDER;
    m_skeleton_tobble->OnEvent(*this, [this](const std::string&) {
        particle->gameObject->SetActive(true);
        particle->Play();
    });
}

void PopupSubtitleMissionAllClear::ShowEffects(bool show) {
    for (const OrderData& effect : _effects)
        if (effect.TargetObject && effect.TargetObject->GetComponent<ParticleSystem>())
            effect.TargetObject->SetActive(show);
}

void PopupSubtitleMissionAllClear::ShowHint(bool show) { RewardShow::ShowHint(*TXT_touchInput, show, _touchBlink); }

void PopupSubtitleMissionAllClear::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, TXT_Title, TXT_touchInput, RT_itemStartPos, _row, _icons, _effects, m_skeleton_tobble,
           m_skeleton_quenby, m_skeleton_pibbo, particle);
}
