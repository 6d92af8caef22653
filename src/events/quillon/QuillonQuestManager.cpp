#include "events/quillon/QuillonQuestManager.h"

#include <algorithm>
#include <numeric>
#include <vector>

#include "core/ExtensionMethod.h"
#include "core/platform/NetworkHelper.h"
#include "core/routines/DelayedCall.h"
#include "data/model/ServerModel.h"
#include "data/model/records/events/QuestInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/events/QuillonQuest.h"
#include "engine/Log.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"
#include "events/high_level/HighLevel.h"
#include "events/pizza/Pizza.h"
#include "events/quillon/QuestDisplay.h"
#include "events/quillon/Quillon.h"
#include "events/tube/EveryoneTube.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/EBlockRemovalType.h"
#include "server/Server.h"
#include "stage/InGame.h"
#include "stage/InGameStarter.h"
#include "stage/items/InGameItemManager.h"
#include "stage/records/InGameComboFinderData.h"
#include "stage/records/InGameDataManager.h"
#include "ui/IndicatorUI.h"

using EventHelper::Quillon;
using ServerStatics::QuillonQuest;

namespace {

using Key = QuillonQuestManager::Const::Key;
using Action = QuillonQuestManager::Const::Action;

// The condition of a quest is JSON, such as {"id": "101,102", "param": 15}.
Json ConditionOf(const QuillonQuest& quest) { return Json::Parse(quest.condition); }
bool IsActionOf(const QuillonQuest& quest, std::string_view action) {
    return ConditionOf(quest)[Key::action].View() == action;
}

std::vector<int> NumbersIn(const Json& list) {
    std::vector<int> numbers;
    for (const std::string& number : Text::Split(list.View(), ','))
        numbers.push_back(ExtensionMethod::IntValue(number));
    return numbers;
}

template <class Count> int Sum(const std::vector<int>& types, Count count) {
    return std::accumulate(types.begin(), types.end(), 0, [&](int sum, int type) { return sum + count(type); });
}

// Turns that are left over become stripes. Whoever skips that gets them all the same.
int StripesOfSkippedBonus(QuillonQuestManager::PlayResult result, const std::vector<int>& types) {
    const auto isStripe = [](int type) {
        return type == EBlockType::SPECIAL_MATCH_4_V || type == EBlockType::SPECIAL_MATCH_4_H;
    };
    const bool counts = result == QuillonQuestManager::PlayResult::Clear && std::ranges::any_of(types, isStripe);
    return counts ? InGameDataManager::it().GetRemainTurnAtTimeOnSkip() : 0;
}

int StillOnBoard(int type) {
    const auto& blocks = LayerManager::it().BlockLayer();
    return blocks ? blocks->GetBlockCountByType(type, false) : 0;
}

int Removed(int type) { return InGameDataManager::it().GetRemovedBlockType(type); }

// The round in which deeds outside a stage count now, if the present quest is of that type.
std::shared_ptr<ServerStatics::PermanentEvent> RoundFor(std::string_view questType) {
    const auto rounds = Quillon::It().Running();
    const QuillonQuest* quest = Quillon::It().CurrentQuest();
    return !rounds.empty() && quest && quest->type == questType ? rounds.front() : nullptr;
}

bool TakesPoints() { return !Quillon::It().IsBatteryFull() && !Quillon::It().IsOfflineMode(); }

}  // namespace

// Counting

int QuillonQuestManager::UpdatePoint_MainStream(const ServerStatics::PermanentEvent& e, PlayResult playResult,
                                                Json& outJson) {
    if (!TakesPoints()) return 0;
    const QuillonQuest* quest = Quillon::It().CurrentQuest();
    const int point = GetPoint_MainStream(playResult);
    const bool isStreak = quest && IsWinningStreakQuest(*quest);
    if (point == 0 && !isStreak) return 0;
    Quillon::It().AddPoints(e, point, isStreak, outJson);
    if (point != 0 && playResult != PlayResult::Clear && NetworkHelper::IsOnline())
        CheckIndicator(point, IndicatorUI::TO_LOWER_EDGE);  // off the boosters for the next attempt
    return point;
}

void QuillonQuestManager::UpdatePoint_LastMoves(const ServerStatics::PermanentEvent& e, int counted, Json& outJson) {
    const QuillonQuest* quest = Quillon::It().CurrentQuest();
    if (!quest || !TakesPoints()) return;
    const int all = IsWinningStreakQuest(*quest) ? counted : std::max(counted, GetPoint_MainStream(PlayResult::Clear));
    Quillon::It().AddPoints(e, all - counted, false, outJson);
    if (all != 0 && NetworkHelper::IsOnline()) CheckIndicator(all);
}

