#pragma once

#include <string>
#include <vector>

#include "world/talk/PopupTalkBox.h"

class Image;
class Skeleton;

// The people and pictures behind the talk box. From line to line they enter, move, dim and leave.
class TalkPortraits : public Component {
public:
    static constexpr int MAX_CHARACTER_POSITION_COUNT = 10;
    static bool IsLeft(int positionIndex) { return positionIndex < MAX_CHARACTER_POSITION_COUNT / 2; }

    // Whatever is not named leaves. Gives the seconds until everything stands.
    double Show(const PopupTalkBox::Characters& characters, const PopupTalkBox::Backgrounds& backgrounds);
    Ref<RectTransform> Anchor(int positionIndex) const;

    void Describe(Fields& field) override;

protected:
    void Update() override;

private:
    using EDirection = PopupTalkBox::EDirection;
    static constexpr float CHARACTER_INIT_POSITION_VALUE = -300;  // from where portraits rise
    static constexpr float NO_FOCUS_SCALE = 0.8f, FIGURE_SCALE = 2.4f;
    static constexpr float FOCUSING_TIME = 0.5f, RISE_SECONDS = 0.3f, SCALE_SECONDS = 0.2f, SLIDE_SECONDS = 0.5f;
    static constexpr int DEFAULT_CHARACTER_SORTING_ORDER = 1, FOCUSING_CHARACTER_SORTING_ORDER = 15;

    struct Portrait {
        Ref<RectTransform> frame;
        Ref<Skeleton> figure;
        int positionIndex = 0;
        bool isFocused = false;
        float sinceFocus = FOCUSING_TIME;  // seconds
    };

    double SetCharacter(const PopupTalkBox::CharacterInfo& wanted);
    double CreateCharacter(const PopupTalkBox::CharacterInfo& wanted, double delay);
    double RemoveCharacter(const std::string& name);
    void Pose(Portrait& portrait, const PopupTalkBox::CharacterInfo& wanted);
    static void Tint(Portrait& portrait, float seconds);

    double SetCharacterBG(const PopupTalkBox::CharacterBGInfo& wanted);
    void CreateCharacterBG(EDirection direction, const std::string& spriteName);
    double RemoveCharacterBG(EDirection direction);

    std::vector<Ref<RectTransform>> _characterPositions;
    std::vector<Ref<Image>> _characterBGs;                  // by EDirection
    std::vector<Ref<RectTransform>> _characterBGPositions;  // from where they slide to the middle

    OrderedMap<std::string, Portrait> _shown;
    OrderedMap<EDirection, std::string> _shownPictures;
};
