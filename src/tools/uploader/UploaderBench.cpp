#include "tools/uploader/UploaderBench.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/interface/Button.h"
#include "engine/interface/InputField.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "tools/uploader/AssetBundleUploader.h"

namespace AWSUploader {

COMPONENT(UploaderBench);

void UploaderBench::Describe(Fields& field) {
    FIELDS(field, _uploader, _devSettings, _liveSettings, _localPath, _platform, _bundles, BTN_check, BTN_sync,
           BTN_upload);
}

void UploaderBench::OnButtonEvent(Button& button) {
    if (BTN_check == &button) Compare(true);
    if (BTN_sync == &button) Compare(false);
    if (BTN_upload == &button) Upload();
}

AWSSettings UploaderBench::Read(const std::vector<Ref<InputField>>& fields, bool isLive) {
    const auto text = [&](size_t place) { return fields.at(place)->GetText(); };
    return {.regionEndPoint = text(0),
            .secretAccessKey = text(2),
            .accessKeyId = text(1),
            .bucketName = text(3),
            .remotePath = text(4),
            .isLive = isLive};
}

// The live storage is left out when it has no bucket, so that development can be compared alone.
void UploaderBench::Compare(bool checkOnly) {
    std::vector<AWSSettings> storages;
    for (const AWSSettings& storage : {Read(_devSettings, false), Read(_liveSettings, true)}) {
        if (storage.bucketName.empty() && storage.isLive) continue;
        if (!storage.CheckEmptyValue(storage.isLive ? "Live" : "DEV")) return;
        storages.push_back(storage);
    }
    if (_uploader->IsBusy()) return Log::Warning("Wait until the uploader has ended");
    _uploader->InitSettings(_localPath->GetText());
    _uploader->Sync(_platform->GetText(), std::move(storages), checkOnly);
    StartRoutine(Co_OfferDifferences());
}

Routine UploaderBench::Co_OfferDifferences() {
    while (_uploader->IsBusy()) co_await NextFrame();
    std::vector<std::string> names;
    for (const auto& [bucket, found] : _uploader->Found())
        for (const auto* list : {&found.missing, &found.changed})
            for (const std::string& name : *list)
                if (std::ranges::count(names, name) == 0) names.push_back(name);
    Log::Info(Text::Format("{0} bundles are missing or have changed", int(names.size())));
    _bundles->SetText(Text::Join(names, " "));
}

void UploaderBench::Upload() {
    std::vector<std::string> names = Text::Split(_bundles->GetText(), ' ');
    std::erase(names, "");
    if (names.empty()) return Log::Warning("There is no bundle to upload");
    const auto onUploaded = WhileThere(*this, [this](bool isSuccess) {
        if (isSuccess) _bundles->SetText("");
    });
    _uploader->ApplyModifiedAssets(onUploaded, std::move(names));
}

}  // namespace AWSUploader
