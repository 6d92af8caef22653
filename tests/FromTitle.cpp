#include "FromTitle.h"

#include <cstdlib>

#include "app/LoadingManager.h"
#include "core/ResourceName.h"
#include "data/model/ServerModel.h"
#include "data/statics/LocaleUrl.h"
#include "engine/Engine.h"
#include "engine/interface/Label.h"
#include "engine/objects/GameObject.h"
#include "engine/objects/Scene.h"
#include "server/Server.h"

FromTitle::FromTitle() : _earlierLocale(std::getenv("LC_ALL") ? std::getenv("LC_ALL") : "") {
    UseDeviceLanguage("en_US");
    ServeWrittenStages();
}

FromTitle::~FromTitle() {
    ServerModel::FinishSaving();
    setenv("LC_ALL", _earlierLocale.c_str(), 1);
}

void FromTitle::UseDeviceLanguage(const std::string& locale) { setenv("LC_ALL", (locale + ".UTF-8").c_str(), 1); }

void FromTitle::Launch() {
    ServerModel::FinishSaving();
    Engine::Reset();
    ServerStatics::LocaleUrl::s_locale = Json();
    Scene::Load(ResourceName::SCENE_TITLE);
    Frames(1);
}

void FromTitle::StartGame() {
    Launch();
    ASSERT_TRUE(ComesThrough()) << "The title stays at \"" << TitleStatus() << "\"";
}

// The second start uploads the progress, as it does that of a player who was offline.
void FromTitle::StartInLobby(int nextStage) {
    StartGame();
    Server::Instance().stage_info_set({}, nextStage, 1, false, false);
    StartGame();
    ASSERT_EQ(Scene::Active().Name(), ResourceName::SCENE_WORLDMAP);
}

bool FromTitle::ComesThrough() {
    return WaitUntil(
        [] { return Scene::Active().Name() != ResourceName::SCENE_TITLE && !LoadingManager::Instance().IsShowing(); },
        60);
}

bool FromTitle::Reaches(const std::string& scene, double longestSeconds) {
    return WaitUntil([&] { return Scene::Active().Name() == scene && !LoadingManager::Instance().IsShowing(); },
                     longestSeconds);
}

std::string FromTitle::TitleStatus() {
    const auto status = GameObject::Find("Status");
    return status ? status->GetComponent<Label>()->GetText() : "";
}
