#include "events/high_level/HighLevelTotalTableView.h"

#include "core/ExtensionMethod.h"
#include "core/routines/WaitForAnswer.h"
#include "data/model/ServerModel.h"
#include "data/model/records/Ranking.h"
#include "engine/interface/Image.h"
#include "engine/interface/ScrollView.h"
#include "engine/objects/ComponentClasses.h"
#include "events/high_level/PrefabHighLevelRecordGroup.h"
#include "server/Server.h"
#include "ui/SimpleLoading.h"

COMPONENT(HighLevelTotalTableView);

static constexpr int RECORDS_A_LINE = PrefabHighLevelRecordGroup::RECORDS;

static int SeasonOf(const std::shared_ptr<ServerDatas::SeasonRank>& record) {
    return ExtensionMethod::IntValue(record->season);
}

void HighLevelTotalTableView::Reset() {
    _mayFetch = true;
    _seasonRankList.clear();
    for (const auto& [season, record] : ServerModel::Instance().season_rank_set) _seasonRankList.push_back(record);
    std::ranges::sort(_seasonRankList, std::greater(), SeasonOf);
    SetTotalCellCount((int(_seasonRankList.size()) + RECORDS_A_LINE - 1) / RECORDS_A_LINE);
    Refresh();
}

void HighLevelTotalTableView::ResetCell(int majorIndex, int, Ref<QORBaseTableViewCell>& cell) {
    const size_t first = size_t(majorIndex * RECORDS_A_LINE);
    const size_t end = std::min(first + RECORDS_A_LINE, _seasonRankList.size());
    Cast<PrefabHighLevelRecordGroup>(cell)->Reset(
        {_seasonRankList.begin() + long(first), _seasonRankList.begin() + long(end)});
}

void HighLevelTotalTableView::FixScroll() {
    _MyScrollRect->SetEnabled(false);
    if (const auto picture = GetComponent<Image>()) picture->takesTouches = false;
}

void HighLevelTotalTableView::UnfixScroll() {
    _MyScrollRect->SetEnabled(true);
    if (const auto picture = GetComponent<Image>()) picture->takesTouches = true;
}

void HighLevelTotalTableView::UpdateGradations() {
    QORVerticalTableView::UpdateGradations();
    if (_mayFetch && !_hasAll && currentContentLocation() > contentSize() - viewSize() + 1)
        _fetching.Start(*this, Co_UpdateNextTable());
}

Routine HighLevelTotalTableView::Co_UpdateNextTable() {
    static constexpr float SHORTEST = 0.5f;  // seconds, so that the layer doesn't flicker
    _mayFetch = false;
    const size_t before = _seasonRankList.size();
    if (before == 0 || SeasonOf(_seasonRankList.back()) <= 1) co_return;

    const int last = SeasonOf(_seasonRankList.back()) - 1;
    const auto waiting = SimpleLoading::Show(0);
    FixScroll();
    const WaitForAnswer answer;
    Server::Instance().ranking_previous(answer.Receiver(), FirstOfPage(last), last, false);
    co_await Seconds(SHORTEST);
    co_await answer.Wait();
    waiting.Release();
    UnfixScroll();
    _hasAll = answer.IsYes() && size_t(ServerModel::Instance().season_rank_set.Count()) == before;
    if (!answer.IsYes()) LocateCell(_lineCount - 1, ERangeAnchor::BACK);  // to be pulled again
    Reset();
}
