#pragma once
#include <functional>

#include "engine/base/Geometry.h"
#include "engine/node/Node.h"
#include "gamecore/platform/Edition.h"

class SdkInterface;

/// The publisher's part of the login screen: covers it while the SDK starts and asks the player who he is, and has the
/// buttons for another account. Only where the edition has an SDK.
class SdkLogin : public Node {
public:
    /// What has happened so far on this screen.
    enum class Moment { Start, Asked, Known, Ready, LoggedOut };
    enum Part : uint8_t { SPLASH = 1, COVER = 2, WAITING = 4, ASK = 8, SERVERS = 16, SWITCH = 32, QQ_WECHAT = 64 };
    /// The parts that are seen then, of all editions in one table.
    static uint8_t partsAt(const Edition& edition, Moment moment);

    /// `showServers`: the panel with the chosen server and the way in belongs to the screen.
    SdkLogin(Rect visible, bool isReturn, std::function<void(bool)> showServers);
    void onEnter() override;

private:
    void show(Moment moment);
    void askOnce();  // when the SDK is ready, or does not say so in time
    void ask();
    void loginWith(const char* platform);
    void waitForIos();

    SdkInterface& sdk_;
    bool isReturn_, asked_ = false;
    std::function<void(bool)> showServers_;
    Node *splash_, *cover_, *ask_, *switch_, *qq_, *wechat_, *waiting_;
};
