#pragma once

#include <functional>
#include <string>

#include "engine/objects/Component.h"

class Animator;
class Image;
class Label;
namespace ServerStatics {
struct Mission;
}

// The picture and name of a new mission on the line of NextMissionUI. It ends a second after it has stopped swinging.
class NextMissionPanel : public Component {
public:
    void Begin(std::function<void()> inCallback, const ServerStatics::Mission& mission);  // calls back when it ends
    void Arrive();
    void End();  // once
    bool CheckMissionId(const std::string& inMissionId) const { return _missionId == inMissionId; }

    bool OnAnimationCall(std::string_view operation, const std::string& text) override;
    std::vector<std::string> RequiredCalls(std::string_view state) const override;
    void Describe(Fields& field) override;

private:
    static constexpr double DURATION = 1;  // seconds

    Ref<Animator> _animator;
    Ref<Image> _icon;
    Ref<Label> _textDesc;
    std::function<void()> _callback;
    std::string _missionId;
    bool _ended = false;
};
