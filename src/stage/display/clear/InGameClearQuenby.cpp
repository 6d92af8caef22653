#include "stage/display/clear/InGameClearQuenby.h"

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/MissionManager.h"
#include "stage/InGameLastpangController.h"
#include "stage/InGameStarter.h"
#include "stage/display/InGameTopUI.h"
#include "stage/display/InGameUI.h"
#include "stage/display/clear/RewardFlight.h"
#include "stage/records/InGameDataManager.h"
#include "stage/records/StageGifts.h"

COMPONENT(InGameClearQuenby);

void InGameClearQuenby::Describe(Fields& field) {
    InGameClearCharacter::Describe(field);
    FIELDS(field, _billImage, _txtCount);
    field("txtBubbleTitle", _txtPlusPointTitle);
    field("txtBubbleContents", _txtPlusPointContents);
    FIELDS(field, _plusPointAnimator, _trailObject, _arrivalParticleObject);
}

void InGameClearQuenby::Init() {
    InGameClearCharacter::Init();
    _coinCount = InGameLastpangController::DEFAULT_BONUS_COIN_COUNT;
    _stagesGift = InGameStarter::IsHighLevel() ? 0 : StageGifts::Coins(MissionManager::it().TrimmedStageId());
    _txtCount->SetText(std::to_string(CountOnSign()));
    if (const int more = InGameLastpangController::SureCoins() - _coinCount; more > 0) AddCoin(more);
    _billImage->gameObject->SetActive(false);
}

void InGameClearQuenby::LateUpdate() {
    const Vector3 sign = _skeleton->BonePosition("point_bone");
    _txtCount->transform->SetPosition(sign);
    if (_plusPointAnimator->gameObject->IsActiveSelf())
        _plusPointAnimator->transform->SetPosition(sign + BUBBLE_OFFSET);
}

void InGameClearQuenby::AddCoin(int count, float punchTime) {
    _coinCount += count;
    ShowCount(_coinCount, punchTime);
}

void InGameClearQuenby::ShowCount(int count, float punchTime) {
    _txtCount->SetText(std::to_string(count + _stagesGift));
    Tween::Kill(*_txtCount->transform);
    _txtCount->transform->SetLocalScale(1);
    Tween::PunchScale(*_txtCount->transform, {0.2f, 0.2f, 0.2f}, punchTime);
}

void InGameClearQuenby::AddBonusCash(int cash, const std::string& title) {
    _coinCount += cash;
    _plusPointAnimator->gameObject->SetActive(true);
    _plusPointAnimator->Play("UI_InGameRankingPlusPoint_create_1");
    _txtPlusPointTitle->SetText(title);
    _txtPlusPointContents->SetText(Text::Format("+{0}", cash));
    if (cash > 0) StartRoutine(Co_CountBonus(cash));
}

Routine InGameClearQuenby::Co_CountBonus(int cash) {
    const float step = BONUS_COUNT_TIME / float(cash);
    co_await Seconds(BONUS_DELAY);
    for (int shown = _coinCount - cash; shown < _coinCount;) {
        co_await Seconds(step);
        ShowCount(++shown, step);
    }
}

void InGameClearQuenby::DisplayChangeSign() {
    _billImage->gameObject->SetActive(true);
    _skeleton->Play("change1");
    _skeleton->Queue("idle2", true);
    Tween::Fade(*_txtCount, 0, FADE_TIME);
    if (_plusPointAnimator->gameObject->IsActiveSelf()) _plusPointAnimator->Play("UI_InGameRankingPlusPoint_remove_1");
}

void InGameClearQuenby::DisplayFlyBill() {
    const Vector2 bar = LayerManager::it().InGameUI()->TopUI()->GetCashIconPos();
    StartRoutine(RewardFlight::Co_Fly(_billImage, bar, _trailObject, _arrivalParticleObject));
}
