/*
 * Puts the sharing screens on show on the map: the recorder by switching on its object, the viewer
 * by way of a real capture whose file it then displays.
 */
#include "engine/files/Files.h"
#include "gallery/Exhibit.h"
#include "share/GIFRecordUI.h"
#include "share/HvnGifManager.h"
#include "share/PopupGIFViewer.h"

namespace {

void OpenRecorder() { GameObject::FindComponent<GIFRecordUI>(true)->gameObject->SetActive(true); }

void ShowRecording() {
    // The viewer opens from the callback since the path of the GIF is known only there; the second
    // string is ignored.
    HvnGifManager::Instance().Capture(0.5f, [](const std::string& gifPath, const std::string&) {
        using enum PopupGIFViewer::EParam;
        Visitor::Show<PopupGIFViewer>({{S_FILE_PATH, gifPath}, {S_HASH_TAG, std::string("#SweetKitchen")}});
    });
}

const bool hasSharing = Exhibit::Add(ERoom::MAP, {
                                                     Exhibit::Panel<GIFRecordUI>("", OpenRecorder),
                                                     Exhibit::Popup<PopupGIFViewer>(ShowRecording),
                                                 });

}  // namespace
