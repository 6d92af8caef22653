#include "engine/files/TextAsset.h"

#include "engine/files/Resources.h"

static Owned<Asset> ReadDocument(std::string_view, std::string bytes) {
    auto document = MakeOwned<TextAsset>();
    document->text = std::move(bytes);
    return document;
}

[[maybe_unused]] static const bool loadsDocuments =
    Resources::AddLoader<TextAsset>("document", {".json"}, ReadDocument);
