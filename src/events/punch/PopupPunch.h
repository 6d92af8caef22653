#pragma once

#include "events/punch/PopupPunchDetail.h"
#include "events/shared/races/RacePopup.h"
#include "events/shared/races/SeenStanding.h"
#include "storage/ELOCAL_DATA_KEY.h"

class Skeleton;

// The Punch race: beside its ranking stands the kneading machine, with the points of each power. A tap hits it.
class PopupPunch : public RacePopup {
public:
    static constexpr EventHelper::SeenStanding SEEN{
        ELOCAL_DATA_KEY::PUNCH_PREV_SEASON, ELOCAL_DATA_KEY::PUNCH_PREV_RANK, ELOCAL_DATA_KEY::PUNCH_PREV_SCORE};

    void Describe(Fields& field) override;

protected:
    EventHelper::GroupRace& Race() const override { return EventHelper::Punch::It(); }
    Texts TextKeys() const override { return {"POPUP_PUNCH_GO_STAGE", "POPUP_PUNCH_REMAIN_TIME_"}; }
    const std::type_info& Rules() const override { return typeid(PopupPunchDetail); }
    EventHelper::Standing ReplaceSeen(EventHelper::Standing now) override;
    void ForgetSeen(int race) const override { SEEN.Forget(race); }

    void PrepareRace() override;
    void PostOpen() override;
    void OnOwnButton(Button& button) override;

private:
    void HitMachine(bool isSilent);

    Ref<Button> BTN_spine;
    Ref<Label> TXT_score1, TXT_score2, TXT_score3, TXT_score4;  // the points of power 0 to 3
    Ref<Skeleton> m_spine;                                      // the machine
    bool isSpineAnimation = false;                              // it is being hit
};
