#pragma once

#include <string>

#include "core/QORBehaviour.h"
#include "engine/values/OrderedMap.h"
#include "ui/IndicatorText.h"

class Animator;
class Image;
class Label;
class RectTransform;
class Skeleton;

// What a toast's text can name: "[user_name]" and so on. The values may be text keys.
enum class IndicatorParam { user_name, item_name, item_count, user_count, title, desc };

// The toast: one short line that somebody says and that goes by itself. A new one takes the place of the last.
//
//   IndicatorUI::Show(IndicatorText::INDICATOR_SEND_HEART, {{IndicatorParam::user_name, friend.name}}, 0.75f);
class IndicatorUI : public QORBehaviour {
public:
    using Values = OrderedMap<IndicatorParam, std::string>;

    static void CreateInstance();  // once, at the start of the game
    // The shift is upwards, for a scene that has something to say where toasts appear. A popup on top has its own say,
    // but not for what is told between two pages.
    static constexpr float TO_LOWER_EDGE = -508;
    static void Show(IndicatorText key, const Values& param = {}, float seconds = 0.75f, float shift = 0);
    static void Show(std::string text, const Values& param = {}, float seconds = 0.75f, float shift = 0);

    void Describe(Fields& field) override;
    bool OnAnimationCall(std::string_view operation, const std::string& text) override;
    std::vector<std::string> RequiredCalls(std::string_view state) const override;

protected:
    void Awake() override;

private:
    void Say(const std::string& text, float seconds, float shift);
    void OnSpeakerAnimationPlay();
    void OnWait();
    Routine Co_Wait();

    static constexpr float MARGINS = 115, HEIGHT = 75;  // of the bubble around the text

    Ref<Label> TXT_content;
    Ref<Image> IMG_icon;
    Ref<RectTransform> RT_base;
    Ref<Animator> _animator;
    Ref<Skeleton> _speaker;
    float _waitingSec = 0;

    static inline Ref<IndicatorUI> _instance;
};
