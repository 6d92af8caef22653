// samples: content/scripts/*.lua content/scripts/lua/*.lua
#include "engine/scripts/Script.h"
#include "Harness.h"
#include "engine/scripts/ScriptRoutine.h"

void Read(std::string_view bytes) {
    Script script({.instructions = 2'000'000, .memory = 8u << 20});
    script.Register("game.echo",
                    [](const ScriptArguments& given) { return given.empty() ? ScriptValue() : given.front(); });
    (void)script.Run(bytes, "fuzz");
    auto routine = script.Start("f");
    for (int i = 0; i < 3; ++i) (void)routine.Resume({ScriptValue(i)});
}
