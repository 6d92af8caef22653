#include "stage/events/EventBlockGaugeUI.h"

#include <algorithm>
#include <string>
#include <utility>

#include "data/statics/Setting.h"
#include "engine/Log.h"
#include "engine/interface/Image.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/SkeletonData.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/obstacles/cleaner/GaugeEnergyObject.h"
#include "puzzle/obstacles/machines/InGamePoppingBlockController.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameTouchController.h"
#include "stage/display/InGameRadialGaugeHead.h"
#include "stage/display/InGameUI.h"
#include "stage/events/EventGauge.h"
#include "stage/events/InGameEventManager.h"
#include "stage/tube/EveryoneTubeManager.h"

COMPONENT(EventBlockGaugeUI);

void EventBlockGaugeUI::Describe(Fields& field) {
    FIELDS(field, _bgImage, _progressBar, _progressBarBg, _gaugeBarHead, _skeleton);
}

// The sweets that fill the gauge of a feast
static constexpr Setting INGAME_EVENT_BLOCK_GAUGE_MAX_COUNT{"ingame_event_block_gauge_max_count", 30};
// The blocks that a full gauge brings
static constexpr Setting INGAME_EVENT_BLOCK_CREATING_COUNT{"ingame_event_block_creating_count", 3};

void EventBlockGaugeUI::Init() {
    const auto isIdle = [](const std::string& name) { return name.starts_with("idle"); };
    const Ref<SkeletonData> figure = _skeleton ? _skeleton->GetData() : nullptr;
    _idleAniCount = figure ? int(std::ranges::count_if(figure->AnimationNames(), isIdle)) : 0;
    _level = 1;
    _gauge = InGameEventManager::it().Gauge();
    _isCreating = _isStableChecking = _settleEffectDisplaying = _createEffectDisplaying = false;
    if (_gauge) {
        _maxGaugeCount = std::max(1, INGAME_EVENT_BLOCK_GAUGE_MAX_COUNT());
        _creatingEventBlockCount = std::max(1, INGAME_EVENT_BLOCK_CREATING_COUNT());
        _gaugeBarHead->Init(nullptr);
        ShowValueAtOnce(MIN_VALUE);
        _progressBarFadeSequence.Kill();
        _progressBar->color.a = 1;
        _progressBarFadeSequence = Tween::Fade(*_progressBar, 0.5f, TIME_TO_FADE_PROGRESS).Loops(-1, true);
    }
    PlaySpineAnimation(ESpineAniType::IDLE);
}

void EventBlockGaugeUI::Clear() {
    _isCreating = _isStableChecking = _settleEffectDisplaying = false;
    if (EveryoneTubeManager::it().IsPlaying()) return;
    ShowValueAtOnce(MIN_VALUE);
    _gaugeBarHead->Clear();
    _progressBarFadeSequence.Kill();
    _gauge = nullptr;
    StopAllRoutines();
}

// The bar

bool EventBlockGaugeUI::IsFull() const { return int(_gaugeUIData * 100) >= int(MAX_VALUE * 100); }

void EventBlockGaugeUI::UpdateProgressUI(int count) {
    if (!_gauge) return;
    _gaugeUIData += float(count) / float(_maxGaugeCount);
    _fillTween.Kill();
    _fillTween = Tween::Fill(*_progressBar, _gaugeUIData, TIME_TO_FILL_GAUGE)
                     .OnUpdate([this](float) { UpdateBarHead(_progressBar->fill); })
                     .OnComplete([this] {
                         if (IsFull()) StartRoutine(Co_Create());
                     });

    if (_level < GetCurrentLevelByIdleCount(_gaugeUIData)) {
        ++_level;
        PlaySpineAnimation(ESpineAniType::CHANGE);
    } else {
        PlaySpineAnimation(ESpineAniType::SETTLE);
    }
}

void EventBlockGaugeUI::ShowValueAtOnce(float value) {
    _fillTween.Kill();
    _progressBar->fill = _gaugeUIData = value;
    UpdateBarHead(value);
}

void EventBlockGaugeUI::UpdateBarHead(float fill) {
    if (fill > MIN_VALUE && fill < MAX_VALUE) _gaugeBarHead->UpdatePosition(fill);
    else _gaugeBarHead->gameObject->SetActive(false);
}

