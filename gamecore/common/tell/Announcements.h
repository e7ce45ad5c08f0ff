#pragma once
#include <functional>

class Node;

/// What is told over the whole screen waits until the one before it is gone, until the window to which that one has led
/// is closed, and until the player is not in danger.
namespace Announcements {
void show(std::function<Node*()> open);  // what it put on the screen; nothing: it is not needed any more
/// What has time until he has left contest or dungeon: a system has opened.
void showInPeace(std::function<Node*()> open);
/// What he has just brought about is played before all that it opens.
void playsFirst(Node& played);
}  // namespace Announcements
