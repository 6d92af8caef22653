#pragma once

#include <functional>

#include "core/QORBehaviour.h"
#include "engine/SingleValue.h"

class InGameBGPainter;
class InGameUI;
class LayerHandler;

// Builds the stage of its scene step by step and opens it: the camera comes closer, the blocks fade in, and the first
// move may be made. A restart and the next level of a tube run are built in the same scene.
class InGame : public QORBehaviour {
public:
    static constexpr const char* GAME_OBJ_NAME = "InGame";

    static inline SingleValue<bool> isInitialized{false};  // built, and the blocks are there
    static inline SingleValue<bool> IsGamePlaying{false};  // from the start of the build until the attempt is over

    void Init(std::function<void()> onBuilt, bool isRestart);
    void Process();  // opens the stage that was built
    void LoadNextEveryoneTubeLevel();
    void Clear();  // ends what the build or the opening still has to do

    const Ref<::InGameUI>& InGameUI() const { return _inGameUI; }

    void Describe(Fields& field) override;

protected:
    void OnDestroy() override { Clear(); }

private:
    static constexpr float SECONDS_BEFORE_TUBE_FAIL = 1;

    Routine Co_Init(std::function<void()> onBuilt, bool isRestart);
    Routine Co_Build(bool isRestart);
    Routine Co_LoadNextEveryoneTubeLevel();
    bool InGameBgChangeRequired(bool isRestart) const;
    void PaintBackground();
    void PlayInGameBGM();

    // The opening, in this order.
    void DisplayInGame();
    void DisplayInitialMotions();
    void CheckTutorial();
    void ShowTutorial();
    void OnTutorialCompleted();
    void LetPlay();  // the board and the buttons take touches

    Ref<LayerHandler> _layerHandler;
    Ref<::InGameUI> _inGameUI;
    Ref<InGameBGPainter> _bgPainter;
};
