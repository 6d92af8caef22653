#include "events/shared/races/RaceLeaders.h"

#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/shared/races/RaceRow.h"
#include "sound/SoundManager.h"

COMPONENT(RaceLeaders);

void RaceLeaders::Describe(Fields& field) { FIELDS(field, m_highRanker, posArr, hideposArr); }

void RaceLeaders::Init(const EventHelper::GroupRanking& group, EventHelper::Standing before) {
    const int places = int(posArr.size()), rank = EventHelper::RankOfPlayer(group);
    const auto memberAt = [&](int place) {
        return place <= int(group.size()) ? group[size_t(place - 1)].get() : nullptr;
    };
    _before = before;
    _now = {rank, rank > 0 ? memberAt(rank)->Points() : 0};
    _hasClimbed = rank >= 1 && rank <= places && before.rank > rank;
    while (int(highRankers.size()) < places) highRankers.push_back(CreateRow());
    for (int place = 1; place <= places; ++place) {
        RaceRow& leader = *highRankers[size_t(place - 1)];
        const bool isMine = place == rank;
        leader.Reset(place, memberAt(place), isMine);
        leader.transform->SetLocalPosition(PlaceIn(isMine && _hasClimbed ? hideposArr : posArr, place));
    }
    if (!_hasClimbed || before.rank > places) return;
    if (!tempCell) tempCell = CreateRow();
    tempCell->Reset(before.rank, memberAt(rank), true);
    tempCell->SetPrevData(before.rank, before.points);
    tempCell->transform->SetLocalPosition(PlaceIn(posArr, before.rank));
}

Ref<RaceRow> RaceLeaders::CreateRow() {
    const auto copy = GameObject::Clone(*m_highRanker->gameObject, transform);
    copy->SetActive(true);
    return copy->GetComponent<RaceRow>();
}

Ref<RaceRow> RaceLeaders::MyRow() const {
    for (const auto& leader : highRankers)
        if (leader->IsMine) return leader;
    return nullptr;
}

Routine RaceLeaders::Co_ShowChange() {
    const auto mine = MyRow();
    if (!_hasClimbed) {
        if (mine && mine->CountsInPlace()) co_await mine->Co_ChangePoint(_before.points, _now.points);
        co_return;
    }
    if (_before.rank <= int(posArr.size())) {
        co_await tempCell->Co_ChangePoint(_before.points, _now.points);
        co_await Co_Slide(tempCell, PlaceIn(hideposArr, _before.rank), EEase::IN_BACK);
    }
    SoundManager::Instance().PlaySFX("Smash_Ranking", 400);
    co_await Co_Slide(mine, PlaceIn(posArr, _now.rank), EEase::OUT_BACK);
}

Routine RaceLeaders::Co_Slide(Ref<RaceRow> row, Vector3 goal, EEase ease) {
    static constexpr double SLIDE = 0.5;  // seconds
    row->OnClimb(RankClimb::EMoment::LIFTS);
    Tween::MoveLocal(*row->transform, goal, SLIDE).Ease(ease);
    co_await Seconds(SLIDE);
    row->OnClimb(RankClimb::EMoment::LANDS);
}
