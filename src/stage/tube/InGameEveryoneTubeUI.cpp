#include "stage/tube/InGameEveryoneTubeUI.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "data/model/ServerModel.h"
#include "data/model/records/tube/TubeInfo.h"
#include "engine/interface/Image.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "events/tube/EveryoneTube.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/cleaner/CleanerGaugeUI.h"
#include "stage/display/InGameSettingPanel.h"
#include "stage/display/InGameUI.h"
#include "stage/items/ItemRemoveAtInfo.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "stage/tube/InGameEveryoneTubeEndEffect.h"
#include "stage/tube/InGameEveryoneTubeNewRecordView.h"
#include "stage/tube/InGameEveryoneTubeSlider.h"
#include "stage/tube/InGameEveryoneTubeTableView.h"
#include "stage/tube/PrefabEveryoneTubeInGameRankerCell.h"

COMPONENT(InGameEveryoneTubeUI);

void InGameEveryoneTubeUI::Describe(Fields& field) {
    QORBehaviour::Describe(field);
    FIELDS(field, _likeRaceTableView, _newLikeRecordTable, _slider, _spineData, _animator, _dimmedImage, _window);
}

// The canvas is scaled with the window; the board and the shelf in the background, where this stands, are not.
void InGameEveryoneTubeUI::StandBesideBoard() {
    static constexpr Vector3 SHELF{874.54f, 210, 0};
    static constexpr float SCALE = GameConfig::INGAME_CAMERA_ORTHO_SIZE * 2 / GameConfig::RESOLUTION_HEIGHT;
    transform->SetPosition(SHELF);
    transform->SetLocalScale(SCALE / transform->Parent()->Scale().x);

    const InGameUI& display = *LayerManager::it().InGameUI();
    FitWindowBetween({display.ItemRemoveAtInfo()->GetComponent<RectTransform>(),
                      display.SettingPanel()->GetComponent<RectTransform>()});
    _slider->KeepBetween(display.CleanerGaugeUI()->GetComponent<RectTransform>()->WorldRect().Right(),
                         display.ItemRemoveAtInfo()->GetComponent<RectTransform>()->WorldRect().x);
}

// The hammer and the gear have their places in the window's corners, and are round. Where these come close to the
// shelf, what stands on it is smaller.
void InGameEveryoneTubeUI::FitWindowBetween(std::initializer_list<Ref<RectTransform>> corners) {
    constexpr Rect WINDOW{-61, -148, 226, 560};                   // in its own units, with awning and frame
    constexpr float SMALLEST = 0.75f, STEP = 0.01f, RADIUS = 44;  // of either, as it is drawn
    const Vector2 side{WINDOW.x, WINDOW.Center().y};              // beside the board
    const auto covers = [&](const RectTransform& control, float scale) {
        const Vector2 centre = Vector2(transform->LocalPoint(control.WorldRect().Center())) - side;
        const float radius = RADIUS * control.transform->Scale().x / transform->Scale().x;
        const float halfHeight = WINDOW.height / 2 * scale;
        const Vector2 nearest{std::clamp(centre.x, 0.f, WINDOW.width * scale),
                              std::clamp(centre.y, -halfHeight, halfHeight)};
        return (centre - nearest).Length() < radius;
    };
    float scale = 1;
    for (const auto& corner : corners)
        while (scale > SMALLEST && covers(*corner, scale)) scale -= STEP;
    _window->SetLocalScale(scale);
    _window->SetLocalPosition(side * (1 - scale));
}

void InGameEveryoneTubeUI::LateUpdate() { StandBesideBoard(); }

void InGameEveryoneTubeUI::Init() {
    StandBesideBoard();
    const Ranking ranking = EventHelper::EveryoneTube::It().GetSortedUsers();
    _isFirstGameOnSeason = _isNewRecordDisplaying = IsFirstGame(ranking);
    _likeRaceTableView->gameObject->SetActive(!_isNewRecordDisplaying);
    _newLikeRecordTable->gameObject->SetActive(_isNewRecordDisplaying);
    if (_isNewRecordDisplaying) {
        _animator->Play("InGameEveryoneTubeUI_new_record_idle1");
        _newLikeRecordTable->Init(nullptr);
        _newLikeRecordTable->SetMyRank(-1);
        _newLikeRecordTable->SetMyCellVisible(true);
    } else {
        _animator->Play("InGameEveryoneTubeUI_race_idle1");
        _likeRaceTableView->Init(ranking);
    }
    _slider->Init();

    _spineData->OnComplete(*this, [this](const std::string&) {
        _spineAnimationPlaying = false;
        DisplayPibboSpineIdle();
    });
    DisplayPibboSpineIdle();

    _dimmedImage->gameObject->SetActive(false);
    _endEffect = Template::LoadFor<InGameEveryoneTubeEndEffect>(
                     "Prefabs/Ingame/UI/Event/EveryoneTube/InGameEveryoneTubeEndEffect")
                     ->Instantiate<InGameEveryoneTubeEndEffect>(transform);
    _endEffect->gameObject->SetActive(false);
}

bool InGameEveryoneTubeUI::IsFirstGame(const Ranking& ranking) {
    return std::ranges::none_of(ranking, [](const auto& record) {
        return record->user_id == ServerModel::Instance().user_id() && ExtensionMethod::IntValue(record->cnt) > 0;
    });
}

// The race for likes

