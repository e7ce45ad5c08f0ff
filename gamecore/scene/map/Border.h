#pragma once
#include <string_view>
#include <vector>

#include "engine/draw/Picture.h"
#include "engine/node/Node.h"

/// Woods and cliffs beyond both sides of a land, made of what grows on it: a long phone looks over the edge.
class Border : public Node {
public:
    struct Piece {
        PicturePtr picture;
        Vec2 corner;  // its lower left, from the foot of the whole
    };
    using Growth = std::vector<Piece>;
    static bool grows(std::string_view frame);  // else somebody made it

    Border(Size land, std::vector<Growth> kinds);
    void draw(Painter&) override;

private:
    struct Plant {
        Vec2 foot;
        size_t kind;
        bool isMirrored;
    };
    static Rect boxOf(const Plant& plant, const Piece& piece);
    std::vector<Growth> kinds_;
    struct Side {
        std::vector<Plant> plants;  // the farthest first
        Rect box;
    };
    Side sides_[2];  // left and right
};
