/*
 * The player made here is a ScenePlayer, whatever the platform.
 */
#include "gamecore/platform/VideoPlayer.h"

#include "gamecore/platform/standin/ScenePlayer.h"

Owned<VideoPlayer> VideoPlayer::create(Size size) { return make<ScenePlayer>(size); }
