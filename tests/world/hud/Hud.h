#pragma once

#include "data/model/clocks/HeartSimulator.h"
#include "data/model/clocks/TimeSimulator.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/MessageBroker.h"
#include "sound/SoundManager.h"
#include "storage/LocalDataManager.h"
#include "ui/IndicatorUI.h"
#include "ui/QORBitmapFont.h"
#include "world/hud/MessageWorldMapUI.h"
#include "world/hud/WorldMapUI.h"
#include "world/script/StoryOnTheMap.h"

// A player of the local server, with running clocks. ShowMap brings them to the world map with its bars.
class Hud : public StoryOnTheMap {
protected:
    void ShowMap(const char* language = "en") {
        ServeWrittenStages();
        Start(true);
        LocalDataManager::Instance().Init(Model().user_id());
        Model().timeSimulator->Stop();
        Model().timeSimulator->Start();
        Model().heartSimulator->Start();
        UseTexts(language);
        OpenMap({{"bakery_tap", ""}});
        hud = map->worldMapUI();
        hud->SetWorldMapUIEnable(true);
        hud->SetWorldMapUI(true, true, false);
        Wait(0.6);
    }

    // By its name, or by a path that begins with one.
    Ref<GameObject> Part(const std::string& path) const {
        for (const auto& part : hud->gameObject->GetComponentsInChildren<RectTransform>(true))
            if (const Transform* found = part->transform->Find(path)) return found->gameObject;
        ADD_FAILURE() << "no " << path;
        return nullptr;
    }
    template <class T> Ref<T> Part(const std::string& path) const { return Part(path)->GetComponent<T>(); }
    bool IsOn(const std::string& path) const { return Part(path)->IsActive(); }
    std::string Digits(const std::string& path) const { return Part<QORBitmapFont>(path)->text(); }
    std::string StateOf(const std::string& path) const { return Part<Animator>(path)->StateName(); }

    void TapPart(const std::string& path) {
        Wait(0.6);  // since the last tap
        TapOn(*Part(path)->transform);
        Frames(3);
    }
    template <class Popup> static bool Opens() {
        return WaitUntil([] { return Cast<Popup>(Top()) && Top()->IsOpened() && !Top()->IsAnimating(); }, 3);
    }
    static bool Sounds(const char* clip) { return SoundManager::Instance().IsPlaying(clip, "sfx_ui"); }
    template <class Message> static void Tell(const Message& message) { MessageBroker::Publish(message); }

    Ref<WorldMapUI> hud;
};
