#pragma once

#include "events/hero/PopupHeroDetail.h"
#include "events/shared/races/RacePopup.h"
#include "events/shared/races/SeenStanding.h"
#include "storage/ELOCAL_DATA_KEY.h"

class HurdleRun;
class RectTransform;

// The hero race: beside its ranking Tobble runs on the track. When the race is over a curtain opens instead.
class PopupHero : public RacePopup {
public:
    static constexpr EventHelper::SeenStanding SEEN{ELOCAL_DATA_KEY::HERO_PREV_SEASON, ELOCAL_DATA_KEY::HERO_PREV_RANK,
                                                    ELOCAL_DATA_KEY::HERO_PREV_CLEAR_COUNT};

    void Describe(Fields& field) override;

protected:
    EventHelper::GroupRace& Race() const override { return EventHelper::Hero::It(); }
    Texts TextKeys() const override { return {"POPUP_HERO_GO_STAGE", "POPUP_HERO_REMAIN_TIME_"}; }
    const std::type_info& Rules() const override { return typeid(PopupHeroDetail); }
    const char* Music() const override { return "BGM_Event_Hero"; }
    EventHelper::Standing ReplaceSeen(EventHelper::Standing now) override;
    void ForgetSeen(int race) const override { SEEN.Forget(race); }

    void PrepareRace() override;
    void PostOpen() override;
    void ChangePhase(E_PHASE phase) override;

private:
    void SetupLeftUI(bool isEventDone);

    Ref<HurdleRun> RT_leftProgress;  // the picture while the race runs,
    Ref<GameObject> RT_leftDone;     // and afterwards,
    Ref<RectTransform> RT_done;      // with the curtain
};
