/*
 * Lays a film over the full layer and makes sure the game goes on just once after it. start()
 * either hands the film to the iOS side and ends at once, or builds a player whose pause and
 * completion lead to end(), as a touch does. end() is the one way out: it starts the update unless
 * the creator goes on by himself, stops the player and removes the view.
 */
#include "gamecore/modules/login/LoginMovie.h"

#include "engine/app/Screen.h"
#include "engine/input/Keys.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/Helper.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/platform/Bridge.h"
#include "gamecore/platform/VideoPlayer.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"
#include "gamecore/update/UpdateView.h"

void LoginMovie::play() { LayerManager().fullLayer->addChild(make<LoginMovie>())->start(); }

void LoginMovie::start() {
    // A second call leaves the running player alone.
    if (videoPlayer_) return;
    if (GameGlobal().targetPlatform == Platform::Ios) {  // its own film lies over the game, with a button to skip it
        const Size size = Screen::size();
        Bridge::call(
            Bridge::kIosApp, "startMovieMp4",
            {{"mpath", "res/startmovie"}, {"skipname", "跳过"}, {"num1", int(size.width)}, {"num2", int(size.height)}});
        return end();
    }
    const Rect visible = getVisible();
    auto player = VideoPlayer::create({visible.width, visible.height});
    player->setAnchorPoint({0.5f, 0.5f});
    player->setFullScreenEnabled(true);
    player->setFileName("res/startmovie.mp4");
    // A pause counts as an end, so whoever comes back to the app finds the next screen and no
    // halted film.
    player->event.connect(scope, [this](VideoPlayer::Event event) {
        debugprint("movie: " + std::to_string(int(event)));
        if (event == VideoPlayer::Event::Paused || event == VideoPlayer::Event::Completed) end();
    });
    videoPlayer_ = addChild(std::move(player), visible.center());
    auto skip = ui::newLabel("点击屏幕跳过", {.size = 18, .color = ui::color::grey, .stroke = 1});
    skip->setAnchorPoint({1, 0.5f});
    videoPlayer_->addChild(std::move(skip), Vec2{visible.width - 24, 33}, 1);
    videoPlayer_->play();
}

void LoginMovie::onEnter() {
    scope.add(Keys::released().connect([this](int code) {
        if (videoPlayer_) videoPlayer_->setFullScreenEnabled(false), videoPlayer_->setFullScreenEnabled(true);
        if (code == kKeyBack) Helper::exitConfirm();
    }));
}

bool LoginMovie::onTouchBegan(const Touch&) {
    end();
    return true;
}

void LoginMovie::stop() {
    if (videoPlayer_) videoPlayer_->stop();
}
void LoginMovie::resume() {
    if (videoPlayer_) videoPlayer_->resume();
}

void LoginMovie::enterGame() {
    if (!needstartgame_) UpdateView::startUpdate();
}

void LoginMovie::end() {
    // The flag is set before anything else happens, so a further touch, or a player event raised
    // while stop() runs, returns here and starts no second update.
    if (std::exchange(alreadyenterd_, true)) return;
    enterGame();
    stop();
    // This comes last, since stop() still reads a member of this view.
    removeSelf();
}

SHOW_VIEW(LoginMovie) { LayerManager().fullLayer->addChild(make<LoginMovie>(true))->start(); }