void QuillonQuestManager::UpdatePoint_Directly(const ServerStatics::PermanentEvent& e, int point, Json& outJson) {
    if (point == 0 || !TakesPoints()) return;
    const QuillonQuest* quest = Quillon::It().CurrentQuest();
    Quillon::It().AddPoints(e, point, quest && IsWinningStreakQuest(*quest), outJson);
    if (NetworkHelper::IsOnline()) CheckIndicator(point);
}

void QuillonQuestManager::SnsQuestProcess(std::string_view questAction, int point, Json& outJson) {
    const auto round = RoundFor(Const::sns);
    if (round && IsActionOf(*Quillon::It().CurrentQuest(), questAction)) UpdatePoint_Directly(*round, point, outJson);
}

void QuillonQuestManager::AdsQuestProcess(Json& outJson) {
    const auto round = RoundFor(Const::ads);
    if (!round || !TakesPoints() || !IsActionOf(*Quillon::It().CurrentQuest(), Action::ViewAds)) return;
    Quillon::It().AddPoints(*round, 1, false, outJson);
    if (NetworkHelper::IsOnline()) CheckIndicator(1);
}

void QuillonQuestManager::EventQuestProcess(std::string_view eventKey, std::string_view inAction, Json& outJson) {
    const auto round = RoundFor(Const::events);
    if (!round) return;
    const QuillonQuest& quest = *Quillon::It().CurrentQuest();
    if (quest.event_id == eventKey && IsActionOf(quest, inAction))
        UpdatePoint_Directly(*round, GetQuestPoint_EVENTS(PlayResult::None, quest), outJson);
}

bool QuillonQuestManager::IsWinningStreakQuest(const QuillonQuest& quest) const {
    return quest.type == Const::events && IsActionOf(quest, Action::WinningStreak);
}

// What a stage was worth

int QuillonQuestManager::GetPoint_MainStream(PlayResult playResult) const {
    struct Rule {
        const char* type;
        int (QuillonQuestManager::*points)(PlayResult, const QuillonQuest&) const;
        bool countsOnExit;
    };
    static constexpr Rule RULES[] = {
        {Const::block, &QuillonQuestManager::GetQuestPoint_BLOCK, false},
        {Const::cook, &QuillonQuestManager::GetQuestPoint_COOK, false},
        {Const::explode, &QuillonQuestManager::GetQuestPoint_EXPLODE, false},
        {Const::explode2, &QuillonQuestManager::GetQuestPoint_EXPLODE2, false},
        {Const::cleaner, &QuillonQuestManager::GetQuestPoint_CLEANER, false},
        {Const::combo, &QuillonQuestManager::GetQuestPoint_COMBO, false},
        {Const::item, &QuillonQuestManager::GetQuestPoint_ITEM, true},
        {Const::events, &QuillonQuestManager::GetQuestPoint_EVENTS, true},
        {Const::level, &QuillonQuestManager::GetQuestPoint_LEVEL, false},
    };
    const QuillonQuest* quest = Quillon::It().CurrentQuest();
    if (!quest || (quest->clear == 1 && playResult != PlayResult::Clear)) return 0;
    const Rule* rule = std::ranges::find(RULES, std::string_view(quest->type), &Rule::type);
    if (rule == std::end(RULES) || (playResult == PlayResult::Exit && !rule->countsOnExit)) return 0;
    return (this->*rule->points)(playResult, *quest);
}

int QuillonQuestManager::GetQuestPoint_BLOCK(PlayResult, const QuillonQuest& quest) const {
    return Sum(NumbersIn(ConditionOf(quest)[Key::id]), Removed);
}

// A stage counts once, when enough were made in it.
int QuillonQuestManager::GetQuestPoint_COOK(PlayResult playResult, const QuillonQuest& quest) const {
    const Json condition = ConditionOf(quest);
    if (!condition[Key::id] || !condition[Key::param]) return 0;
    const std::vector<int> types = NumbersIn(condition[Key::id]);
    const int made = Sum(types, [](int type) { return InGameDataManager::it().GetCreatedSpecialBlockType(type); });
    return made + StripesOfSkippedBonus(playResult, types) >= condition[Key::param].AsInt() ? 1 : 0;
}

// The bonus phase would have set off those that are left.
int QuillonQuestManager::GetQuestPoint_EXPLODE(PlayResult playResult, const QuillonQuest& quest) const {
    const std::vector<int> types = NumbersIn(ConditionOf(quest)[Key::id1]);
    const int left = playResult == PlayResult::Clear ? Sum(types, StillOnBoard) : 0;
    return Sum(types, Removed) + left + StripesOfSkippedBonus(playResult, types);
}

