#pragma once
#include <span>
#include <string_view>

#include "engine/node/Shapes.h"

class Sprite;

/// The map whose land a player expects behind a name such as "【印绶】净莲妖地": tables call some maps after another one.
/// `otherwise` for names of no land.
int landCalled(std::string_view name, int otherwise);

/// A look at a map, cut to a size, in a thin frame. A land that cannot be entered yet is grey.
class MapPicture : public ClipNode {
public:
    explicit MapPicture(Size size, int mapId = 0);
    /// All of it, or its sight or middle where it would be smaller than `least`: there trees and grass are grain.
    void show(int mapId, float least = 0.36f);
    /// One of a list: of maps that share a land, each shows a corner of its own. `before` are those above it.
    void showAmong(int mapId, std::span<const int> before);
    /// As near to a tile as the edges allow. Answered: where it lies in the picture.
    Vec2 lookAt(int mapId, int x, int y, float closer);

private:
    class Distant;
    Vec2 moveTo(Vec2 part);  // from the upper left, 1 is the whole land
    Sprite* view_;
};
