#pragma once

#include <string>
#include <vector>

#include "core/QORBehaviour.h"
#include "tools/uploader/AWSSettings.h"

namespace AWSUploader {

class AssetBundleUploader;

// The developers' scene "BundleUploader": what the storages are, what differs in them, and which bundles to upload.
class UploaderBench : public QORBehaviour {
public:
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    // The fields of one storage, in the order region, key id, secret, bucket and path.
    static AWSSettings Read(const std::vector<Ref<InputField>>& fields, bool isLive);

    void Compare(bool checkOnly);
    Routine Co_OfferDifferences();
    void Upload();

    Ref<AssetBundleUploader> _uploader;
    std::vector<Ref<InputField>> _devSettings, _liveSettings;
    Ref<InputField> _localPath, _platform, _bundles;
    Ref<Button> BTN_check, BTN_sync, BTN_upload;
};

}  // namespace AWSUploader