Ref<Transform> InGameEveryoneTubeUI::GetUserProfileTransform() const {
    return _isNewRecordDisplaying ? _newLikeRecordTable->GetUserProfileTransform()
                                  : _likeRaceTableView->GetUserProfileTransform();
}

void InGameEveryoneTubeUI::UpdateLikeCount(int add) {
    _lastPoint += add;
    if (_isNewRecordDisplaying) _newLikeRecordTable->UpdateUserPoint(_lastPoint);
    else _likeRaceTableView->UpdateUserPoint(_lastPoint);
    DisplayPibboSpineAnimation(add);
}

void InGameEveryoneTubeUI::UpdateTable() {
    if (_isNewRecordDisplaying) _newLikeRecordTable->UpdateTable();
    else _likeRaceTableView->UpdateTable();
}

bool InGameEveryoneTubeUI::IsTableUpdating() const {
    return _isNewRecordDisplaying ? _newLikeRecordTable->IsTableUpdating() : _likeRaceTableView->IsTableUpdating();
}

void InGameEveryoneTubeUI::DisplayUserNewRecordView(Ref<PrefabEveryoneTubeInGameRankerCell> userCell) {
    StartRoutine(Co_DisplayUserNewRecordView(userCell));
}

Routine InGameEveryoneTubeUI::Co_DisplayUserNewRecordView(Ref<PrefabEveryoneTubeInGameRankerCell> userCell) {
    _animator->Play("InGameEveryoneTubeUI_new_record_create1");
    _newLikeRecordTable->gameObject->SetActive(true);
    _newLikeRecordTable->Init(userCell);
    _likeRaceTableView->gameObject->SetActive(false);
    _isNewRecordDisplaying = true;
    UpdateTable();  // some likes may still be on their way
    co_await Seconds(0.7);
    _animator->Play("InGameEveryoneTubeUI_new_record_idle1");
}

// The turns used

void InGameEveryoneTubeUI::UpdateSlider(int remainingTurns) { _slider->UpdateSlider(remainingTurns); }

void InGameEveryoneTubeUI::RewindSlider(int turns) { _slider->Rewind(turns); }

// The character never stands still: whatever it does is followed by the next idle.

Vector3 InGameEveryoneTubeUI::GetPibboSpinePosition() const { return _spineData->transform->Position(); }

void InGameEveryoneTubeUI::DisplayPibboSpineIdle() {
    if (_spineAnimationPlaying) return;
    _spineData->Play(++_spineAnimationIdlePlayedCount % 3 == 0 ? "idle1" : "idle2");
}

void InGameEveryoneTubeUI::DisplayPibboSpineAnimation(int likes) {
    if (!_spineAnimationPlaying)
        DisplayPibboSpineAnimationByEffectLevel(EveryoneTubeManager::it().GetEffectLevel(likes));
}

void InGameEveryoneTubeUI::DisplayPibboSpineAnimationByEffectLevel(int level) {
    _spineData->Play(level < 2 ? "happy1" : "happy2");
    _spineAnimationPlaying = true;
}

// The end of the run

void InGameEveryoneTubeUI::DisplayEndEffect(std::function<void()> onComplete) {
    _spineData->Play("close");
    StartRoutine(Co_DisplayEndEffect(std::move(onComplete)));
}

// The card counts what has landed, so whatever still flies is waited for.
Routine InGameEveryoneTubeUI::Co_DisplayEndEffect(std::function<void()> onComplete) {
    const Ref<EffectLayer> effects = LayerManager::it().EffectLayer();
    co_await effects->WaitForFlyingSmallLikes();
    if (!_isNewRecordDisplaying) {
        co_await NextFrame();
        co_await Until([this] { return !IsTableUpdating(); });
    }
    const int oldRank = _likeRaceTableView->GetUserOldRank(), rank = GetMyRank();
    _endEffect->transform->SetParent(effects->CanvasEffectLayer().Get());
    _endEffect->gameObject->SetActive(true);
    _endEffect->Display(oldRank < 0 || rank < oldRank, _lastPoint, std::move(onComplete));

    _dimmedImage->gameObject->SetActive(true);
    _dimmedImage->color.a = 0;
    Tween::Fade(*_dimmedImage, 0.8f, 0.5);
}

// The player's standing

// Whoever climbs the ladder from the start may still have others ahead.
int InGameEveryoneTubeUI::GetMyRank() const {
    if (!_isNewRecordDisplaying) return _likeRaceTableView->GetRank();
    if (!_isFirstGameOnSeason) return 1;
    const Ranking ranking = EventHelper::EveryoneTube::It().GetSortedUsers();
    const auto isAhead = [this](const auto& record) { return ExtensionMethod::IntValue(record->cnt) > GetMyPoint(); };
    return 1 + int(std::ranges::count_if(ranking, isAhead));
}

int InGameEveryoneTubeUI::GetMyPoint() const {
    return _isNewRecordDisplaying ? _newLikeRecordTable->GetMyPoint() : _likeRaceTableView->GetMyPoint();
}

std::shared_ptr<ServerDatas::TubeInfo> InGameEveryoneTubeUI::GetAheadUserTubeInfo() const {
    return _likeRaceTableView->GetAheadUserTubeInfo();
}

std::shared_ptr<ServerDatas::TubeInfo> InGameEveryoneTubeUI::GetBehindUserTubeInfo() const {
    return _isNewRecordDisplaying ? _likeRaceTableView->GetTubeInfoByIndex(1)
                                  : _likeRaceTableView->GetBehindUserTubeInfo();
}
