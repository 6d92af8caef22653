#include "events/rewards/PopupAngelReward.h"

#include "assets/loaders/BundleAsset.h"
#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "events/shared/races/RewardClaim.h"
#include "locale/ProjectExtensions.h"
#include "server/UnseenRewards.h"
#include "sound/SoundManager.h"
#include "stage/popups/PopupInGameStart.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "ui/popup/OnOpened.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/popup/PopupManager.h"
#include "ui/rewards/AllClearRewardIcon.h"
#include "ui/rewards/RewardShow.h"

POPUP(PopupAngelReward, "WorldMap/SubtitleMisionAllClear", PopupAttribute::NO_BARS);

static Routine Co_ShowNext(std::function<void()> onClose, bool checkInifiniteHeart, std::vector<Parameters> pages) {
    co_await Until([] { return !PopupManager::Instance().GetPopup<PopupAngelReward>(); });
    PopupAngelReward::Show(std::move(onClose), checkInifiniteHeart, std::move(pages));
}

void PopupAngelReward::Show(std::function<void()> onClose, bool checkInifiniteHeart,
                            std::vector<Parameters> paramArray) {
    if (paramArray.empty()) {
        Log::Error("PopupAngelReward was given no rewards");
        if (onClose) onClose();
        return;
    }
    PopupManager& popups = PopupManager::Instance();
    if (popups.GetPopup<PopupAngelReward>())
        return void(popups.StartRoutine(Co_ShowNext(std::move(onClose), checkInifiniteHeart, std::move(paramArray))));

    std::string lastItems;
    for (const Parameters& page : paramArray) lastItems = page.Get(EParam::S_REWARD_ITEM_IDS, lastItems);

    const auto closed = [onClose, checkInifiniteHeart, lastItems](const Parameters&) {
        if (onClose) onClose();
        if (const auto start = PopupManager::Instance().GetPopup<PopupInGameStart>()) {
            start->RefreshItemCounts();
            start->RefreshBookmarks();
        }
        if (checkInifiniteHeart) RewardClaim::ExplainEndlessHearts(lastItems);
    };
    const auto created = [rest = std::deque(paramArray.begin() + 1, paramArray.end())](QorPopup& popup) {
        if (!rest.empty()) static_cast<PopupAngelReward&>(popup).SetNextReward(rest);
    };
    popups.Show<PopupAngelReward>(paramArray.front(), closed, created);
}

Parameters PopupAngelReward::Paid(const UnseenRewards::Reward& reward) {
    return {{EParam::S_REWARD_ITEM_IDS, reward.items},
            {EParam::B_UPDATE_FROM_SERVER_DATA, true},
            {ON_OPENED, reward.receipt}};
}

// Opening and closing

PopupAttribute::EBars PopupAngelReward::Bars() const {
    return HasNextReward() ? PopupAttribute::EBars::NO_BARS : PopupAttribute::EBars::TOP_BAR;
}

void PopupAngelReward::PrevOpen() {
    QorPopup::PrevOpen();
    _page = Param();
    LoadSpine();
    for (const auto& hidden :
         {OBJ_reward_card, Ref(_rewardIcon->gameObject), Ref(RT_next->gameObject), Ref(TXT_touchInput->gameObject)})
        hidden->SetActive(false);
    _rewardIcon->SetLayerOrder(sortingLayerName(), sortingOrder() + CONTENT_ORDER);
    particle->SetSortingLayer(sortingLayerName());
    particle->sortingOrder = sortingOrder() + CONTENT_ORDER;
    for (const OrderData& effect : _effects) effect.Apply(*this);
    ShowEffects(false);
    SetParams();
}

void PopupAngelReward::PostOpen() {
    QorPopup::PostOpen();
    StartRoutine(Co_Present());
}

void PopupAngelReward::PostClose() { _touchBlink.Kill(); }

// The steps

Routine PopupAngelReward::Co_Present() {
    co_await Co_PresentPage();
    while (HasNextReward()) {
        _step = EStep::START;
        _page = nextRewardOption->front();
        nextRewardOption->pop_front();
        LoadSpine();
        SetParams();
        TellOpened(_page);
        co_await Co_PresentPage();
    }
    _step = EStep::FINISH;
    if (!OBJ_reward_card->IsActiveSelf() && !OBJ_tube_reward->IsActiveSelf()) {  // else something still stands there
        GetComponent<Animator>()->Play("Lift");
        SetParam(ANIM_CLOSE_KEY, std::string("CloseLifted"));
    }
    co_await Seconds(1);
    Exit();
}

Routine PopupAngelReward::Co_PresentPage() {
    _step = EStep::APPEAR_WITH_ITEMS;
    SoundManager::Instance().PlaySFX(IsTubeDown() ? "Ambi_Thunderclap" : "UI_All_Clear");
    SetAngels();
    ShowRewardItems();
    ShowEffects(!IsTubeDown());

    _step = EStep::WAIT_FOR_TOUCH_SCREEN;
    SetTouchTextEnable(true);
    co_await Until([this] { return _step == EStep::SEND_WITH_ITEMS; });

    if (m_spine_tobble->gameObject->IsActive())
        for (const auto& angel : Angels()) angel->Play(AnimationName("disappear"));
    SoundManager::Instance().PlaySFX("UI_All_Clear_Reward");
    ShowEffects(false);
    co_await Co_SendIcons();
    if (const auto arrived = _page.Get<std::function<void()>>(EParam::C_DST_CALLBACK))
        Guarded(*this, "the arrival of rewards", arrived);
}

