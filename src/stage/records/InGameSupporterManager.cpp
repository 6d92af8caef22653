/*
 * Decides once for each stage whether new blocks lean towards one colour, and by how much. Init
 * runs a chain of checks (setting, points, stage row, payments, table), and the first that fails
 * leaves _ratio at -1, which means no help. Afterwards GetBlockType only rolls against the stored
 * ratio. UpdatePoint writes the new points to local storage and leaves _userPoint alone, so the
 * running stage keeps its ratio until Init reads the storage again.
 */
#include "stage/records/InGameSupporterManager.h"

#include <algorithm>
#include <cmath>

#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "core/lists/RandomUtil.h"
#include "data/model/ServerModel.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/rewards/IngameSupporter.h"
#include "data/statics/shop/Payment.h"
#include "engine/Log.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "server/SessionManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "storage/LocalDataManager.h"

static const std::vector<int>& StageColours() { return StageDataManager::it().stageData.GetPossibleBlockTypes(); }

void InGameSupporterManager::Init() {
    _ratio = -1;
    if (GameConfig::INGAME_MAP_EDITOR || EveryoneTubeManager::it().IsPlaying()) return;
    _userPoint.reset();
    if (!SetSystemData()) return;
    // Comes before the checks of stage and payments, so points are also kept and counted in stages
    // that offer no help.
    SetPointData();
    if (!SetStageData() || !CheckPUTarget()) return;
    _ratio = GetSupportRatio();
    _modifiedPossibleTypeList = StageColours();
    // Taken out of a copy, so the stage's own list stays whole. Without this the colour would also
    // come by the ordinary draw, and more often than the ratio says.
    std::erase(_modifiedPossibleTypeList, _targetBlockType);
}

// When and how players who lose often are helped unseen
static constexpr Setting INGAME_SUPPORTER_DATA{"ingame_supporter_data", ""};

bool InGameSupporterManager::SetSystemData() {
    const std::string text = INGAME_SUPPORTER_DATA();
    if (ExtensionMethod::IsNullOrEmpty(text)) return false;
    const Json setting = Json::Parse(text);
    if (!setting.Has("point") || !setting.Has("target")) {
        Log::Warning("The setting ingame_supporter_data can't be read; nobody is helped");
        return false;
    }
    const auto number = [](const Json& part, const char* key, int otherwise) {
        return part.Has(key) ? part[key].AsInt() : otherwise;
    };
    const Json point = setting["point"], target = setting["target"], absence = setting["sleep_user_bonus"];
    _rules.minPoint = number(point, "min", 0);
    _rules.maxPoint = number(point, "max", 0);
    _rules.addPointByFail = number(point, "add_by_fail", 1);
    _rules.lossPointByWin = number(point, "loss_by_win", 10);
    _rules.priceLimit = number(target, "price", -1);
    _rules.limitDays = number(target, "in_day", -1);
    // Without this part absenceHours keeps its value, which starts at 0, and at 0 SetPointData
    // gives no bonus.
    if (absence) {
        _rules.absenceHours = absence.Has("time") ? absence["time"].AsFloat() : 24;
        _rules.absencePoint = number(absence, "point", 5);
        _rules.absenceMaxPoint = number(absence, "max", 35);
    }
    return true;
}

// An absence is rewarded once; it is known again by its length.
void InGameSupporterManager::SetPointData() {
    using namespace ELOCAL_DATA_KEY;
    const LocalDataManager::OneChange change;
    _userPoint = INGAME_BLOCK_SUPPORTER_POINT.Get();

    const TimeSpan absence = SessionManager::Instance().GetTimeSpanFromLastPlay();
    if (absence > TimeSpan()) {
        const std::string seconds = Text::From(absence.TotalSeconds());
        if (INGAME_BLOCK_SUPPORTER_POINT_LAST_SESSION_TIME.Get() == seconds) return;
        INGAME_BLOCK_SUPPORTER_POINT_LAST_SESSION_TIME.Set(seconds);
        if (_rules.absenceHours > 0) {
            // Only full steps count: with 24 hours, 5 points and a maximum of 35, an absence of 60
            // hours makes 2 steps and 10 points, and 200 hours make 8 steps, cut from 40 to 35.
            // The minimum is taken in double, before the cast, so a huge absence can't overflow an
            // int.
            const double steps = std::floor(absence.TotalHours() / _rules.absenceHours);
            *_userPoint += int(std::min<double>(_rules.absenceMaxPoint, _rules.absencePoint * steps));
        }
    }
    _userPoint = std::min(*_userPoint, _rules.maxPoint);
    INGAME_BLOCK_SUPPORTER_POINT.Set(*_userPoint);
}

