#pragma once

#include <array>
#include <string>
#include <vector>

#include "ui/popup/QorPopup.h"

class Button;
class Image;
class Label;
class LayoutGroup;
class Skeleton;
namespace ServerStatics {
struct SettingCreator;
}

// The credits: a hand switches a television on, and on from page to page of the table setting_creator. They close by
// themselves after the last one.
class PopupCreator : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PrevClose() override;

private:
    static constexpr float SECONDS_A_PAGE = 2, SECONDS_BEFORE_CLOSING = 0.5f;

    struct Credit {
        Ref<GameObject> space;  // above it; the first has none
        Ref<Label> job, name;
    };

    Routine Co_Start();
    Routine Co_Play(Ref<Skeleton> skeleton, std::string animation);
    Routine Co_Click();  // ends when the finger is down
    void ShowPage(size_t index, const ServerStatics::SettingCreator& page);
    static void ShowCredit(const Credit& credit, const std::string& job, const std::string& name);
    void ClearScreen();

    std::array<Credit, 3> _credits;
    Ref<LayoutGroup> RT_CreatorGroup;
    Ref<Image> IMG_tv;
    std::vector<Ref<Sprite>> m_tv;  // by page; later pages have no picture
    Ref<Skeleton> spine_hand, spine_tv;
    Ref<Button> BTN_close;
    RoutineHandle _roll;
};
