#pragma once

#include <memory>
#include <string>
#include <vector>

#include "ui/popup/QorPopup.h"

class Canvas;
class Image;
class Label;
class ParticleSystem;
class RectTransform;
namespace ServerDatas {
struct Coffee;
}

// The coffee that was just made, or all of them, with the pictures in their milk and the points that they brought.
class PopupCoffeeCaveReward : public QorPopup {
public:
    enum class EParam { one_shot };  // a bool: a single coffee

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    void ShowOne();
    void ShowAll();
    // Its picture in the milk: one of those that its kind can have. The name is a text key, too.
    static std::string ArtOf(const ServerDatas::Coffee& coffee, const char* prefix);

    Ref<Canvas> OBJ_canvas;
    Ref<Image> IMG_reward;  // also what the pictures of several are copied from
    Ref<Label> TXT_rewardName, TXT_score;
    Ref<RectTransform> RT_upperLayout, RT_lowerLayout;
    std::vector<Ref<ParticleSystem>> m_particles;
};