bool InGameSupporterManager::SetStageData() {
    const auto stage = StaticStageController::GetStage(MissionManager::it().StageId(), MissionManager::it().WorldId());
    if (!stage || ExtensionMethod::IsNullOrEmpty(stage->support_block)) return false;
    const auto parts = Text::Split(stage->support_block, ',');
    const auto colour = Text::ParseInt(parts[0]);
    const auto threshold = parts.size() >= 2 ? Text::ParseInt(parts[1]) : std::nullopt;
    // "3,5" means colour 3 from 5 points on. The colour must be one the stage really has, and the
    // members are set only after both numbers have passed.
    if (!colour || !threshold || std::ranges::count(StageColours(), *colour) == 0) {
        Log::Warning(Text::Format("support_block of {0} is not one of its colours and a number", stage->id));
        return false;
    }
    _targetBlockType = *colour;
    _minFailCount = *threshold;
    return true;
}

bool InGameSupporterManager::CheckPUTarget() const {
    using ServerStatics::Payment;
    // True means that help is allowed. Having paid exactly the limit still passes: with a price of
    // 10 and 30 days, 10 paid in that time is allowed and 11 is not.
    if (_rules.priceLimit < 1) return true;
    if (_rules.limitDays < 1) return _rules.priceLimit >= Payment::GetTotalPaymentValue();
    const DateTime since = ServerModel::Instance().serverTime().AddDays(-_rules.limitDays);
    return _rules.priceLimit >= Payment::GetPaymentTotalPriceSince(since);
}

// The row for exactly these points. The highest row also holds for all above it.
int InGameSupporterManager::GetSupportRatio() const {
    const int colours = int(StageColours().size());
    // With 8 points and a threshold of 5 the row for 3 is wanted. If the table ends at 2, that row
    // holds; if it has 2 and 4 but no 3, there is no help. The wide type keeps the subtraction
    // from overflowing.
    const std::int64_t wanted = std::int64_t(GetCurrentPoint()) - _minFailCount;
    const ServerStatics::IngameSupporter* highest = nullptr;
    for (const auto& [id, row] : Statics::Instance().ingame_supporter) {
        if (row->point == wanted) return row->GetRatio(colours);
        if (!highest || row->point > highest->point) highest = row.get();
    }
    return highest && highest->point < wanted ? highest->GetRatio(colours) : -1;
}

int InGameSupporterManager::GetBlockType(const std::vector<int>& excluded) const {
    // Here the whole stage list is drawn from, without regard to the ratio or the excluded
    // colours.
    if (InGameController::Instance().Flow()->IsLastpang()) return RandomUtil::GetItemByRandom(StageColours());
    // The roll runs from 0 to 99, so a ratio of 40 wins with 0 to 39.
    if (Random::Int(0, 100) < _ratio) return _targetBlockType;
    return RandomUtil::GetItemByRandom(_modifiedPossibleTypeList, excluded);
}

void InGameSupporterManager::UpdatePoint(EMissionResult result) const {
    if (!_userPoint) return;
    // Starts from the points read at Init, so a second call in the same stage replaces the first
    // instead of adding to it. With the limits 0 and 12, a clear at 7 points gives 0 rather than
    // -3, and a failure at 12 stays at 12. Other results store the points unchanged.
    int point = *_userPoint;
    if (result == EMissionResult::FAIL) point = std::min(_rules.maxPoint, point + _rules.addPointByFail);
    if (result == EMissionResult::CLEAR) point = std::max(_rules.minPoint, point - _rules.lossPointByWin);
    ELOCAL_DATA_KEY::INGAME_BLOCK_SUPPORTER_POINT.Set(point);
}
