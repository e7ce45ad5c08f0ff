/*
 * Makes square portraits of people and beasts from the models that are drawn elsewhere as whole
 * figures. People come from a painted lady or a Sitter; beasts are posed, drawn once small to
 * measure them and again at the size that makes the wanted part fill the square. beastOf falls
 * back on faceOf for creatures that are dressed as persons. Where nothing is found the result is
 * an empty Picture, which callers can tell by its width of 0.
 */
#include "art/sheets/kinds/Faces.h"

#include <cmath>
#include <cstdio>
#include <filesystem>
#include <map>

#include "art/figures/Job.h"
#include "art/figures/beasts/Beasts.h"
#include "art/figures/model/BeastHead.h"
#include "art/figures/model/Face.h"
#include "art/figures/model/HornedHead.h"
#include "art/figures/model/Puppet.h"
#include "art/sheets/kinds/Sitter.h"
#include "art/sheets/ladies/Ladies.h"
#include "art/sheets/paint/Brush.h"

namespace art {

Picture faceOf(const std::string& who, int side, float span) {
    // A painted lady goes before a model of the same name.
    if (Picture lady = ladyHead(who, side); lady.w) return lady;
    const Outfit* known = outfitOf(who);
    const bool antlers = known && known->face == "stag";
    // A wider span means a smaller scale: with a side of 100 and a span of 0.37 one measure takes
    // 270 pixels, with horns 216.
    if (known && isHorned(*known)) span *= antlers ? 1.65f : 1.25f;  // horns are broad
    const Sitter sitter(who, 0.5f, 0.34f);
    if (!sitter.isKnown()) return {};
    return sitter.seen(side, side, float(side) / span, 0.48f, antlers ? 0.72f : 0.57f);
}

Picture photographOf(const std::string& name) {
    // Goes two levels up from the looks file: from a/b/looks it arrives at a, and the photographs
    // are sought below that.
    const auto art = std::filesystem::path(supplies().looks).parent_path().parent_path();
    return Picture::load(art / "heroes/photographs" / (name + ".webp")).value_or(Picture());
}

Picture headOf(const std::string& beast, int side) {
    const Portrait model(beastHead(beast));
    // The cut to the opaque box makes the later sizes those of the beast itself, without the empty
    // margin around it.
    const auto seen = [&](double pixels) {
        const Picture whole = model.draw({.direction = 4, .pixels = pixels, .large = true, .toward = 0.35f}).picture;
        return whole.cut(whole.opaqueBox());
    };
    // horns are broad, a wolf's ears high: neither the ring nor the picture's edge may cut them
    const double room = beast.starts_with("ox") ? 0.94 : beast.starts_with("wolf") ? 0.99 : 1.1;
    // Size grows in proportion to pixels, so one small drawing is enough to find the scale. With a
    // side of 200, a small head 50 long and a room of 0.94 this asks for 150.4 pixels and gets a
    // head about 188 long.
    const Picture small = seen(40), large = seen(40 * room * side / std::max(small.w, small.h));
    Picture result(side, side);
    result.draw(large, (side - large.w) / 2, (side - large.h) / 2);
    return result;
}

Picture beastOf(const std::string& id, int side, const std::string& head) {
    // Read at the first call and kept from then on; a later change to the file is not noticed. If
    // a name has several rows the last one wins.
    static const auto creatures = [] {
        std::map<std::string, std::vector<std::string>> rows;
        eachRecipe(std::filesystem::path(supplies().looks).replace_filename("creatures.txt"),
                   [&](const std::vector<std::string>& row) { rows[row[0]] = row; });
        return rows;
    }();
    auto row = creatures.find("scene/monster/" + id);
    // One step only: a row that is like another which is itself like a third ends with the kind
    // "like" and gives an empty picture.
    if (row != creatures.end() && row->second.at(1) == "like") row = creatures.find(row->second.at(2));
    if (row == creatures.end()) return {};
    const std::string& kind = row->second.at(1);
    if (kind == "person" || kind == "soldier") return faceOf(row->second.at(2), side, 0.37f);
    if (kind != "mesh" && kind != "beast") return {};
    std::vector<std::string> words = row->second;  // a head is looked for on the bare beast
    std::erase_if(words,
                  [](const std::string& word) { return word.starts_with("wings:") || word.starts_with("ice:"); });
    int x = 0, y = 0, size = 0, from = 3, aside = 0, blow = 0, share = 100;
    // Fields that are absent keep the defaults above, and known tells how many were read. An empty
    // head reads none, so the place is then worked out from the outline below.
    const int known = std::sscanf(head.c_str(), "%d:%d:%d:%d:%d:%d:%d", &x, &y, &size, &from, &aside, &blow, &share);
    const std::string action = blow ? "attack" : "stand";
    const float moment = 0.01f * float(blow);
    const Portrait model = kind == "beast" ? Portrait(sculptedBeast(words, 2, true)(action, moment).painted())
                                           : Puppet(supplies().packages, words, 2).pose(action, moment);
    const auto seen = [&](int direction, double pixels) {
        const Picture whole = model
                                  .draw({.direction = direction,
                                         .pixels = pixels,
                                         .large = known >= 5,
                                         .toward = -0.01f * float(aside),
                                         .share = 0.01f * float(share)})
                                  .picture;
        return whole.cut(whole.opaqueBox());
    };
    const Picture small = seen(3, 40);
    if (known >= 3 && size > 0) {
        // For "82:36:42" and a side of 84 the whole beast is drawn 84 / 0.42 = 200 long. The point
        // at 82 hundredths of its width and 36 of its height is then moved to the middle of the
        // square. Length is measured from direction 3, even if the head is shown from another.
        const Picture large = seen(from, 4000. * side / (std::max(small.w, small.h) * size));
        Picture result(side, side);
        result.draw(large, side / 2 - large.w * x / 100, side / 2 - large.h * y / 100);
        return result;
    }
    const bool upright = small.h * 10 > small.w * 11;  // people and giants; beasts look to the side
    const int longest = std::max(small.w, small.h);
    const Picture large = seen(upright ? 3 : 2, 40. * side / (longest * (upright ? 0.42 : 0.62)));
    // For a beast that looks to the side the right edge of its body meets the right edge of the
    // square, since that is where the muzzle is expected.
    x = large.w - side;
    if (upright) {  // below whatever is highest in the middle: the crown of the head
        double sum = 0, count = 0;
        for (int y = 0; y < std::min(side / 2, large.h); ++y)
            for (int k = 0; k < large.w; ++k)
                if (large.at(k, y).a > 128) sum += k, ++count;
        // The mean column of the solid pixels in the top rows, moved to the middle. If there are
        // none the middle of the figure serves.
        x = int(count > 0 ? sum / count : large.w / 2.) - side / 2;
    }
    Picture result(side, side);
    // A twelfth of the side is left free above. A beast that is lower than the square is centred
    // instead: with a side of 120, one of 60 starts at 30 and one of 130 at 10.
    result.draw(large, -x, upright ? side / 12 : std::max(side / 12, (side - large.h) / 2));
    return result;
}

}  // namespace art
