#pragma once

#include "world/hud/WorldMapUI.h"

// The look of the big button that leads to the next stage. Its taps are WorldMapUI's.
class StartInGameButtons : public QORBehaviour {
public:
    using ESkin = WorldMapUI::E_START_BT_SKIN;

    // A hand points at it until the player has gone on.
    struct MessageHand {
        bool isShown;
    };

    void UpdateButtons();
    void UpdateNewIcon(int inEpId, bool inVisible);  // all worlds share one road of stages, and one sign

    void ChangeGameStartSkin(ESkin skin);  // ALL_CLEAR stays for as long as no stage is left
    ESkin GetStartBtSkinName() const;

    // Plays "idle1", and now and then "idle2", for ever.
    static void Idle(Skeleton& picture, const char* first = "idle1");

    void Describe(Fields& field) override;

protected:
    void Awake() override;

private:
    static constexpr int FIDGET_PERCENT = 21;

    Ref<Skeleton> _spine_gameStart;
    Ref<Label> _stageIdx;
    Ref<GameObject> _newStageIcon, _hand;
};
