#include "events/shared/races/RankClimb.h"

#include <algorithm>
#include <cmath>

#include "engine/Time.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/interface/ScrollView.h"
#include "engine/motion/Tween.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "sound/SoundManager.h"
#include "ui/QORBaseTableViewCell.h"
#include "ui/QORVerticalTableView.h"

static constexpr float LIFTED = 1.1f;  // scale
static constexpr double LIFT = 0.25, LANDING = 0.1, SLOW_LANDING = 0.25, SHAKE_DELAY = 0.1, SHAKE = 0.5;
static constexpr double SHORT_JOURNEY = 0.7;  // below it a list whose speed goes by the way has the slow landing

static RectTransform& ContentOf(const QORVerticalTableView& table) {
    return *table.GetComponent<ScrollView>()->content;
}

static void ScrollTo(const QORVerticalTableView& table, float location) {
    RectTransform& content = ContentOf(table);
    content.SetAnchoredPosition({content.AnchoredPosition().x, location});
}

float RankClimb::LocationOf(const QORVerticalTableView& table, int rank) const {
    const int above = LineOf(rank) - rowsAbove;
    if (above <= 0) return 0;
    const float top = -table.GetPositionY(above, 0) - table.currentCellsize() / 2;
    const float visible = ContentOf(table).transform->Parent()->gameObject->GetComponent<RectTransform>()->Size().y;
    return std::clamp(top, 0.0f, std::max(0.0f, table.contentSize() - visible));
}

double RankClimb::SecondsFor(int places, float way) const {
    return std::clamp(places * secondsAPlace + std::abs(way) * secondsAUnit, shortest, longest);
}

Routine RankClimb::Co_Await(RankClimb climb, Ref<QORVerticalTableView> table, Ref<QORBaseTableViewCell> row, int rank,
                            std::function<bool()> isOpened) {
    while (table && !isOpened()) {
        ScrollTo(*table, climb.LocationOf(*table, rank));
        if (row) row->transform->SetAsLastSibling();  // above rows that have come into view
        co_await NextFrame();
    }
    co_await Seconds(climb.pause);
}

Routine RankClimb::Co_Climb(RankClimb climb, Ref<QORVerticalTableView> table, Ref<QORBaseTableViewCell> row, int from,
                            int to, std::function<void(EMoment)> onMoment) {
    const auto tell = [&](EMoment moment) {
        if (onMoment) onMoment(moment);
    };
    Transform& place = *row->transform;
    RectTransform& content = ContentOf(*table);
    tell(EMoment::LIFTS);
    if (to >= climb.firstRank || climb.soundsToLeaders) SoundManager::Instance().PlaySFX("UI_IcyRank_Up");

    if (to < climb.firstRank) {
        const float up = float(climb.rowsToLeaders) * table->currentCellsize();
        Tween::Scale(place, {LIFTED, LIFTED, 1}, climb.liftToLeaders);
        co_await Seconds(climb.liftToLeaders);
        Tween::MoveLocalY(place, place.LocalPosition().y + up, 0.6).Ease(EEase::IN_QUINT);
        co_await Seconds(0.6);
        tell(EMoment::LANDS);
        co_return;
    }

    const float location = climb.LocationOf(*table, to);
    const double journey = climb.SecondsFor(from - to, location - table->currentContentLocation());
    place.SetParent(table->transform);  // the list's window would cut its sides
    Tween::Scale(place, {LIFTED, LIFTED, 1}, LIFT).Ease(EEase::IN_QUART);
    Tween::MoveAnchored(content, {content.AnchoredPosition().x, location}, journey).Ease(EEase::IN_OUT_EXPO);
    co_await Seconds(std::max(journey, LIFT));
    tell(EMoment::ARRIVES);

    const double landing = climb.secondsAUnit > 0 && journey <= SHORT_JOURNEY ? SLOW_LANDING : LANDING;
    place.SetParent(content.transform);
    Tween::MoveAnchored(row->rectTransfrom(), table->GetPosition(climb.LineOf(to), 0), landing).Ease(EEase::IN_QUART);
    Tween::Scale(place, {1, 1, 1}, landing).Ease(EEase::IN_QUART);
    co_await Seconds(landing);
    tell(EMoment::LANDS);
    Tween::ShakePosition(place, SHAKE, {8, 8}, 30).Delay(SHAKE_DELAY);
}

Routine RankClimb::Co_ChangeRank(Ref<Label> text, int from, int to, const char* textKey) {
    static constexpr double PUNCH = 0.25;  // seconds
    const auto show = [&](int rank) {
        text->SetText(textKey ? ProjectExtensions::Locale(textKey, rank) : Text::From(rank));
    };
    const double speed = 2 - std::min(1.0, (from - to) * 0.2);
    for (double part = 0; part < 1;) {
        part = std::min(1.0, part + Time::delta * speed);
        show(int(std::ceil(from + (to - from) * part)));
        co_await NextFrame();
        if (!text) co_return;
    }
    show(to);
    Tween::PunchScale(*text->transform, {0.2f, 0.2f, 0.2f}, PUNCH);
    co_await Seconds(PUNCH);  // the row goes afterwards
}
