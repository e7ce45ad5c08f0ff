#pragma once
#include <string_view>

#include "engine/draw/Picture.h"
#include "engine/node/Node.h"

class MapView;

/// What is in the air of a land: mist, dust, snow, embers, petals, fireflies. It fills the sight, not the map: the same
/// few dozen pictures come round again and again, and nothing is hidden behind them.
class Weather : public Node {
public:
    /// By the folder of the map's pictures; nothing where the air is clear.
    static Owned<Weather> over(std::string_view land, const MapView& map);
    void draw(Painter&) override;

    struct Kind;
    Weather(const Kind& kind, const MapView& map);

private:
    const Kind& kind_;
    const MapView& map_;
    PicturePtr light_;
};
