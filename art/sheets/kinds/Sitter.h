#pragma once
#include <functional>
#include <string>

#include "art/common/Picture.h"
#include "art/figures/model/Hero.h"
#include "art/sheets/paint/Painting.h"
#include "art/sheets/studio/Studio.h"

namespace art {

/// Anybody dressed in people.txt or players.txt; nothing when the name is that of something else, or of nobody.
const Outfit* outfitOf(const std::string& name);

/// Light from behind runs along the right side.
void edge(Picture& person, float strength);

/// Somebody who sits for his picture.
class Sitter {
public:
    /// `turn` is that of his body, `look` that of his head.
    Sitter(const std::string& who, float turn, float look);
    Sitter(const Outfit& outfit, const Pose& pose, float turn) { sit(outfit, pose, turn); }

    bool isKnown() const { return person_.count() > 0; }
    bool isByHand() const { return byHand_; }
    /// Where a place beside his body is seen from the middle of his head, in the measure of the model.
    Spot at(Vec place) const;
    /// The middle of his head lies at `x`, `y` of the picture.
    Picture seen(int w, int h, float pixels, float x, float y, bool strokes = false) const;
    /// Where a place beside his body comes to lie before the camera.
    studio::Place before(const studio::Place& place) const;
    Vec onHead(Vec place) const { return before({places_(place)}).at; }  // in the measure of model/Head
    /// The same in a studio, where light goes from one thing to the next, with what lies there `before` the camera.
    struct Photograph {
        Picture picture, glow;  // and what shines by itself
    };
    Photograph photographed(const studio::Shot& shot, const studio::Body& beside = {}) const;
    /// The camera looks at him as `seen` does.
    studio::Shot aimed(studio::Shot shot, float pixels, float x, float y) const;
    /// So, by the light of one lamp at his left, in whatever room.
    Picture lamplit(int w, int h, float pixels, float x, float y) const;

private:
    void sit(Outfit outfit, const Pose& pose, float turn);

    Sculpture person_, beard_;
    Vec head_;
    float turn_ = 0;
    Outfit outfit_;
    bool byHand_ = false;  // his features are
    std::function<Vec(Vec)> places_;
    std::function<Spot(Vec)> on_;  // where a place of his head is seen, in the measure of the model
};

}  // namespace art
