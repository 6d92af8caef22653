#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "ui/SimpleLoading.h"
#include "ui/popup/PanelBase.h"

class Image;
class Label;
class PanelLevelUpReward;
class ParticleSystem;
class PopupTalkBox;
class RectTransform;
class Skeleton;
namespace ServerStatics {
struct LevelupReward;
}

// The level-up event's gauge, beside the popup before a stage: a tube that fills with each cleared stage. It rises from
// what the player saw last to the present count, and then the boxes that it has reached are opened one by one.
class PanelLevelUp : public PanelBase {
public:
    void Setup(int conditionVal);                           // the round; once
    bool IsBusy() const override { return _isProcessing; }  // it rises, or a reward is being handed over

    bool IsTamsins() const override { return true; }

    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void OnDestroy() override;

private:
    using Goals = std::map<int, Ref<PanelLevelUpReward>>;  // by the reward's id

    static constexpr int sortOrderParticle = 1;  // above the popup, and below those that it opens
    static constexpr float waterParticleMaxLifeTime = 2.5f, waterParticleMaxVelocity = 150;
    static constexpr float waterEnableMin = 14;  // what is lower lies within the round bottom, RT_flask

    void PlayIdle(Skeleton& figure, const char* dataName) const;
    Routine Co_Setup();
    void MakeGrid(float unitSize);
    Goals MakeBoxes(float unitSize);
    void CoverTouches(bool areCovered);

    Routine Co_SetProgress(float progress, float duration);
    Routine Co_Rise(float progress, float duration);
    void DrawWater(float progress);

    Routine Co_SetReward(int clearCount, Goals goals);
    Routine Co_OpenBox(Ref<PanelLevelUpReward> box);
    void SetRefreshReadyPopup();
    void ShowEventEndAction(std::function<void()> closeCallBak);
    void BeginEndTalk(PopupTalkBox& talkBox);
    void OnEndTalk();

    Routine Co_CheckTime();

    Ref<Image> IMG_water, IMG_grid;
    Ref<Label> TXT_event, TXT_time;
    Ref<RectTransform> RT_root, RT_flask, RT_gaugeBackground;
    Ref<Skeleton> lamp, flaskFx;
    Ref<ParticleSystem> fireParticle, waterParticle;

    float waterMinHeight = 0, waterMaxHeight = 0, waterWidth = 0;
    float current = 0;  // the share of the gauge that is drawn
    CoroutineStarter timer;
    int conditionVal = 0;
    std::vector<std::shared_ptr<ServerStatics::LevelupReward>> _missions;  // as in the table; the last one is the goal
    std::vector<Ref<PanelBase>> _hiddenPanels;                             // while Tamsin says goodbye
    bool _isProcessing = false;
    SimpleLoading::Hold _touchesWait;
};
