#pragma once
#include <string>

#include "engine/node/Ref.h"

class Node;

/// Tells the player something in passing: a strip that rises, rests and goes. At most two are on screen.
namespace NotifyOnScreen {
struct Options {
    float delay = 0;              // seconds on screen; 0: the usual 1.3, and less in a fight
    std::string background;       // none: the usual strip
    Node* parent = nullptr;       // none: above everything
    float width = 0, height = 0;  // stretches the background
    bool clearOthers = false;     // map descriptions: alone on screen
    bool counts = false;          // seconds: each takes the place of the one before
};
void add(const std::string& markup);
void add(const std::string& markup, const Options& options);
/// Somebody begins to speak, a window opens, or experience counts up: what stands there moves off it.
void makeWay();
void clearMapDes();
/// A line at the bottom left; five at most.
void showInfo(const std::string& text);
}  // namespace NotifyOnScreen
