#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/objects/Object.h"
#include "engine/values/OrderedMap.h"

class Image;
namespace ServerStatics {
struct Notice;
}

// The sign on the settings button, while the settings hold a notice that the player hasn't seen. Each player has a
// file of the notices that they have; those of their first visit count as seen.
class SettingIconController : public Object {
public:
    void Init(Ref<Image> inNewImage);  // looks at the notices the first time only
    bool UpdateLocalData();            // the player has seen them; true when one of them was new
    bool IsDisplayedNewImageByNotice() const { return _newImageByNotice; }

    static std::string GetLocalFilePath(const std::string& userId);

private:
    static constexpr int DAYS_FOR_LOCAL_DATA_REMOVAL = 30;  // after a notice's end

    bool CheckNoticeData();
    bool LoadLocalData();
    void RemoveOldNoticeData();
    bool HasNewNotice() const;
    void SaveAllNoticeData();
    void SaveLocalFile() const;

    Ref<Image> _imgNew;
    std::vector<std::shared_ptr<ServerStatics::Notice>> _noticeList;  // as they were at the check
    std::optional<OrderedMap<std::string, std::string>> _seen;        // the end of each, by its content
    bool _inited = false, _newImageByNotice = false;
};
