#pragma once

#include "device/push/VellicorFcmHandler.h"
#include "engine/Single.h"

namespace QorFcm {

// Asks the maker's push plugin for the device's token. The game itself waits for the token of QorFcmInit instead.
class VellicorFcmExtension {
public:
    using CompleteDelegate = VellicorFcmHandler::CompleteDelegate;

    static VellicorFcmExtension& Instance() { return Single<VellicorFcmExtension>(); }

    void Initialize(CompleteDelegate complete);
    void GetFcmToken(CompleteDelegate complete) const;  // no callback before Initialize

private:
    static void request(const char* action);

    bool _hasPlugin = false;
};

}  // namespace QorFcm
