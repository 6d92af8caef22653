#pragma once

#include <functional>
#include <string>

#include "core/QORBehaviour.h"

class Animator;
class GaugeBar;
class Image;
class Label;
class Skeleton;

// The loading screen, and the one road from scene to scene: it covers the game, tidies up and loads the next scene.
// Whoever builds that scene calls Hiding when all is in place.
class LoadingManager : public QORBehaviour {
public:
    enum class ELoadingType {
        DAILY_PICTURE,      // a picture and a tip, around stages
        CENTER_TRANSITION,  // a dark screen on which the townsfolk walk
        SEASON_MOVE,        // a ride to another world, with a gauge
    };
    // Where a ride goes, numbered like GameConfig::EWorldInfo.
    enum class ESceneType { none = 0, world_1 = 1, world_2 = 2, summer_19 = 734, halloween_19 = 735 };
    using Callback = std::function<void()>;

    static LoadingManager& Instance();
    static void Initialize() { Instance(); }

    // Another call before the scene is there takes the place of this one.
    void LoadScene(std::string scene, ELoadingType type, Callback onLoaded = {}, bool loadWorldMapData = false,
                   bool skipAnim = false, ESceneType postNextScene = ESceneType::none);
    void MoveWorld(ESceneType destScene);  // offline it only says so
    void RestartInGame(Callback build);    // for a stage that begins anew in its own scene

    // Waits for the scene; calls both at once when the screen doesn't show.
    void Hiding(Callback onHidden = {}, Callback onHiding = {});

    bool IsShowing() const { return _isEnable; }
    bool IsCovering() const { return _isEnable && !_isPlayingAnimation; }  // nothing below is seen any more
    bool IsSceneLoading() const { return _isSceneLoading; }

    // The gauge of a ride. Without steps it is empty and shows only the message.
    void UpdateLoadingInfo(int step, int maxSteps, const std::string& message, std::function<void(float)> onSet = {});

    void Describe(Fields& field) override;
    bool OnAnimationCall(std::string_view operation, const std::string& text) override;
    std::vector<std::string> RequiredCalls(std::string_view state) const override;

private:
    void Enable(bool isEnable);
    void BeginChange(ELoadingType type);
    Routine Co_LoadScene(std::string scene, Callback onLoaded, bool loadWorldMapData, bool skipAnim);
    Routine Co_Restart(Callback build);
    Routine Co_Hide();
    static void ClosePopups();
    static void NoteFirstEntryOfTheDay(const std::string& scene);

    void Dress(bool skipAnim);
    void ShowPictureOfTheDay();
    void ShowRide();
    void HideFigures();
    void PlayState(bool covers);
    bool GoesToEventWorld() const;

    static inline Ref<LoadingManager> _instance;

    Ref<Animator> _animator;
    Ref<Image> IMG_BackGround, IMG_picture, IMG_ball;
    Ref<Label> _textDescription;
    Ref<GameObject> _walkingNooklings;
    Ref<Skeleton> _pipwickSpine, _spineBus, _spine_event;
    Ref<GaugeBar> _loadingBar;

    ELoadingType _curLoadingType = ELoadingType::DAILY_PICTURE;
    ESceneType _postNextScene = ESceneType::none;
    RoutineHandle _change, _hiding, _seasonSwitch;
    Callback _hideScenePreCallBack, _hideScenePostCallBack;
    bool _isEnable = false;
    bool _isSceneLoading = false;
    bool _isPlayingAnimation = false;  // the screen is still coming or going
};
