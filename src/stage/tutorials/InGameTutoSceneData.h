#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/Math.h"
#include "puzzle/cycle/hints/HintInfo.h"
#include "stage/tutorials/EIngameTutoStatus.h"

// What a scene of a tutorial is made of. An index is a cell of the board or one of InGameTutorialUIMask.

struct InGameTutoPunchInfoData {  // a hole in the darkness
    int index = 0;
    int width = 0, height = 0;  // board units
};

struct InGameTutoBlockPunchScale {  // a block that pulses
    int index = 0;
    float scale = 0;  // added at the peak
};

enum class EInGameTutoBubblePosType { NORMAL, LEFT_BOTTOM, RIGHT_BOTTOM };

struct InGameTutoNormalBubbleData {
    EInGameTutoBubblePosType posType = EInGameTutoBubblePosType::NORMAL;  // what its position counts from
    Vector2 pos, size;
    Vector2 textSize;  // zero for nearly all of the bubble
    std::string textId, soundId;
    float delayOpen = 0;  // seconds
    bool showNextIcon = false, showTail = false, flipTail = false;
};

enum class InGameTutoSpecialBubbleType {
    TEXT_AND_IMAGE_VERTICAL = 0,
    TEXT_AND_IMAGE_HORIZONTAL = 1,  // shows nothing
    CLEANER_TUTO_CHECK_AGAIN = 6,
};

struct InGameTutoSpecialBubbleData : InGameTutoNormalBubbleData {
    InGameTutoSpecialBubbleType type = InGameTutoSpecialBubbleType::TEXT_AND_IMAGE_VERTICAL;
    std::vector<int> imageIds;  // numbered like goals
};

enum class EInGameTutoCharacterType { FROM_ASSET_BUNDLE = -1, TOBBLE, PIBBO, QUENBY, TAMSIN, TAMSIN_CHEMISTRY, WENDEL };

struct InGameTutoCharacterData {
    EInGameTutoCharacterType type = EInGameTutoCharacterType::TOBBLE;
    std::string url, name;  // the id of a bundle, and a skeleton in it
    std::string label;      // the animation
    bool loop = true, flipX = false;
    std::string align;           // "left", "right", or else the middle
    Vector2 hidePos, normalPos;  // zero for the usual ones

    bool IsInAssetBundle() const { return type == EInGameTutoCharacterType::FROM_ASSET_BUNDLE; }
};

struct InGameTutoFingerData {
    int index = 0;
    std::string label;  // the animation
};

struct InGameTutoImagePopupData {  // a page of PopupInGameImageTuto
    static constexpr int WITH_PICTURE = 0, WITHOUT_PICTURE = 1;

    int type = WITH_PICTURE;
    std::string titleId, imagePath, buttonTextId, descTextId;
};

struct InGameTutoSceneData {
    static constexpr int EVERY_CELL = -1;  // as the only touchable index, it stands for all cells

    // What it shows.
    bool dimmedRequired = false;     // without it there are no holes either
    bool isConnectedDimmed = false;  // the darkness of the scene before stays as it is
    std::vector<InGameTutoPunchInfoData> punchInfos;
    std::vector<InGameTutoBlockPunchScale> blockPunchScale;
    std::optional<HintInfo> hintInfo;
    std::optional<InGameTutoNormalBubbleData> normalBubble;
    std::optional<InGameTutoSpecialBubbleData> specialBubble;
    std::optional<InGameTutoImagePopupData> imagePopupData;
    std::optional<InGameTutoCharacterData> characterData;
    std::optional<InGameTutoFingerData> fingerData;
    std::vector<int> predefinedProcess;  // InGameTutoPredefinedProcessor::EPredefinedProcess

    // What the player may do, and what ends it.
    std::vector<int> touchableIndice;
    std::vector<int> swappedIndice;
    std::vector<int> sceneTransitionTriggers;  // EIngameTutoStatus
    float delay = 0;                           // seconds after which it goes on by itself; 0 for never
    float transitionLockingTime = 0;           // seconds before which nothing ends it
    bool autoClose = false;                    // it ends the tutorial as soon as it is set up

    bool IsTouchable(int index) const;
    bool WaitsFor(EIngameTutoStatus status) const;
    bool WaitsForSwap() const;
    bool IsInfoPopupScene() const { return imagePopupData.has_value(); }

    void MoveCells(const std::map<int, int>& places);  // what it asks for lies elsewhere now; at -1 nowhere
};
