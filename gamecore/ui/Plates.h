#pragma once
#include "engine/node/Node.h"

/// What lies under words that bring no picture of their own.
namespace ui {

/// Whether a picture covers that share of a place, in the node or in what stands in it.
bool hasPlate(const Node& within, Size place, float share);

/// Where the page (`newPage`) that something lies on ends at the right, in its own points; without one, endlessly far.
float endOfPage(const Node& on);

/// A band of light between two fine lines that fade: under a question, a number, what was won.
Owned<Node> newLightBand(Size size);

/// Soft light as large as that, laid over what is behind it.
Owned<Sprite> newGlow(Size size, Color color, int opacity = 255);

/// A land or a hall, whose middle fills the size, in its frame; under a veil where much stands before it.
Owned<Node> newScene(std::string_view picture, Size size, Color veil = {0, 0, 0, 0});

/// The dim hall that treasures are shown in: rings, medals, stones. High: words lie before its pedestal.
Owned<Node> newHall(Size size, bool isHigh = false);

/// What a list's cells lie in. Rows that bring no plate (bare texts) get a band, so that the eye keeps to its row.
class RowBands : public Node {
public:
    explicit RowBands(Size row) : row_(row) {}
    void draw(Painter& painter) override;

private:
    Size row_;
};

}  // namespace ui
