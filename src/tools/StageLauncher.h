#pragma once

#include "core/QORBehaviour.h"

// Starts the stage that the command line names, without the title's steps: it only logs in and downloads. The world map
// needs more than that, so the way out of the stage goes on to the title.
class StageLauncher : public QORBehaviour {
public:
    static constexpr const char* SCENE = "StageLauncher";

    bool IsReady() const { return _isReady; }  // logged in, with all downloads

protected:
    void Start() override;
    void Update() override;

private:
    void DownloadContent();
    void StartStage();

    bool _isReady = false;
};
