#pragma once

#include <functional>
#include <memory>
#include <string>

#include "core/routines/CoroutineStarter.h"
#include "events/shared/NextStage.h"
#include "server/UnseenRewards.h"
#include "ui/popup/QorPopup.h"

class Button;
class Image;
class Label;
class PopupTalkBox;
class Skeleton;
namespace ServerStatics {
struct PermanentEvent;
}

// The lantern show for a player who isn't in a team yet. A host talks on a screen, and a gauge shows how near the
// player's own goal is. Reaching it brings a reward, a film, and the way into a team.
class PopupDiradAdizuzIntro : public QorPopup {
public:
    enum class E_PHASE { playing, reward, end };
    enum class VideoType { talk, idle1, idle2, idle3, noise };  // the screen's animations

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PostClose() override;

private:
    bool IsInputOff() const;
    void Leave();
    void ChangePhase(E_PHASE phase);
    Routine Co_Timer();

    // The screen. A change of picture flickers first.
    void AnimateVideoUnit(VideoType type, std::function<void()> onComplete, bool loop, bool skipTransition);
    void AnimateVideoIdle(VideoType type);

    // The host's welcome, once a show; then the goal
    void IntroProcess();
    void Say(PopupTalkBox& box);
    void OnTalkEnd();
    void Reveal();
    void SetScore(int newScore, double duration, std::function<void()> onEnd);
    void ShowReward();

    // Into the team
    void RewardProcess();
    void OpenReward(const UnseenRewards::Reward& prize);

    Ref<Image> IMG_gauge, IMG_reward;  // the reward is pale until it can be had
    Ref<Button> BTN_close, BTN_info, BTN_gameStart, BTN_reward;
    Ref<Label> TXT_gauge, TXT_gameStart, TXT_remainTime;
    Ref<Skeleton> videoSpine, rewardSpine;

    std::shared_ptr<const ServerStatics::PermanentEvent> e;  // null when there is no show any more
    NextStage _nextStage;
    CoroutineStarter _timer;
    E_PHASE _curPhase = E_PHASE::playing;
    int prevScore = 0;
    bool isInputLock = false;  // until the reward has come in, and once it is given
    bool _mayLeave = true;     // false while leaving would mean to miss the reward
};
