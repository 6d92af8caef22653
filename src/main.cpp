#include <SDL.h>
#include <SDL_image.h>

#include <iostream>

#include "app/StartOptions.h"

static bool PlayerLeaves() {
    for (SDL_Event event; SDL_PollEvent(&event);)
        if (event.type == SDL_QUIT) return true;
    return false;
}

static bool SaveShot(SDL_Renderer* renderer, const StartOptions& options) {
    SDL_Surface* picture =
        SDL_CreateRGBSurfaceWithFormat(0, options.width, options.height, 32, SDL_PIXELFORMAT_ARGB8888);
    const bool saved = SDL_RenderReadPixels(renderer, nullptr, picture->format->format, picture->pixels,
                                            picture->pitch) == 0 &&
                       IMG_SavePNG(picture, options.shot.c_str()) == 0;
    SDL_FreeSurface(picture);
    return saved;
}

int main(int argc, char** argv) {
    std::string error;
    const auto options = StartOptions::Read({argv + 1, argv + argc}, error);
    if (!options) {
        std::cerr << error << "\n" << StartOptions::Help();
        return 2;
    }
    if (options->help) {
        std::cout << StartOptions::Help();
        return 0;
    }

    if (options->headless) {
        SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
        SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    }
    SDL_Window* window = nullptr;
    SDL_Renderer* renderer = nullptr;
    if (SDL_Init(SDL_INIT_VIDEO) != 0 ||
        SDL_CreateWindowAndRenderer(options->width, options->height, 0, &window, &renderer) != 0) {
        std::cerr << "No window: " << SDL_GetError() << "\n";
        return 1;
    }

    for (int frame = 1; !PlayerLeaves(); ++frame) {
        SDL_SetRenderDrawColor(renderer, 40, 44, 72, 255);
        SDL_RenderClear(renderer);
        if (frame == options->frames) break;
        SDL_RenderPresent(renderer);
        SDL_Delay(1000 / 60);
    }
    const bool done = options->shot.empty() || SaveShot(renderer, *options);
    if (!done) std::cerr << "No picture: " << SDL_GetError() << "\n";

    SDL_DestroyRenderer(renderer);
    SDL_DestroyWindow(window);
    SDL_Quit();
    return done ? 0 : 1;
}