// New blocks

Routine EventBlockGaugeUI::Co_Create() {
    if (_isCreating || _isStableChecking) co_return;
    _isStableChecking = true;
    co_await BlockStableJudgeManager::it().RunStableCheck(this, STABLE_CHECK_INTERVAL, {}, false);
    _isStableChecking = false;

    _isCreating = true;
    do co_await Co_CreateBlock();
    while (IsFull());
    _isCreating = false;
    _level = GetCurrentLevelByIdleCount(_gaugeUIData);

    // The player may have been thinking about a move that is gone now.
    BlockBoardManager::it().HintFinder().ClearHint();
    BlockStableJudgeManager::it().Look();
}

Routine EventBlockGaugeUI::Co_CreateBlock() {
    SoundManager::Instance().PlaySFX(_gauge->creationSound);
    InGameController::Instance().Touch()->ClearCleanerData();
    ShowValueAtOnce(_gaugeUIData - TOTAL_VALUE);
    co_await NextFrame();
    co_await NextFrame();
    co_await Co_FlyEventBlock();
}

Routine EventBlockGaugeUI::Co_FlyEventBlock() {
    const std::vector<int> cells = InGameController::Instance().PoppingBlockController()->GetTargetIndice(
        _gauge->blockType, _creatingEventBlockCount, {});
    if (cells.empty()) co_return Log::Error("EventBlockGaugeUI target <= 0");

    PlaySpineAnimation(ESpineAniType::CREATE);
    _flyingCount = int(cells.size());
    for (const int cell : cells) DisplayCreationEnergy(cell);
    while (_flyingCount > 0) co_await NextFrame();
}

void EventBlockGaugeUI::DisplayCreationEnergy(int cell) {
    const auto onChanged = WhileThere(*this, [this](Ref<Block>) { --_flyingCount; });
    const auto change = [cell, type = _gauge->blockType, onChanged] {
        LayerManager::it().BlockLayer()->ChangeBlock(cell, type, onChanged);
    };
    const auto energy = InGameObjectPoolManager::it().GaugeEnergyFactory().GetGaugeEnergy(_gauge->creation);
    if (!energy) return change();
    energy->DisplayEffect(LayerManager::it().InGameUI()->GetEventBlockGaugePos(), Coordinate::ToBlockPosition(cell),
                          "EventBlockGaugeUI_Trail", change);
}

// The figure

int EventBlockGaugeUI::GetCurrentLevelByIdleCount(float value) const {
    for (int level = 1; level < _idleAniCount; ++level)
        if (value < float(level) / float(_idleAniCount)) return level;
    return std::max(1, _idleAniCount);
}

void EventBlockGaugeUI::PlaySpineAnimation(ESpineAniType type) {
    if (!_skeleton || _createEffectDisplaying) return;
    if (type == ESpineAniType::SETTLE && _settleEffectDisplaying) return;
    _settleEffectDisplaying = type == ESpineAniType::SETTLE;
    _createEffectDisplaying = type == ESpineAniType::CREATE;

    const auto play = [this](const std::string& name, int level) {
        _skeleton->Play(name + std::to_string(level), name == "idle",
                        [this](const std::string& ended) { OnSpineAnimationComplete(ended); });
    };
    switch (type) {
        case ESpineAniType::IDLE: return play("idle", GetCurrentLevelByIdleCount(_progressBar->fill));
        case ESpineAniType::SETTLE: return play("settle", _level);
        case ESpineAniType::CREATE: return play("create", 1);
        case ESpineAniType::CHANGE: return play("change", std::max(1, _level - 1));
    }
}

void EventBlockGaugeUI::OnSpineAnimationComplete(const std::string& animation) {
    if (animation.starts_with("idle")) return;
    const bool isCreation = std::exchange(_createEffectDisplaying, false);
    _settleEffectDisplaying = false;
    const bool hasLevelLeft = GetCurrentLevelByIdleCount(_progressBar->fill) > 1;
    PlaySpineAnimation(isCreation && hasLevelLeft ? ESpineAniType::CHANGE : ESpineAniType::IDLE);
}
