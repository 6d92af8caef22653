#pragma once

#include <functional>
#include <string>

#include "core/QORBehaviour.h"

class StreamingVideo;

// The scene "Intro": a new player sees the opening film, and goes from there straight into their stage.
class IntroManager : public QORBehaviour {
protected:
    void Start() override;

private:
    Routine Co_UncoverFilm();
    void OnNextScene();
    void ShowPopupPuzzle();
    Routine Co_TryToStartGame(std::string stageId);

    Ref<StreamingVideo> _video;
};
