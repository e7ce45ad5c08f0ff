#pragma once
#include <string>

#include "engine/base/Signal.h"
#include "engine/node/Node.h"

/// Shows a film in its place. Phones bring players of their own; a desktop plays a scene of the game's pictures
/// instead.
class VideoPlayer : public Node {
public:
    enum class Event : uint8_t { Playing, Paused, Stopped, Completed };
    static Owned<VideoPlayer> create(Size size);

    using Node::Node;
    virtual void setFileName(std::string file) = 0;
    virtual void setFullScreenEnabled(bool on) = 0;
    virtual void play() = 0;
    virtual void stop() = 0;
    virtual void resume() = 0;

    Signal<Event> event;
};