int QuillonQuestManager::GetQuestPoint_EXPLODE2(PlayResult, const QuillonQuest& quest) const {
    const Json condition = ConditionOf(quest);
    int count = 0;
    for (const int first : NumbersIn(condition[Key::id1]))
        for (const int second : NumbersIn(condition[Key::id2])) {
            InGameComboFinderData finder;
            finder.SetDivideTacoVerticalHorizontal = true;
            finder.SetIncludingSpecialTaco = false;
            finder.Add({first, 1, second, 1});
            count += InGameDataManager::it().FindComboCount(finder);
        }
    return count;
}

int QuillonQuestManager::GetQuestPoint_CLEANER(PlayResult, const QuillonQuest&) const {
    const InGameDataManager& stage = InGameDataManager::it();
    return stage.GetRemovedBlockTypeByRemovalType(int(EBlockRemovalType::SPECIAL_CLEANER_BOMB)) +
           stage.GetRemovedBlockTypeByRemovalType(int(EBlockRemovalType::REMOVE_BY_CLEANER));
}

int QuillonQuestManager::GetQuestPoint_COMBO(PlayResult, const QuillonQuest& quest) const {
    const std::vector<int> combos = InGameDataManager::it().GetComboList();
    if (IsActionOf(quest, Action::AccumulateCombo)) return std::accumulate(combos.begin(), combos.end(), 0);
    if (!IsActionOf(quest, Action::MaxCombo)) return 0;
    const int largest = combos.empty() ? 0 : std::ranges::max(combos);
    return largest >= ConditionOf(quest)[Key::param].AsInt() ? 1 : 0;
}

int QuillonQuestManager::GetQuestPoint_ITEM(PlayResult, const QuillonQuest& quest) const {
    return InGameItemManager::it().GetItemUsedCount(ConditionOf(quest)[Key::id].AsInt());
}

// Wins in a row are not added up: the quest is to stand where the streak stands. So a broken one takes points away.
int QuillonQuestManager::GetQuestPoint_EVENTS(PlayResult, const QuillonQuest& quest) const {
    const size_t colon = quest.event_id.find(':');
    const int event = colon == std::string::npos ? 0 : ExtensionMethod::IntValue(quest.event_id.substr(colon + 1));
    const int reached = ServerModel::Instance().quest_info ? ServerModel::Instance().quest_info->point : 0;
    if (event == EventHelper::EveryoneTube::EVENT_ID)
        return IsActionOf(quest, Action::Play) && InGameStarter::IsTube() ? 1 : 0;
    if (!IsWinningStreakQuest(quest)) return 0;
    if (event == EventHelper::Pizza::EVENT_ID) return EventHelper::Pizza::It().GetGauge() + 1 - reached;
    if (event == EventHelper::HighLevel::EVENT_ID) return InGameDataManager::it().GetWinningStreakCount() - reached;
    return 0;
}

int QuillonQuestManager::GetQuestPoint_LEVEL(PlayResult, const QuillonQuest& quest) const {
    return IsActionOf(quest, Action::Play) ? 1 : 0;
}

// The toast. The player's record doesn't have the new points yet.

void QuillonQuestManager::CheckIndicator(int newPoint, float shiftInStage) const {
    constexpr float DELAY = 1, SECONDS = 0.75f;
    const QuillonQuest* quest = Quillon::It().CurrentQuest();
    if (!quest) return;
    const ServerDatas::QuestInfo& record = *ServerModel::Instance().quest_info;
    const int goal = record.goal, point = std::min(goal, newPoint + record.point);
    Log::Warning(Text::Format("[임무 갱신] {0}/{1}", point, goal));

    const bool isReached = point >= goal;
    if (quest->indicator < (isReached ? 1 : 2)) return;
    IndicatorUI::Values values{{IndicatorParam::title, QuestDisplay::TitleOf(*quest)}};
    if (!isReached) values.Set(IndicatorParam::desc, Text::Format("{0}/{1}", point, goal));
    const IndicatorText text =
        isReached ? IndicatorText::INDICATOR_QUILLON_QUEST_CLEAR : IndicatorText::INDICATOR_QUILLON_QUEST_UPDATE;
    DelayedCall::Instance().Call(
        DELAY, [=] { IndicatorUI::Show(text, values, SECONDS, InGame::isInitialized ? shiftInStage : 0); });
}
