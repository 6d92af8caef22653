#include <algorithm>

#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/statics/LocaleUrl.h"
#include "data/statics/RowFilter.h"
#include "data/statics/Setting.h"
#include "data/statics/Stage.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/Log.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "events/high_level/PopupHighLevel.h"
#include "locale/ProjectExtensions.h"
#include "stage/InGameStarter.h"
#include "stage/popups/PopupInGameStart.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "storage/Stored.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"

// The way from the ranking to its next stage

// "12,STAGE_9": the random stage of level 12. Whoever fails it tries the same one again.
static constexpr PlayerValue<std::string> RANDOM_STAGE{"high_level_random_stage", EOnce::THE_DEVICES};

static void TellNoStage(const std::string& reason) {
    Log::Info(reason);
    SimplePopup::Alert(ServerStatics::LocaleUrl::GetText("STAGE_NOT_AVAILABLE"));
}

void PopupHighLevel::StartStage() {
    if (PopupInGameStart::IsPreProcessing) return;
    if (!MayPlay()) return TellNoStage("no matched stage");

    // A treasure that the server couldn't hand over is still there.
    const auto isHere = [this](const auto& row) { return row.stage == _curStage && IsGift(row.type); };
    if (const auto gift = RowFilter::First(Statics::Instance().ranking_stage, isHere)) {
        _isActing = true;
        OBJ_collider->SetActive(true);
        curMissionType = gift->type;
        return ShowNextSpineAction(true);
    }

    const std::string stageId = ChooseStage();
    if (stageId.empty()) return TellNoStage("no matched stage");
    InGameStarter::SetHighLevel(true);
    if (!InGameStarter::Load(stageId, GameConfig::GetWorldInfo())) {
        InGameStarter::SetHighLevel(false);
        return TellNoStage("no stage " + stageId);
    }
    PopupInGameStart::PreProcess(WhileThere(*this, [this] { GoToStage(); }));
}

bool PopupHighLevel::MayPlay() const {
    const auto& flags = ServerModel::Instance().user_flag_set;
    const bool hasJoined = _event && flags.Get(UserFlagExtension::HIGH_LEVEL_MY_SEASON) &&
                           UserFlagExtension::HIGH_LEVEL_MY_SEASON.Get() == _event->subevent_id;
    return ServerStatics::Stage::IsLastStage() || hasJoined;
}

// "" for none
std::string PopupHighLevel::ChooseStage() const {
    const auto& levels = Statics::Instance().ranking_stage;
    const auto isFixed = [this](const auto& row) { return row.type == FIXED_STAGE && row.stage == _curStage; };
    auto level = RowFilter::First(levels, isFixed);
    if (!level) level = RowFilter::First(levels, [](const auto& row) { return row.type == ANY_STAGE; });
    if (!level || !Text::Contains(level->stage_id, "-")) return level ? level->stage_id : "";
    return ChooseAmong(level->stage_id);
}

// A range such as "3-5" stands for the stages that help after three to five failures.
std::string PopupHighLevel::ChooseAmong(const std::string& range) const {
    const auto chosen = Text::Split(RANDOM_STAGE.Get(), ',');
    if (chosen.size() == 2 && Text::ParseInt(chosen[0]) == _curStage) return chosen[1];
    RANDOM_STAGE.Forget();

    const auto ends = Text::Split(range, '-');
    const int min = ExtensionMethod::IntValue(ends[0]), max = ExtensionMethod::IntValue(ends[1]);
    std::vector<std::string> candidates;
    for (const auto& [number, stage] : Statics::Instance().stage) {
        const auto failures = Text::ParseInt(ExtensionMethod::PartOf(stage->support_block, 1, ',').value_or(""));
        if (failures && *failures >= min && *failures <= max) candidates.push_back(stage->id);
    }
    if (candidates.empty()) {
        Log::Error("[ERROR]no matching support_block");
        return "";
    }
    const std::string stageId = CheckPlayableStage(ELOCAL_DATA_KEY::HIGH_LEVEL_PLAYED_STAGE.Get(), candidates);
    RANDOM_STAGE.Set(Text::Format("{0},{1}", _curStage, stageId));
    return stageId;
}

// One that the player hasn't had yet; after the last of them all begin anew.
std::string PopupHighLevel::CheckPlayableStage(std::vector<std::string> played,
                                               const std::vector<std::string>& playable) {
    std::vector<std::string> fresh;
    std::ranges::copy_if(playable, std::back_inserter(fresh),
                         [&](const std::string& id) { return std::ranges::count(played, id) == 0; });
    if (fresh.empty()) {
        fresh = playable;
        played.clear();
    }
    const std::string chosen = fresh[size_t(Random::Int(0, int(fresh.size())))];
    played.push_back(chosen);
    ELOCAL_DATA_KEY::HIGH_LEVEL_PLAYED_STAGE.Set(played);
    return chosen;
}

// Minutes before its end at which the night shift warns
static constexpr Setting HIGH_LEVEL_DEAD_LINE_NOTICE{"high_level_dead_line_notice", 10};

int PopupHighLevel::MinutesToDeadline() const {
    const int notice = HIGH_LEVEL_DEAD_LINE_NOTICE();
    const double seconds = _event->GetLeftTime().TotalSeconds();
    return seconds < notice * 60 ? std::max(1, int(seconds / 60)) : 0;
}

void PopupHighLevel::GoToStage() {
    const auto leave = WhileThere(*this, [this] {
        endThemaBGM = false;
        // It already waits, so that the map doesn't light up between them.
        PopupManager::Instance().Reserve<PopupInGameStart>({{PopupInGameStart::EParam::IS_HIGH_STAGE, true}});
        Close();
    });
    const int minutes = MinutesToDeadline();
    if (minutes == 0) return leave();
    const std::string warning = ProjectExtensions::Locale("POPUP_HIGH_LEVEL_DEADLINE_WARNING_CONTENT");
    SimplePopup::Alert(Text::Replace(warning, "[minutes]", std::to_string(minutes)), leave);
}
