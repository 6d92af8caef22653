#include "Harness.h"

#include <unistd.h>

#include <cstdint>
#include <cstdlib>
#include <iostream>

#include "engine/DrivenDate.h"
#include "engine/Engine.h"
#include "engine/files/Files.h"
#include "engine/values/Random.h"

static constexpr int RUNS_BEFORE_RESET = 200;

void Demand(bool isTrue, std::string_view what) {
    if (isTrue) return;
    std::cerr << "Not so: " << what << "\n";
    std::abort();
}

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    const std::string folder = "build/fuzz/run/" + std::to_string(getpid());
    Files::UseContentFolders({"content", "build/content"});
    Files::UseSaveFolder(folder + "/save");
    Files::UseTemporaryFolder(folder + "/temporary");
    DrivenDate::Start(DrivenDate::UsualStart());
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t count) {
    static int runs = 0;
    if (runs++ % RUNS_BEFORE_RESET == 0) Engine::Reset();
    Random::Seed(1);
    const Log::Recorder complaints;  // keeps them off the screen
    Read({reinterpret_cast<const char*>(bytes), count});
    return 0;
}
