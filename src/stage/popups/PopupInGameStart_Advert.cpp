#include "assets/AssetbundleManager.h"
#include "data/PTEnums.h"
#include "data/PermanentEventExtension.h"
#include "data/model/UserFlagExtension.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "device/adverts/ADsWrapper.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Tween.h"
#include "engine/objects/GameObject.h"
#include "server/Server.h"
#include "stage/items/slots/InGamePassiveItemDetail.h"
#include "stage/popups/PopupInGameStart.h"
#include "ui/Fading.h"

static constexpr auto FERROW_PLACEMENT = ADsWrapper::AdsType::InGameItemFerrow;

// Which of two pictures calls Ferrow
static constexpr Setting POPUP_INGAME_START_FERROW_BUTTON_IMAGE{"popup_ingame_start_ferrow_button_image", 0};

// The tables choose between two pictures; any other number shows neither.
static void ShowFerrowPicture(Image& first, Image& second) {
    const int variant = POPUP_INGAME_START_FERROW_BUTTON_IMAGE();
    first.gameObject->SetActive(variant == 0);
    second.gameObject->SetActive(variant == 1);
}

void PopupInGameStart::DescribeAdvert(Fields& field) {
    FIELDS(field, OBJ_ferrowAd, BTN_startObjFerrow, BTN_ferrowByAd, BTN_ferrowByAdDisabled, TXT_startByFerrow,
           TXT_ferrowByAdStart, TXT_ferrowByAdStartDisabled, IMG_ferrowAd1, IMG_ferrowAd2, IMG_ferrowAd1Disabled,
           IMG_ferrowAd2Disabled);

    FIELDS(field, OBJ_adFerrowTuto, OBJ_adFerrowTutoCard, BTN_adFerrowTuto, IMG_adFerrowTutoDimmed, IMG_adFerrowTutoAd1,
           IMG_adFerrowTutoAd2);
}

bool PopupInGameStart::IsFerrowAdAvailable() {
    return ADsWrapper::Instance().IsAvailable(FERROW_PLACEMENT, false) &&
           !AssetbundleManager::Instance().HasToDownloadAssetBundles(AssetbundleManager::ALL) &&
           !InGameItemManager::it().IsLockedItem(PTEnums::INGAME_FERROW) &&
           !PermanentEventExtension::GetEnableList(Statics::Instance().permanent_event,
                                                   PermanentEventExtension::AD_FERROW)
                .empty();
}

void PopupInGameStart::SetAdFerrowContents() {
    const bool isOffered = IsFerrowAdAvailable();
    OBJ_startNormal->SetActive(!isOffered);
    OBJ_ferrowAd->SetActive(isOffered);
    ADsWrapper::Instance().EnqueueLog_Quorbix(FERROW_PLACEMENT, ADsWrapper::QuorbixLogType::Exposure);
    if (!isOffered) return;

    SetAdButtonUsable(!InGameItemManager::it().IsEquipped(PTEnums::INGAME_FERROW));
    ShowFerrowPicture(*IMG_ferrowAd1, *IMG_ferrowAd2);
    ShowFerrowPicture(*IMG_ferrowAd1Disabled, *IMG_ferrowAd2Disabled);
}

// Never while Ferrow comes along for free anyway.
void PopupInGameStart::SetAdButtonUsable(bool isUsable) {
    isUsable = isUsable && InGameItemManager::it().GetEquippedFreeItemByPopupInduce() < 1;
    BTN_ferrowByAd->gameObject->SetActive(isUsable);
    BTN_ferrowByAdDisabled->gameObject->SetActive(!isUsable);
    if (isUsable && OBJ_ferrowAd->IsActiveSelf())
        ADsWrapper::Instance().EnqueueLog_Quorbix(FERROW_PLACEMENT, ADsWrapper::QuorbixLogType::Show);
}

void PopupInGameStart::OnGetSelectMsg(const InGamePassiveItemDetail_SelectItem& message) {
    if (message.itemId == PTEnums::INGAME_FERROW) SetAdButtonUsable(!message.isSelected);
}

void PopupInGameStart::ViewFerrowAd() {
    if (_isWatingForAdReward || _isJoiningInGame || !_btnTouchable) return;
    const auto onChecked = WhileThere(*this, [this](bool isAllowed) {
        if (isAllowed) _isWatingForAdReward = true;
    });
    ADsWrapper::Instance().TryViewAdvertiseWithAgePolicy(FERROW_PLACEMENT, onChecked);
}

void PopupInGameStart::SetFerrowAdReward() {
    _isWatingForAdReward = false;
    InGameItemManager::it().EquipPassiveItem(PTEnums::INGAME_FERROW, InGameItemManager::EEquippedBy::AD);
}

// The explanation, shown once

void PopupInGameStart::DisplayFerrowTutoPanel() {
    if (!OBJ_ferrowAd->IsActiveSelf() || UserFlagExtension::FERROW_TUTORIAL.Get()) return;
    Fading::Show(*OBJ_adFerrowTuto);
    RefreshFerrowCard();
    ShowFerrowPicture(*IMG_adFerrowTutoAd1, *IMG_adFerrowTutoAd2);
    UserFlagExtension::FERROW_TUTORIAL.Set(true);
}

// An event that talks is heard first, in the darkness that is there for the card.
void PopupInGameStart::RefreshFerrowCard() {
    if (_isWaitingEventTutorial) OBJ_adFerrowTutoCard->SetActive(false);
    else Fading::Show(*OBJ_adFerrowTutoCard);
}

void PopupInGameStart::HideAdFerrowTutoPanel() {
    if (!_ferrowTutoPanelClosing) StartRoutine(Co_CloseFerrowTutoPanel());
}

// The card shrinks into the button that it spoke of.
Routine PopupInGameStart::Co_CloseFerrowTutoPanel() {
    constexpr float SHRINK_TIME = 1.5f, FADE_TIME = 0.2f;
    _ferrowTutoPanelClosing = true;
    Tween::Scale(*OBJ_adFerrowTutoCard->transform, {}, SHRINK_TIME).Ease(EEase::OUT_CUBIC);
    Tween::Move(*OBJ_adFerrowTutoCard->transform, BTN_ferrowByAd->transform->Position(), SHRINK_TIME);
    co_await Seconds(SHRINK_TIME);
    Tween::Fade(*IMG_adFerrowTutoDimmed, 0, FADE_TIME);
    co_await Seconds(FADE_TIME);
    _ferrowTutoPanelClosing = false;
    OBJ_adFerrowTuto->SetActive(false);
}
