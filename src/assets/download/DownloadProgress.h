#pragma once

#include <memory>
#include <vector>

#include "engine/objects/Object.h"

class GaugeBar;
class Label;
class WebRequestUnit;

// How far a run of downloads has come, over all its batches. The player sees it as files of equal size.
struct DownloadProgress {
    float totalByteSize = 0;
    float downloadByteSize = 0;  // received so far
    float doneByteSize = 0;      // received by the batches that are over
    int totalCount = 0;
    int doneCount = 0;

    void AddTotalSize(float bytes) { totalByteSize += bytes; }
    void AddTotalCount(int count) { totalCount += count; }

    // The gauge fills once for each file; the texts read "Downloading 50% (5/10)".
    void UpdateUI(const std::vector<std::shared_ptr<WebRequestUnit>>& batch, GaugeBar& gauge,
                  const std::vector<Ref<Label>>& texts);
};
