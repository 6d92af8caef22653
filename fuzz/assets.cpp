// The assets of a bundle whose sums are right.
// samples: content/Prefabs/UI/Common/*.template content/characters/* content/animations/* content/materials/*
#include "Harness.h"
#include "engine/files/Archive.h"
#include "engine/files/Bundle.h"

void Read(std::string_view bytes) {
    for (const char* kind : {"template", "skeleton", "animation states", "material"}) {
        const auto packed = Archive::Pack({{kind, "one", std::string(bytes)}});
        const auto bundle = Bundle::FromBytes(packed.value());
        bundle->LoadEverything();
        bundle->Close(true);
    }
}
