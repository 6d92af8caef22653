#pragma once

#include <array>

#include "data/ItemIdsData.h"
#include "device/adverts/ADsWrapper.h"
#include "ui/popup/QorPopup.h"

class Animator;
class Button;
class Image;
class Label;
class ParticleSystem;
class Skeleton;

// Pipwick's little theatre. Before a video it shows what the player can get; after one it hands the reward over, which
// the player has already. ADsWrapper opens it, and calls one of the two Show operations first.
class PopupAdvertise : public QorPopup {
public:
    enum class Status { BeforeViewing, AfterViewing, AfterMoreViewing };  // the second offers one more video

    void ShowDescriptionPopup(ADsWrapper::AdsType placement, ADsWrapper::Row reward);
    void ShowRewardPopup(ADsWrapper::AdsType placement, ADsWrapper::Row reward, bool isMoreViewing);

    static int HeartsDeclinedToday();  // the heart shop stops asking for the day

    void Exit() override;
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;

private:
    // Above the popup's own sorting order.
    static constexpr int EFFECT_ORDER = 11, PARTICLES_ORDER = 90;
    static constexpr float CLOSE_DELAY = 0.5f;  // seconds

    struct ActionButton {
        Ref<Button> button;
        Ref<Image> enabledImage, disabledImage;
        Ref<Label> enabledText, disabledText;

        void Set(bool isShown, const std::string& text) const;
        void ShowEnabled(bool isEnabled) const;
    };
    std::array<const ActionButton*, 4> ActionButtons() const { return {&_view, &_confirm, &_viewMore, &_confirm2}; }

    void SetupState(ADsWrapper::AdsType placement, Status status, ADsWrapper::Row reward);
    void View();
    void ViewMore();
    void DisableButtons();

    Routine AnimateRewardAsync(std::function<void()> afterAction);
    void EffectReward(const ItemIdsData& reward, std::function<void()> onFinished);

    Status currentStatus = Status::BeforeViewing;
    ADsWrapper::AdsType currentPlacement = ADsWrapper::AdsType::None;
    ADsWrapper::Row currentAds;
    ItemIdsData currentReward;
    bool _isRewarding = false;

    Ref<Animator> OBJ_AdvertisingReward;
    Ref<Image> IMG_reward, IMG_rewardFx;
    ActionButton _view, _confirm, _viewMore, _confirm2;
    Ref<Button> BTN_close;
    Ref<Label> TXT_title, TXT_desc, TXT_reward;
    Ref<Skeleton> curtain, pipwick;
    Ref<ParticleSystem> particle1, particle2;
};