void PopupAngelReward::OnClick() {
    if (_step != EStep::WAIT_FOR_TOUCH_SCREEN) return;
    _step = EStep::SEND_WITH_ITEMS;
    SetTouchTextEnable(false);
    for (const auto& title : {TXT_Title, TXT_SubTitle, TXT_SubTitleContent}) Tween::Fade(*title, 0, 0.2);
}

void PopupAngelReward::ShowRewardItems() {
    for (const auto& icon : rewardList) {
        icon->gameObject->SetActive(true);
        icon->EnableTextCount();
        icon->PlayCreationAnimation();
    }
}

Routine PopupAngelReward::Co_SendIcons() {
    if (EveryoneTubeManager::it().IsPlaying()) co_return;
    for (const auto& icon : rewardList) Send(icon);
    co_await Until([this] { return _flying == 0; });
}

// A reward whose counter isn't there bursts where it stands.
void PopupAngelReward::Send(Ref<AllClearRewardIcon> icon) {
    std::optional<Vector3> goal;
    if (icon->HasDestination) goal = icon->DestPosition;
    else
        MessageBroker::Publish(CanvasDepthChanger::MessagePosition{icon->rewardData().GetRewardPositionKey(),
                                                                   [&goal](Vector3 place) { goal = place; }});
    const auto land = [this, icon] {
        RewardShow::UpdateCounter(icon->rewardData(), _page.Get<bool>(EParam::B_UPDATE_FROM_SERVER_DATA), true);
        icon->PlayHitAnimation();
        --_flying;
    };
    ++_flying;
    icon->DisableTextCount();
    if (!goal) return land();
    icon->PlayMovingAnimation();
    icon->SendTo(land, icon->transform->Position(), *goal, 1, icon->HasDestination ? icon->DestSize : COUNTER_SCALE,
                 FLIGHT_SECONDS);
}

// Around the rewards

void PopupAngelReward::OpenHud() {
    const bool hasCard = _page.Has(EParam::S_REWARD_CARD_IMAGE) || _page.Has(EParam::S_REWARD_CARD_WEB_IMAGE);
    const bool hasTube = !hasCard && _page.Has(EParam::E_TUBE_REWARD);
    OBJ_reward_card->SetActive(hasCard);
    OBJ_tube_reward->SetActive(hasTube);
    if (!hasCard && !hasTube) RaiseCounters({ECounter::Heart, ECounter::Cash}, ABOVE_EFFECTS);
}

void PopupAngelReward::ShowEffects(bool show) {
    for (const OrderData& effect : _effects)
        if (effect.TargetObject) effect.TargetObject->SetActive(show);
}

void PopupAngelReward::SetTouchTextEnable(bool enable) {
    if (nextRewardOption) RT_next->gameObject->SetActive(enable);
    else RewardShow::ShowHint(*TXT_touchInput, enable, _touchBlink);
}

// They are held in the first frame of their entrance, which shows nothing.
void PopupAngelReward::LoadSpine() {
    constexpr const char* BUNDLE = "angel_reward";
    if (_page.Has(EParam::E_TUBE_REWARD)) {
        OBJ_tube_reward->SetActive(true);
        OBJ_tube_reward->GetComponent<Animator>()->Play(PartsOf(EParam::E_TUBE_REWARD, 4)[3]);
        m_spine_fail->gameObject->SetActive(IsTubeDown());
    }
    if (IsTubeDown()) {
        _isSad = true;
        m_spine_fail->SetData(BundleAsset<SkeletonData>(BUNDLE, "UI_EVERYONETUBE_FAILED_SkeletonData"));
        m_spine_fail->Play("idle1", true);
    }

    const std::string variant =
        _page.Has(EParam::S_SKELETON_NAME) ? _page.Get<std::string>(EParam::S_SKELETON_NAME) + "_" : "";
    const std::pair<Ref<Skeleton>, const char*> angels[] = {
        {m_spine_tobble, "TOBBLE"}, {m_spine_quenby, "QUENBY"}, {m_spine_pibbo, "PIBBO"}};
    for (const auto& [angel, name] : angels) {
        angel->SetData(BundleAsset<SkeletonData>(BUNDLE, Text::Format("UI_ANGEL_{0}_{1}SkeletonData", name, variant)));
        angel->SetSkin("default");
        angel->timeScale = 0;
        angel->Play(AnimationName("start"));
    }
}

void PopupAngelReward::SetAngels() {
    OpenHud();
    const std::string hats = RewardShow::HatsOfTheDay();
    const std::string skin = hats != "normal" ? hats : _page.Get<std::string>(EParam::S_SKIN_NAME, "normal");
    for (const auto& angel : Angels()) {
        angel->SetSkin(skin);
        angel->timeScale = 1;
        angel->Play(AnimationName("start"));
        angel->Queue(AnimationName("idle"), true);
    }
    m_spine_tobble->OnEvent(*this, [this](const std::string&) {
        particle->gameObject->SetActive(true);
        particle->Play();
    });
}

void PopupAngelReward::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, m_spine_tobble, m_spine_quenby, m_spine_pibbo, m_spine_fail, particle, OBJ_reward_card,
           OBJ_tube_reward, IMG_reward_skin, IMG_tube_origin, IMG_arrow, IMG_tube_next, TXT_reward_card, TXT_Title,
           TXT_SubTitle, TXT_SubTitleContent, TXT_touchInput, RT_next, RT_Reward_Group1, RT_Reward_Group2, _rewardIcon,
           _effects);
}
