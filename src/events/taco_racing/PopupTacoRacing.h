#pragma once

#include <memory>
#include <vector>

#include "core/CoroutineStarter.h"
#include "engine/interface/Button.h"
#include "engine/values/TimeSpan.h"
#include "ui/popup/QorPopup.h"

class Label;
class ParticleSystem;
class RectTransform;
class Skeleton;
class TacoRacingTableView;
namespace ServerDatas {
struct GroupRaceInfo;
}
namespace ServerStatics {
struct PermanentEvent;
}

// The taco race: Quenby in her car, and the group's ranking behind a shutter that rolls up. One button leads to the
// next stage, the other claims the reward when the race is over.
class PopupTacoRacing : public QorPopup {
public:
    enum class E_PHASE { playing, reward, end };

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override { OnButtonEvent(*BTN_close); }
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PostClose() override;
    void OnDestroy() override { SetBlocked(false); }

private:
    // The time, and which button there is
    Routine Co_Timer();
    TimeSpan TimeToClaim() const;
    void ChangePhase(E_PHASE phase);
    void GoToNextStage();
    void ShowRules();

    void ClaimReward();
    int ShowFinalStanding();
    void Finish();

    // The character, who drives away before the popup closes
    void PrepareCharacter();
    void CloseWithAnimation();
    static Routine Co_Crash();

    // The ranking
    Routine Co_ShowUpShutter();
    void OnRanked(int rank, int prevRank);
    void SetBlocked(bool isBlocked);

    Ref<Button> BTN_close, BTN_detail, BTN_goStage, BTN_getReward;
    Ref<Label> TXT_title, TXT_noti_1, TXT_detail, TXT_goStage, TXT_getReward, TXT_remainTime;
    Ref<RectTransform> RT_shutter;
    Ref<Skeleton> m_spine;
    Ref<ParticleSystem> flowerParticle;
    Ref<TacoRacingTableView> _tableView;

    std::shared_ptr<const ServerStatics::PermanentEvent> e;  // null when there is no race any more
    std::vector<std::shared_ptr<ServerDatas::GroupRaceInfo>> race_group_list;
    CoroutineStarter _timer;
    bool isHighLevel = false;  // the button led to the ranking after the last stage
    bool isClosing = false;
    bool _isBlocked = false;  // by the loading layer, until the player's row has its place
};
