#include "art/sheets/kinds/Faces.h"

#include <cmath>
#include <cstdio>
#include <filesystem>
#include <map>

#include "art/figures/Job.h"
#include "art/figures/Wardrobe.h"
#include "art/figures/model/Bones.h"
#include "art/figures/model/HornedHead.h"
#include "art/figures/model/Puppet.h"
#include "art/sheets/paint/Brush.h"

namespace art {
namespace {

/// Nothing but bodies; empty when it names somebody else.
const Outfit* outfitOf(const std::string& name) {
    static const std::vector<Look> people = readLooks(
                                       std::filesystem::path(supplies().looks).replace_filename("people.txt")),
                                   players = readLooks(supplies().looks);
    for (const auto* looks : {&people, &players})
        if (const Look* look = findLook(*looks, name)) return std::get_if<Outfit>(&look->what);
    return nullptr;
}

/// As if laid on with a brush: each place takes the colour of whichever side of it is the calmest. Fine lines stay.
Picture brushed(const Picture& from, int reach, float strength) {
    Picture to = from;
    for (int y = reach; y < from.h - reach; ++y)
        for (int x = reach; x < from.w - reach; ++x) {
            if (from.at(x, y).a < 255) continue;
            float best = 1e9f, colour[3] = {};
            for (const auto& [sx, sy] : {std::pair{-1, -1}, {1, -1}, {-1, 1}, {1, 1}}) {
                float sum[3] = {}, squares = 0, count = 0;
                for (int j = 0; j <= reach; ++j)
                    for (int i = 0; i <= reach; ++i) {
                        const Pixel p = from.at(x + sx * i, y + sy * j);
                        if (p.a < 255) continue;
                        const float c[3] = {float(p.r), float(p.g), float(p.b)};
                        for (int k = 0; k < 3; ++k) sum[k] += c[k], squares += c[k] * c[k];
                        ++count;
                    }
                const float unrest =
                    squares / count - (sum[0] * sum[0] + sum[1] * sum[1] + sum[2] * sum[2]) / (count * count);
                if (unrest >= best) continue;
                best = unrest;
                for (int k = 0; k < 3; ++k) colour[k] = sum[k] / count;
            }
            const float share = strength * std::clamp(1.2f - best / 260, 0.f, 1.f);
            Pixel& p = to.at(x, y);
            const auto blend = [&](uint8_t own, float c) { return uint8_t(std::lerp(float(own), c, share) + 0.5f); };
            p.r = blend(p.r, colour[0]), p.g = blend(p.g, colour[1]), p.b = blend(p.b, colour[2]);
        }
    return to;
}

/// `turn` is that of his body, `look` that of his head; its middle lies at `x`, `y` of the picture.
Picture seen(const std::string& who, int w, int h, float pixels, Vec middle, float turn, float look) {
    const size_t slash = who.find('/');
    const Outfit* known = outfitOf(who.substr(0, slash));
    if (!known) return {};
    Outfit outfit = *known;
    outfit.female |= slash != std::string::npos;
    outfit.close = true;
    Pose pose = poseOf("stand", 0);
    pose.look = look - turn;
    pose.rightHand = {-0.20f, -0.52f, 0.04f}, pose.leftHand = {0.20f, -0.52f, 0.04f};  // nothing spreads at the sides
    Sculpture person = heroBody(outfit, pose);
    person.shade();
    const Vec head = Bones(pose, outfit.female).head;
    person.turn({0, 1, 0}, turn, head);
    person.turn({1, 0, 0}, -0.42f, head);  // seen from the height of his eyes, not from above
    const int x = int(std::lround(-middle.x * float(w))),
              y = int(std::lround((head.z * 0.5f - head.y * 0.866f) * pixels - middle.y * float(h)));
    const Cel cel = person.draw({.direction = 4, .pixels = pixels, .part = {x, y, w, h}, .portrait = true});
    Picture result(w, h);
    result.draw(cel.picture, cel.x - x, cel.y - y);
    return result;
}

}  // namespace

Picture faceOf(const std::string& who, int side, float span) {
    if (const Outfit* known = outfitOf(who); known && isHorned(*known)) span *= 1.25f;  // horns are broad
    return seen(who, side, side, float(side) / span, {0.48f, 0.57f, 0}, 0.50f, 0.34f);
}

Picture bustOf(const std::string& who, int w, int h) {
    const int wide = w * 3 / 2, side = (wide - w) / 2;  // what reaches far to one side moves him to the other
    const float middle = (0.47f * float(w) + float(side)) / float(wide);
    Picture person;
    for (float span = 0.643f; span < 1;
         span += 0.04f) {  // broad shoulders need some distance: only the strip cuts them
        person = seen(who, wide, h, float(h) / span, {middle, 0.555f, 0}, 0.62f, 0.36f);
        const Box box = person.opaqueBox();
        const int left = std::min(std::max(side, box.x + box.w + 2 - w), std::max(0, box.x - 2));
        person = person.cut({left, 0, w, h});
        if (box.w < w - 3) break;
    }
    return brushed(person, 2, 0.6f);
}

Picture beastOf(const std::string& id, int side, const std::string& head) {
    static const auto creatures = [] {
        std::map<std::string, std::vector<std::string>> rows;
        eachRecipe(std::filesystem::path(supplies().looks).replace_filename("creatures.txt"),
                   [&](const std::vector<std::string>& row) { rows[row[0]] = row; });
        return rows;
    }();
    auto row = creatures.find("scene/monster/" + id);
    if (row != creatures.end() && row->second.at(1) == "like") row = creatures.find(row->second.at(2));
    if (row != creatures.end() && row->second.at(1) == "person") return faceOf(row->second.at(2), side, 0.37f);
    if (row == creatures.end() || row->second.at(1) != "mesh") return {};
    int x = 0, y = 0, size = 0, from = 3, aside = 0, blow = 0;
    const int known = std::sscanf(head.c_str(), "%d:%d:%d:%d:%d:%d", &x, &y, &size, &from, &aside, &blow);
    const Portrait model =
        Puppet(supplies().packages, row->second, 2).pose(blow ? "attack" : "stand", 0.01f * float(blow));
    const auto seen = [&](int direction, double pixels) {
        const Picture whole =
            model.draw({.direction = direction, .pixels = pixels, .large = known >= 5, .toward = -0.01f * float(aside)})
                .picture;
        return whole.cut(whole.opaqueBox());
    };
    const Picture small = seen(3, 40);
    if (known >= 3 && size > 0) {
        const Picture large = seen(from, 4000. * side / (std::max(small.w, small.h) * size));
        Picture result(side, side);
        result.draw(large, side / 2 - large.w * x / 100, side / 2 - large.h * y / 100);
        return result;
    }
    const bool upright = small.h * 10 > small.w * 11;  // people and giants; beasts look to the side
    const int longest = std::max(small.w, small.h);
    const Picture large = seen(upright ? 3 : 2, 40. * side / (longest * (upright ? 0.42 : 0.62)));
    x = large.w - side;
    if (upright) {  // below whatever is highest in the middle: the crown of the head
        double sum = 0, count = 0;
        for (int y = 0; y < std::min(side / 2, large.h); ++y)
            for (int k = 0; k < large.w; ++k)
                if (large.at(k, y).a > 128) sum += k, ++count;
        x = int(count > 0 ? sum / count : large.w / 2.) - side / 2;
    }
    Picture result(side, side);
    result.draw(large, -x, upright ? side / 12 : std::max(side / 12, (side - large.h) / 2));
    return result;
}

}  // namespace art
