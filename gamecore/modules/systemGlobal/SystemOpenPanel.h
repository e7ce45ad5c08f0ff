#pragma once
#include "gamecore/config/SystemOpenGuideConfig.h"
#include "gamecore/ui/BaseLayer.h"

/// "This is open to you now", with the way there.
class SystemOpenPanel : public BaseLayer {
public:
    explicit SystemOpenPanel(const SystemOpenGuideConfig::Entry& entry);
    /// Unless one is open already.
    static void show(const SystemOpenGuideConfig::Entry& entry);
};
