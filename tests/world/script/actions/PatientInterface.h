#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/objects/Component.h"
#include "engine/objects/GameObject.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Parameters.h"
#include "engine/values/Text.h"
#include "ui/popup/PopupManager.h"
#include "world/WorldMapManager.h"
#include "world/hud/MessageWorldMapUI.h"
#include "world/hud/WorldMapUI.h"
#include "world/talk/PopupTalkBox.h"

// Takes the place of the map's interface and of the player in front of it: notes what the story asks for, answers a
// second later, and reads every line of talk.
class PatientInterface : public Component {
public:
    static Ref<PatientInterface> Install() { return GameObject::Create("Interface")->AddComponent<PatientInterface>(); }

    std::vector<std::string> asked;
    std::string chosenSkin;
    bool answers = true;

protected:
    void Awake() override {
        using namespace MessageWorldMapUI;
        Hear<MessageFadeInOut>([this](auto& fade) {
            Note(Text::Format("fade {0} {1}", fade.FadeIn ? "in" : "out", fade.Time), fade.Callback, fade.Time);
        });
        Hear<MessageShowPicture>([this](auto& picture) {
            Note("picture " + picture.PictureName + " " + Text::Join(picture.TouchAlerts, "|"), picture.Callback);
        });
        Hear<MessageHidePicture>([this](auto&) { Note("hide picture"); });
        Hear<MessagePlayToWaitAMinute>([this](auto& wait) { Note("wait", wait.Callback); });
        Hear<MessagePlaySkinSelection>([this](auto& choice) {
            Note((choice.IsMissionMode ? "choose " : "browse ") + choice.GroupId,
                 [=, this] { choice.Callback(chosenSkin); });
        });
        Hear<MessageSubtitleReward>(
            [this](auto& reward) { Note("reward " + reward.MissonId, [=] { reward.Callback({}); }); });
        Hear<MessageBeginNextMissionPanel>(
            [this](auto& panel) { Note(Text::Format("announce {0} {1}", panel.MissionId, panel.Duration)); });
        Hear<MessageEndNextMissionPanel>([this](auto& panel) { Note("announced " + panel.MissionId); });
        Hear<MessageShowNormalMissionList>([this](auto&) { Note("missions"); });
        Hear<MessageStartPuzzle>([this](auto&) { Note("stage"); });
    }

    void Update() override {
        if (const auto box = PopupManager::Instance().GetPopup<PopupTalkBox>(); box && box->IsReady())
            box->OnNextBtnClicked();
    }

private:
    template <class Message> void Hear(std::function<void(const Message&)> receive) {
        MessageBroker::Unsubscribe<Message>(*WorldMapManager::Instance()->worldMapUI());
        MessageBroker::Subscribe<Message>(*this, receive);
    }

    void Note(const std::string& request, std::function<void()> answer = {}, double seconds = 1) {
        asked.push_back(request);
        if (answer && answers) Invoke(seconds, answer);
    }
};
