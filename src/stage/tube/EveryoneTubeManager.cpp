/*
 * Builds a run for the present season and hands out its levels one at a time. Init picks the event
 * row, groups the stages by tier and sets the starting turns. LoadNextStage then draws a stage,
 * decodes it and passes it to StageDataManager. Drawn stages leave _cachedStages, which is filled
 * again once it is empty. A successful Init creates the event row and the goods handler, and Clear
 * drops both.
 */
#include "stage/tube/EveryoneTubeManager.h"

#include <algorithm>
#include <array>

#include "app/SceneParamManager.h"
#include "core/lists/RandomUtil.h"
#include "core/lists/StringHelper.h"
#include "data/ItemIdsData.h"
#include "data/statics/Diru1TubeStage.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/tube/Diru1TubeEvent.h"
#include "engine/Log.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "puzzle/stage/StageFileImporter.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameStarter.h"
#include "stage/InGameTurnCounter.h"
#include "stage/display/InGameUI.h"
#include "stage/items/InGameItemManager.h"
#include "stage/tube/EveryoneTubeInGameItemInfo.h"
#include "stage/tube/InGameEveryoneTubeUI.h"
#include "ui/popup/SimplePopup.h"

// Preparing a run, and its chain of levels. EveryoneTubeManager_Rewards.cpp has what the run brings, and its end.

EveryoneTubeManager::EveryoneTubeManager() = default;
EveryoneTubeManager::~EveryoneTubeManager() = default;

// The answer comes before Init returns, which is why the lambda may hold onInited by reference. A
// failed Init leaves the cleared state behind, with no season and no handler.
void EveryoneTubeManager::Init(const std::function<void(bool isReady)>& onInited) {
    Clear(true);
    const auto answer = [&](bool isReady) {
        if (onInited) onInited(isReady);
    };
    const auto seasons = EventHelper::RoundsOf(PermanentEventExtension::EVERYONE_TUBE_EVENT, true);
    if (seasons.empty()) {
        Log::Error("EveryoneTubeManager::Init() - eventList.count <= 0");
        return answer(false);
    }
    const auto& events = Statics::Instance().diru1_tube_event;
    if (events.IsEmpty()) {
        Log::Error("EveryoneTubeManager::Init() - _targetEventData == null");
        return answer(false);
    }
    _season = seasons.front()->subevent_id;
    const auto ofSeason = std::ranges::find_if(events, [&](const auto& row) { return row.value->campaign == _season; });
    // Without a row for this season's campaign, the first row serves instead.
    _targetEventData = ofSeason != events.end() ? ofSeason->value : events.begin()->value;

    InGameStarter::SetHighLevel(false);
    _acquiredItemHandler = std::make_unique<EveryoneTubeInGameItemInfo>();
    _acquiredItemHandler->Init(*seasons.front(), *_targetEventData);
    // This and SetLikeLevelData read _targetEventData, so they have to follow its choice above.
    SetStageData();
    SetLikeLevelData();
    _currentLevel = 1;
    _turns = _targetEventData->initial_turn;
    InGameItemManager::it().ClearEquippedItem();
    answer(true);
}

// With clearAll false, the turns and likes outlive the run, while the season, stages and goods are
// gone.
void EveryoneTubeManager::Clear(bool clearAll) {
    _isPlaying = _isMovingNextLevel = false;
    _season = _currentLevel = 0;
    _currentStage = nullptr;
    _targetEventData = nullptr;
    _tubeStageType = ETubeStageType::NORMAL;
    if (clearAll) _turns = _likes = 0;
    _tierSteps.clear();
    _cachedStages.Clear();
    _likeCountLevel.clear();
    _acquiredItemHandler = nullptr;
}

// The stages

void EveryoneTubeManager::SetStageData() {
    // A text that can't be read as a list gives no steps, and the run is random from its first
    // level.
    _tierSteps = StringHelper::StringToList(_targetEventData->tier_step, ',').value_or(std::vector<int>());
    SetStageDataByTier();
}

void EveryoneTubeManager::SetStageDataByTier() {
    _cachedStages.Clear();
    for (const auto& [number, stage] : Statics::Instance().diru1_tube_stage)
        _cachedStages[stage->tier].push_back(stage);
}

// The last step never counts: from there on the tiers are random.
void EveryoneTubeManager::SetNextStage() {
    // With steps 1,2,3 the first two levels come from tiers 1 and 2. The 3 stays in the list, so
    // the size never falls below one and later levels are random. A step of 0 also means a random
    // tier.
    int tier = RANDOM_TIER_VALUE;
    if (_tierSteps.size() >= 2) {
        tier = _tierSteps.front();
        _tierSteps.erase(_tierSteps.begin());
    }
    _currentStage = tier == RANDOM_TIER_VALUE ? GetRandomStage() : GetStageByTier(tier);
}

// Each tier is as likely as the others, however many stages it has left.
EveryoneTubeManager::Stage EveryoneTubeManager::GetRandomStage() {
    // Empty means that the stages have all been drawn, so they are dealt anew. If it is still
    // empty after that, the data has no stages at all.
    if (_cachedStages.IsEmpty()) SetStageDataByTier();
    if (_cachedStages.IsEmpty()) return nullptr;
    const auto tier = std::next(_cachedStages.begin(), Random::Int(0, _cachedStages.Count()));
    return GetStageByTier(tier->key);
}

