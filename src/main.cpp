#include <unistd.h>

#include <iostream>
#include <random>

#include "app/StartOptions.h"
#include "data/statics/LocaleUrl.h"
#include "engine/Engine.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Files.h"
#include "engine/files/Resources.h"
#include "engine/objects/Scene.h"
#include "engine/sound/AudioDevice.h"
#include "engine/values/Random.h"

// A game without a window is always a new one, and leaves the player's progress alone.
static const std::string& HeadlessFolder() {
    static const std::string folder = Files::TemporaryFolder() + "/headless-" + std::to_string(getpid());
    return folder;
}

int main(int argc, char** argv) {
    std::string error;
    const auto understood = StartOptions::Read({argv + 1, argv + argc}, error);
    if (!understood) {
        std::cerr << error << "\n" << StartOptions::Help();
        return 2;
    }
    const StartOptions& options = StartOptions::Given() = *understood;
    if (options.help) {
        std::cout << StartOptions::Help();
        return 0;
    }

    if (!Screen::Open({"Sweet Kitchen", options.width, options.height, options.headless})) return 1;
    if (options.headless) Files::UseSaveFolder(HeadlessFolder());
    else AudioDevice::Open();
    Random::Seed(options.seed ? options.seed : std::random_device()());
    ServerStatics::LocaleUrl::s_locale =
        Json::Parse(Resources::Text("statics/en"));  // until the player's own are there
    Scene::Load(options.scene.empty() ? "WorldMap" : options.scene);
    int exitCode = Engine::Run(options.frames, options.headless);

    if (!options.shot.empty() && !Screen::SavePicture(options.shot)) {
        std::cerr << "Can't write " << options.shot << "\n";
        exitCode = 1;
    }
    Engine::Reset();
    AudioDevice::Close();
    Screen::Close();
    if (options.headless) Files::RemoveFolder(HeadlessFolder());
    return exitCode;
}
