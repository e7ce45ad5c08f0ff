#pragma once
#include "gamecore/modules/login/FullScreenView.h"

class VideoPlayer;

/// The film that some editions begin with. However it ends, the update screen comes next.
class LoginMovie : public FullScreenView {
public:
    static void play();
    /// `needstartgame`: who shows it goes on by himself.
    explicit LoginMovie(bool needstartgame = false) : needstartgame_(needstartgame) {}
    void start();
    void stop();
    void resume();

    void onEnter() override;
    bool onTouchBegan(const Touch&) override;

private:
    void enterGame();
    void end();

    VideoPlayer* videoPlayer_ = nullptr;
    bool needstartgame_, alreadyenterd_ = false;
};
