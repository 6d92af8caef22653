/*
 * Shows received bytes as a count of files, by spreading the finished and running batches evenly
 * over totalCount.
 */
#include "assets/download/DownloadProgress.h"

#include <algorithm>

#include "assets/download/WebRequestUnit.h"
#include "engine/interface/Label.h"
#include "locale/ProjectExtensions.h"
#include "ui/GaugeBar.h"

void DownloadProgress::UpdateUI(const std::vector<std::shared_ptr<WebRequestUnit>>& batch, GaugeBar& gauge,
                                const std::vector<Ref<Label>>& texts) {
    downloadByteSize = doneByteSize;
    for (const auto& transfer : batch) downloadByteSize += float(transfer->ReceivedBytes());

    // Sizes in the tables are rounded, so more than the total can arrive.
    const float files = totalByteSize > 0 ? std::min(downloadByteSize / totalByteSize, 1.0f) * float(totalCount) : 0;
    doneCount = int(files);
    // With 45 of 100 bytes and 10 files, files is 4.5: four are done, the fifth is current and
    // half full. At the end the limit keeps it at 10/10 with a full gauge, instead of 11.
    const int current = std::min(doneCount + 1, totalCount);
    const float part = current > 0 ? files - float(current - 1) : 0;

    gauge.SetGauge(part, false);
    const std::string line = Text::Format("{0} {1:N0}% ({2}/{3})", ProjectExtensions::Locale("ASSETBUNDLE_DOWNLOADING"),
                                          part * 100, current, totalCount);
    for (const auto& text : texts) text->SetText(line);
}
