#pragma once
#include <functional>
#include <string>

/// What the phone and its publisher can do for the settings window. A desktop can none of it; the bridge to a phone
/// fills them in, a test stands in for one.
struct PlatformAbilities {
    std::function<void()> rebootApp;            // back to the login page by a fresh start
    std::function<void()> enterPlatform;        // the publisher's user centre
    std::function<void()> customButtonHandler;  // whatever the publisher wants here
    std::string customBtnText = "切换账号";
};
PlatformAbilities& platformAbilities();
