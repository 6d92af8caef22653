#pragma once

#include <memory>

#include "core/routines/CoroutineStarter.h"
#include "engine/interface/Button.h"
#include "events/shared/NextStage.h"
#include "events/shared/races/SeenStanding.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/QorPopup.h"

class Label;
class ParticleSystem;
class RectTransform;
class Skeleton;
class TacoRacingTableView;
namespace ServerStatics {
struct PermanentEvent;
}

// The taco race: Quenby in her car, and the group's ranking behind a shutter that rolls up. One button leads to the
// next stage, the other claims the reward when the race is over.
class PopupTacoRacing : public QorPopup {
public:
    enum class E_PHASE { playing, reward, end };
    static constexpr EventHelper::SeenByPlayer SEEN{ELOCAL_DATA_KEY::TACO_RACING_PREV_RANK,
                                                    ELOCAL_DATA_KEY::TACO_RACING_PREV_TACO_CNT};

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override { OnButtonEvent(*BTN_close); }
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PostClose() override { _nextStage.OnPopupClosed(); }
    void OnDestroy() override { SetBlocked(false); }

private:
    // The time, and which button there is
    Routine Co_Timer();
    void ChangePhase(E_PHASE phase);
    void ShowRules();

    void ClaimReward();
    int ShowFinalStanding();
    void ShowReward();

    // The character, who drives away before the popup closes
    void PrepareCharacter();
    void CloseWithAnimation();
    static Routine Co_Crash();

    // The ranking
    Routine Co_ShowUpShutter();
    void ShowRanking();
    void SetBlocked(bool isBlocked);

    Ref<Button> BTN_close, BTN_detail, BTN_goStage, BTN_getReward;
    Ref<Label> TXT_getReward, TXT_remainTime, TXT_detail;
    Ref<RectTransform> RT_shutter;
    Ref<Skeleton> m_spine;
    Ref<ParticleSystem> flowerParticle;
    Ref<TacoRacingTableView> _tableView;

    std::shared_ptr<const ServerStatics::PermanentEvent> e;  // null when there is no race any more
    CoroutineStarter _timer;
    NextStage _nextStage;
    bool isClosing = false;
    SimpleLoading::Hold _touchesWait;  // until the player's row has its place
};
