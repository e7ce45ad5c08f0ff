#pragma once
#include "gamecore/platform/VideoPlayer.h"

/// A film without a file: the story of the game, told with details of its title picture.
class ScenePlayer : public VideoPlayer {
public:
    using VideoPlayer::VideoPlayer;
    void setFileName(std::string) override {}
    void setFullScreenEnabled(bool) override {}
    void play() override;
    void stop() override;
    void resume() override { event(Event::Playing); }  // its actions never rested

private:
    Node* stage_ = nullptr;
};