// No stage comes twice before all have been played.
EveryoneTubeManager::Stage EveryoneTubeManager::GetStageByTier(int tier) {
    // A tier that is unknown or used up is replaced by a random one. GetRandomStage passes a tier
    // that is in the map, so the two methods don't call each other endlessly.
    if (!_cachedStages.Has(tier)) {
        Log::Warning(
            Text::Format("EveryoneTubeManager::GetStageByTier() - do not contains tier data in _tierList : {0}", tier));
        return GetRandomStage();
    }
    auto& stages = _cachedStages[tier];
    const Stage chosen = RandomUtil::RemoveOneItemByRandom(stages);
    // Tiers without stages must not stay in the map: GetRandomStage could pick one and draw from
    // an empty list, and the map would never count as empty.
    if (stages.empty()) _cachedStages.Remove(tier);
    return chosen;
}

// A broken stage is left out; the run goes on with another one.
bool EveryoneTubeManager::LoadNextStage() {
    // There are at most as many attempts as stages, so a table full of broken ones ends in the
    // alert instead of an endless loop. Each attempt also uses up its stage and, early in a run,
    // its tier step.
    const int count = Statics::Instance().diru1_tube_stage.Count();
    for (int attempt = 0; attempt < count; ++attempt) {
        SetNextStage();
        auto stage = _currentStage ? StageFileImporter::ImportWithCompressedData(_currentStage->data) : std::nullopt;
        if (!stage) continue;
        // The run's state is changed from here on, after the stage data has proved readable.
        _tubeStageType = ETubeStageType(_currentStage->type);
        _isPlaying = true;
        MissionManager::it().SetStageId(_currentStage->id);
        StageDataManager::it().stageData = std::move(*stage);
        SceneParamManager::Instance().SetStageStartParam();
        return true;
    }
    SimplePopup::Alert("에브리원튜브 레벨 데이터 오류\n[CODE_0]");
    return false;
}

void EveryoneTubeManager::SetReadyForNextLevel() {
    ++_currentLevel;
    LoadNextStage();
}

std::string EveryoneTubeManager::CurrentStageName() const {
    if (_currentStage) return _currentStage->id;
    Log::Error("EveryoneTubeManager::CurrentStageName() - CurrentStage == null");
    return "";
}

std::string EveryoneTubeManager::GetEventCampaign() const {
    return _targetEventData ? Text::From(_targetEventData->campaign) : "";
}

// The running seasons are asked for anew at each call, as one can end in the middle of a run.
// Without a run the season is 0, which doesn't count as ended.
bool EveryoneTubeManager::HasSeasonEnded() const {
    const auto seasons = EventHelper::RoundsOf(PermanentEventExtension::EVERYONE_TUBE_EVENT, true);
    return _season != 0 &&
           std::ranges::none_of(seasons, [this](const auto& row) { return row->subevent_id == _season; });
}

float EveryoneTubeManager::GetCleanerMaxValue() const {
    // The result is above zero in each case: no run, or a gauge of zero or less, gives 1.
    return _targetEventData && _targetEventData->cleaner_gauge > 0 ? _targetEventData->cleaner_gauge : 1;
}

// Null while there is no stage display, so callers have to check it.
static Ref<InGameEveryoneTubeUI> Display() {
    const Ref<InGameUI>& stage = LayerManager::it().InGameUI();
    return stage ? stage->EveryoneTubeUI() : nullptr;
}

void EveryoneTubeManager::PlayBGM() const {
    const auto display = Display();
    const bool isAhead = display && display->IsNewRecordDisplaying();
    SoundManager::Instance().PlayBGM(isAhead ? "BGM_Ingame_EveryoneTube_2" : "BGM_Ingame_EveryoneTube");
}

// Turns

void EveryoneTubeManager::SetTurn() const { InGameController::Instance().TurnCounter()->SetEveryoneTubeData(_turns); }

void EveryoneTubeManager::UpdateTurn(int turns) {
    // Compared before _turns is overwritten. A drop from 8 to 7 moves the slider; a rise is stored
    // without touching it.
    const bool isFewer = turns < _turns;
    _turns = turns;
    if (const auto display = Display(); display && isFewer) display->UpdateSlider(turns);
}

// A run that has failed has no turns left.
void EveryoneTubeManager::ContinueGameAtFail(int turns) {
    // UpdateTurn moves the slider for a falling count, so the way back up is done here.
    if (const auto display = Display()) display->RewindSlider(turns);
    UpdateTurn(turns);
}

// The coins for going on the first time; the second time costs twice as many, the third three times
static constexpr Setting TUBE_CONTINUE_CASH{"tube_continue_cash", 50};

// With the default of 50, continues of 0, 1 and 2 give 50, 100 and 150.
int EveryoneTubeManager::GetCashAmountToContinueGame(int continues) { return TUBE_CONTINUE_CASH() * (continues + 1); }
