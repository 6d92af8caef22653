/*
 * Times how a parsed template is turned into objects, 200 copies at a time under one parent. The
 * text is parsed once ahead of the loop, so the time is that of the copies and their parent.
 */
#include "Figure.h"
#include "engine/Engine.h"
#include "engine/templates/Template.h"

namespace {

constexpr std::string_view BLOCK = R"(
Block:  scale=1.02
  SpriteRenderer  color=#ffffff sortingOrder=2
  Animator
  Shadow:  pos=0,-6,1
    SpriteRenderer  color=#0004
  Face:
    SpriteRenderer
    Glow:  off
      SpriteRenderer
)";

void Make200Blocks(benchmark::State& state) {
    Engine::Reset();
    const auto made = Template::FromText("Block", BLOCK);
    for (auto _ : state) {
        const auto board = GameObject::Create("board");
        for (int i = 0; i < 200; ++i) made->Instantiate(board->transform);
        // Clearing away happens with the clock stopped. The frame after Destroy() belongs to it,
        // so that the blocks of one pass don't burden the next.
        state.PauseTiming();
        GameObject::Destroy(board);
        Engine::Frame(1.0 / 60, true);
        state.ResumeTiming();
    }
}

}  // namespace

BENCHMARK(Make200Blocks);
static const Figure MAKING_BLOCKS = Figure::AtMostMicroseconds("templates 200 blocks", "Make200Blocks", 2000);
