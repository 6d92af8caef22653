#pragma once

#include "core/QORBehaviour.h"

class InGame;

// Begins the stage when its scene is there, and begins it anew in the same scene.
class InGameLoader : public QORBehaviour {
public:
    void Init(bool isRestart);
    void GoToNextEveryoneTubeStage();

    void Describe(Fields& field) override;

protected:
    void Start() override { Init(false); }

private:
    void ClearScreen();
    void OnBuilt();
    bool HasRobotCleanerVideo() const;
    void PlayRobotCleanerVideo();

    Ref<InGame> _inGame;
};
