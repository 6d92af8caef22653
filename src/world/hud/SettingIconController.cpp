#include "world/hud/SettingIconController.h"

#include <algorithm>

#include "core/files/FileIOExtension.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "data/statics/messages/Notice.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/interface/Image.h"
#include "storage/FileMap.h"
#include "storage/KeySettings.h"

static std::string NoticePassPhrase() { return KeySettings::Get("SEEN_NOTICES"); }

std::string SettingIconController::GetLocalFilePath(const std::string& userId) {
    return Files::SaveFolder() + "/" + Crypto::Md5Hex(NoticePassPhrase() + userId);
}

void SettingIconController::Init(Ref<Image> inNewImage) {
    _imgNew = inNewImage;
    if (!std::exchange(_inited, true)) _newImageByNotice = CheckNoticeData();
    if (_newImageByNotice) _imgNew->gameObject->SetActive(true);
}

bool SettingIconController::CheckNoticeData() {
    for (const auto& [id, notice] : Statics::Instance().notice)
        if (notice->CheckEvent(ServerStatics::Notice::E_NOTICE_TYPE::setting)) _noticeList.push_back(notice);
    if (_noticeList.empty() || !LoadLocalData()) return false;
    RemoveOldNoticeData();
    return HasNewNotice();
}

bool SettingIconController::LoadLocalData() {
    const std::string user = ServerModel::Instance().user_id();
    if (user.empty()) return false;
    const auto file = FileIOExtension::LoadFromFile<FileMap>(GetLocalFilePath(user), NoticePassPhrase());
    _seen = file.value_or(FileMap()).GetDictionary<std::string>();
    if (!file) SaveAllNoticeData();
    return file.has_value();
}

// One whose end is no date stays: it would be announced again and again otherwise.
void SettingIconController::RemoveOldNoticeData() {
    const DateTime now = TimeManager::GetUtcNow() + (DateTime::Now() - DateTime::UtcNow());
    std::vector<std::string> stale;
    for (const auto& [content, end] : *_seen)
        if (const auto date = DateTime::Parse(end); date && (now - *date).TotalDays() > DAYS_FOR_LOCAL_DATA_REMOVAL)
            stale.push_back(content);
    for (const std::string& content : stale) _seen->Remove(content);
    if (!stale.empty()) SaveLocalFile();
}

bool SettingIconController::HasNewNotice() const {
    return std::ranges::any_of(_noticeList, [this](const auto& notice) { return !_seen->Has(notice->content); });
}

bool SettingIconController::UpdateLocalData() {
    if (!_seen) return false;
    const bool hadNew = HasNewNotice();
    if (hadNew) SaveAllNoticeData();
    _newImageByNotice = false;
    _imgNew->gameObject->SetActive(false);
    return hadNew;
}

void SettingIconController::SaveAllNoticeData() {
    for (const auto& notice : _noticeList)
        if (!_seen->Has(notice->content)) _seen->Set(notice->content, notice->end);
    SaveLocalFile();
}

void SettingIconController::SaveLocalFile() const {
    const std::string user = ServerModel::Instance().user_id();
    if (user.empty()) return;
    FileMap file;
    file.SetDictionary(*_seen);
    FileIOExtension::SaveAsFile(file, GetLocalFilePath(user), NoticePassPhrase());
}
