#pragma once
#include <optional>
#include <string>
#include <vector>

#include "art/common/Vec.h"

namespace art {

/// Soft ground with winding rims, deep ground that nobody can stand on, paved ground with straight ones.
enum class Floor {
    Grass,
    Yard,
    Earth,
    Sand,
    Field,
    Dune,
    Snow,
    Ice,
    Mud,
    Ash,
    Soot,
    Basalt,
    Ember,
    Rock,
    Cave,
    Crystal,
    Water,
    Bog,
    Lava,
    Abyss,
    Canal,
    Sky,
    Void,
    Cobbles,
    Paving,
    Marble,
    Polished,
    Brick,
    Slate,
    Jade,
    Relic,
    Planks,
    Drill,
    Gilded,
    Redstone,
    Carpet,
    Emblem
};
/// What a great sign in the floor is filled with; the last ones shine.
enum class Ink { Gilt, Chalk, Blood, Moss, Frost, Soul, Lava };
inline bool isDeep(Floor f) { return f >= Floor::Water && f <= Floor::Void; }
inline bool isPaved(Floor f) { return f >= Floor::Cobbles; }
inline bool isWinding(Floor f) { return f < Floor::Canal; }

/// A map's plan, `layouts/<mapUrl>.txt`. One unit is one tile. Places are tiles, `95,104`, and mean their middle; or,
/// for streets run at 45 degrees, steps from the last `origin`: `8:-13` is 8 down to the right and 13 up to the right.
///
///     like LAYOUT                        its lines stand here, too
///     light NAME                         unless the map's url names another one
///     base FLOOR                         lies everywhere below the rest
///     origin PLACE
///     band FLOOR WIDTH PLACES            a street or river along a line
///     square FLOOR LENGTH LENGTH PLACE   turned like the streets
///     dais FLOOR STEPS LENGTH LENGTH PLACE  a square above so many steps
///     land FLOOR OUTLINE
///     clear RADIUS PLACES                nothing is scattered there
///     beam RADIUS PLACES                 light falls there from above, where no sun comes or clouds would take it
///     window LENGTH LENGTH PLACES        one lets the sun fall there, turned like the streets, onto the floor of a hall
///     seal SIGN[:INK[:WEAR]] COLOUR LENGTH PLACE  a round of inlaid stones around one great sign of the brush
///                                        face; the more it is worn, 0 to 9, the more of what lies below shows through
///     put MODEL[:VARIANT],… TURN PLACES  its front looks s, sw, se, e or ne
///     row MODEL[:VARIANT],… TURN STEP PLACES
///     town MODEL=SHARE,… OUTLINE         houses in rows, as many as there is room for
///     fill STEP MODEL=SHARE,… OUTLINE    scattered
struct Layout {
    /// Something that lies on the ground; later ones lie over earlier ones.
    struct Area {
        Floor floor = Floor::Grass;
        std::vector<Vec> line;  // a band along this line; a single point is the middle of a square
        float width = 0;        // of the band
        Vec half;               // of the square, along the two directions of the streets
        bool outline = false;   // the line surrounds the area
        char32_t sign = 0;      // in the middle of an emblem; 0: light and dark embrace each other
        uint32_t bed = 0;       // the colour below it
        Ink ink = Ink::Gilt;
        float wear = 0.3f;  // of an emblem
        int steps = 0;      // it lies so high above what is around it
    };
    struct Thing {
        std::string model;
        Vec at;
        int turn = 0;  // eighths of a full turn
        int variant = 0;
    };
    /// Things that find their own places within an outline.
    struct Crowd {
        struct Kind {
            std::string model;
            float share;
        };
        std::vector<Kind> kinds;
        float distance = 1;   // between two of them
        bool isTown = false;  // houses in rows, fronts toward the viewer
        std::vector<Vec> outline;
    };
    std::string light = "day";
    std::vector<Area> areas;
    std::vector<Thing> things;
    std::vector<Crowd> crowds;
    struct Clearing {
        Vec at;
        float radius;
    };
    std::vector<Clearing> clearings, beams;
    struct Window {
        Vec at, half;  // along the two directions of the streets
    };
    std::vector<Window> windows;

    static std::optional<Layout> parse(const std::string& text, std::string& error);
};

/// Whether a place is within an outline, seen from above.
bool isWithin(const std::vector<Vec>& outline, float x, float z);

}  // namespace art
