// samples: build/content/cdn/bundles/*.bundle
#include "engine/files/Bundle.h"
#include "Harness.h"

void Read(std::string_view bytes) {
    const auto bundle = Bundle::FromBytes(std::string(bytes));
    if (!bundle) return;
    bundle->LoadEverything();
    bundle->Close(true);
}
