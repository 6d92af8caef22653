#pragma once

#include <memory>
#include <string>

#include "ui/popup/QorPopup.h"

class Button;
class Image;
class Label;
class RectTransform;
class SkinCollectTableView;
namespace EventHelper {
class SkinCollect;
}
namespace ServerStatics {
struct PermanentEvent;
}

// A feast's looks for the tree, on a tab for each of the two towns, and the player's points. A gauge shows how many are
// the player's; whoever has all of a town gets the last one as a present, there.
class PopupSkinCollect : public QorPopup {
public:
    void OnButtonEvent(Button& inButton) override;
    void Describe(Fields& field) override;

protected:
    virtual EventHelper::SkinCollect& Event() const = 0;
    virtual const std::type_info& Detail() const = 0;
    virtual std::string GaugeKey() const { return {}; }  // where the device remembers the gauge; "" for no gauge
    virtual bool LeadsToSecondTown() const { return true; }
    virtual void OnOver() {}  // the feast has ended while it was open

    void PrevOpen() override;
    void PostOpen() override;

    void TellThatItIsOver();

private:
    static constexpr float GAUGE_WIDTH = 560, GAUGE_HEIGHT = 22, SECONDS_TO_FILL = 0.5f;

    void ShowTab(int season);
    Routine Co_Timer();
    Routine Co_SetGage(int inSeason);
    void PresentFinalSkin(int inSeason);

    Ref<GameObject> OBJ_tab_s1_on, OBJ_tab_s2_on;
    Ref<Image> IMG_clear_gage_base, IMG_clear_gage_inner;
    Ref<Button> BTN_info, BTN_close, BTN_tab_s1, BTN_tab_s2;
    Ref<Label> TXT_remainTime, TXT_title, TXT_tab_s1_off, TXT_tab_s2_off, TXT_tab_s1_on, TXT_tab_s2_on, TXT_allclear,
        TXT_pumpkin_count;
    Ref<RectTransform> RT_gage;
    Ref<SkinCollectTableView> _tableView;

    std::shared_ptr<ServerStatics::PermanentEvent> e;  // null when it was opened after the feast
    bool iniStatus = false;                            // the tab has looks
    RoutineHandle _gauge;
};

class PopupSpring : public PopupSkinCollect {
    EventHelper::SkinCollect& Event() const override;
    const std::type_info& Detail() const override;
    std::string GaugeKey() const override { return "SPRING_2019_CLEAR_GAGE"; }
};

class PopupChristmas : public PopupSkinCollect {
    EventHelper::SkinCollect& Event() const override;
    const std::type_info& Detail() const override;
    std::string GaugeKey() const override { return "CHRISTMAS_CLEAR_GAGE"; }
};

// What the second town sells is only seen there.
class PopupHalloween : public PopupSkinCollect {
    EventHelper::SkinCollect& Event() const override;
    const std::type_info& Detail() const override;
    bool LeadsToSecondTown() const override { return false; }
    void OnOver() override;
    Routine Co_AwaitBeingAlone();
};
