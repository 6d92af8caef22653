#pragma once

#include "world/hud/WorldMapUI.h"

class StartInGameButtons;

// The lower right corner of the world map: the button to the next stage and, above it, those of the two rankings.
class WorldMapBottomRightUI : public QORBehaviour {
public:
    void Init();

    void UpdateStartStageButton();
    void UpdateNewStageIcon(int inEpId, bool inVisible);
    void ChangeGameStartSkin(WorldMapUI::E_START_BT_SKIN skin);
    WorldMapUI::E_START_BT_SKIN GetStartBtSkinName() const;

    // With an event's row the button counts down to its end, and goes when its rewards can't be collected any more.
    void CheckHighLevel(bool bShow, const ServerStatics::PermanentEvent* e);
    void CheckEveryoneTube(bool bShow, const ServerStatics::PermanentEvent* e);

    void Describe(Fields& field) override;

private:
    struct RankingButton {
        Ref<Button> button;
        Ref<Skeleton> picture;
        Ref<Label> time;
        CoroutineStarter timer;
        Ref<GameObject> sign = {};  // its result waits for a tap; null where the map shows it by itself
    };

    void Check(RankingButton& ranking, bool bShow, const ServerStatics::PermanentEvent* e, int eventId);

    Ref<StartInGameButtons> _startInGameButtons;
    RankingButton _highLevel, _everyone;
};
