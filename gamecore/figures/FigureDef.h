#pragma once
#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"

/// How one animation looks: which sheets it uses and the frames of every action, as the painter wrote them.
struct FigureDef {
    struct Frame {
        uint8_t sheet = 0;
        Rect source;  // in the sheet, y down
        Vec2 offset;  // upper-left corner from the anchor point, y down
        Vec2 size;    // on the screen, in points
        float seconds = 0.1f;
    };
    struct Action {
        std::vector<Frame> frames;
        float seconds = 0;  // one pass
        const Frame& at(float time, bool loop) const;
    };
    struct Sheet {
        std::string path;
        Color tint;
    };
    bool directional = false;
    float seat = 0;   // a mount's: how much higher its rider sits than he is drawn
    float girth = 0;  // a giant's: tiles from its middle to whoever stands at its feet
    std::vector<Sheet> sheets;
    std::map<std::string, Action, std::less<>> actions;  // "walk_d3", or the plain name

    /// The entry of an action in one of eight directions; 5, 6 and 7 are 3, 2 and 1 mirrored. A missing one is replaced
    /// by the nearest that fits. Nothing only when the figure has no action at all.
    struct Found {
        const Action* action;
        bool mirrored;
    };
    std::optional<Found> find(std::string_view action, int direction) const;
    std::array<float, 8> heights{};  // of who stands, by direction

    static std::shared_ptr<const FigureDef> parse(std::string_view text);  // nothing when it is bent
    /// Read once per folder and id; nothing when there is no such figure or it is not on the device yet.
    static std::shared_ptr<const FigureDef> load(std::string_view folder, std::string_view id);
};
