#include "events/high_level/InGameClearRankingEvent.h"

#include "core/ExtensionMethod.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "stage/InGameController.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/records/ClearBooks.h"

COMPONENT(InGameClearRankingEvent);

void InGameClearRankingEvent::Describe(Fields& field) {
    FIELDS(field, _aniBubble, _txtBubbleContents, _txtPointTensPlace, _txtPointUnitPlace);
}

void InGameClearRankingEvent::Show() {
    gameObject->SetActive(true);
    const std::string points = INGAME_RANKING_SCORE_NEW();
    _point = points.empty() ? DEFAULT_POINT : ExtensionMethod::IntValue(Text::Split(points, ',').front());
    _plusPoint = InGameController::Instance().MissionFinisher()->GetLastRankingPoint() - _point;
    WriteDigits(_point);
    _aniBubble->gameObject->SetActive(false);
    ShowBubble();
}

void InGameClearRankingEvent::WriteDigits(int point) {
    const bool hasTens = std::abs(point) >= 10;
    _txtPointTensPlace->gameObject->SetActive(hasTens);
    _txtPointTensPlace->GetRect().SetAnchoredPosition({-POINT_TEXT_POS_X, 0});
    _txtPointUnitPlace->GetRect().SetAnchoredPosition({hasTens ? POINT_TEXT_POS_X : 0, 0});
    _txtPointTensPlace->SetText(std::to_string(point / 10));
    _txtPointUnitPlace->SetText(std::to_string(point % 10));
}

void InGameClearRankingEvent::ShowBubble() {
    if (_plusPoint < 1) return;
    _aniBubble->gameObject->SetActive(true);
    _txtBubbleContents->SetText(Text::Format("+{0}", _plusPoint));
    _aniBubble->Play("UI_InGameRankingPlusPoint_create_1");
    Invoke(BUBBLE_TIME, [this] { _aniBubble->Play("UI_InGameRankingPlusPoint_idle_1"); });
}

void InGameClearRankingEvent::CloseBubble() {
    if (_plusPoint < 1) return;
    _aniBubble->Play("UI_InGameRankingPlusPoint_remove_1");
    StartRoutine(Co_Count());
}

Routine InGameClearRankingEvent::Co_Count() {
    constexpr const char* HOP = "UI_InGameRankingPointText_create_1";
    co_await Seconds(BUBBLE_TIME);
    for (int point = _point + 1; point <= _point + _plusPoint; ++point) {
        WriteDigits(point);
        if (point % 10 == 0) _txtPointTensPlace->GetComponent<Animator>()->Play(HOP);
        _txtPointUnitPlace->GetComponent<Animator>()->Play(HOP);
        co_await Seconds(UPDATE_POINT_TIME / float(_plusPoint));
    }
}
