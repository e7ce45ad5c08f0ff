#include "art/sheets/kinds/Worn.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "art/figures/Retouch.h"
#include "art/figures/Wardrobe.h"
#include "art/figures/model/Cloth.h"
#include "art/figures/model/Tack.h"
#include "art/sheets/kinds/Look.h"
#include "art/sheets/paint/Brush.h"
#include "art/sheets/wares/Ware.h"

namespace art {
namespace {

constexpr double pixels = 150;  // for one unit of the model: icons are painted smaller than this

constexpr double kAslant = -M_PI / 4, kUpright = -M_PI / 2;  // from lower left to upper right; straight up

/// Turned so that its longer axis runs that way.
Picture along(const Picture& from, double way) {
    double sum = 0, mx = 0, my = 0, xx = 0, xy = 0, yy = 0;
    for (int y = 0; y < from.h; ++y)
        for (int x = 0; x < from.w; ++x) {
            const double a = from.at(x, y).a;
            sum += a, mx += a * x, my += a * y, xx += a * x * x, xy += a * x * y, yy += a * y * y;
        }
    if (sum <= 0) return from;
    mx /= sum, my /= sum, xx = xx / sum - mx * mx, xy = xy / sum - mx * my, yy = yy / sum - my * my;
    double axis = 0.5 * std::atan2(2 * xy, xx - yy);  // of the long side, y down
    if (axis > 0) axis -= M_PI;                       // toward the top
    const double turn = way - axis, co = std::cos(turn), si = std::sin(turn);
    const int side = int(std::hypot(from.w, from.h)) + 2;
    Picture result(side, side);
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            const double dx = x - side / 2.0, dy = y - side / 2.0;
            const double fx = dx * co + dy * si + from.w / 2.0, fy = -dx * si + dy * co + from.h / 2.0;
            const int ix = int(std::floor(fx)), iy = int(std::floor(fy));
            double r = 0, g = 0, b = 0, a = 0;
            for (int k = 0; k < 4; ++k) {
                const int px = ix + (k & 1), py = iy + (k >> 1);
                if (px < 0 || py < 0 || px >= from.w || py >= from.h) continue;
                const Pixel& p = from.at(px, py);
                const double share = (k & 1 ? fx - ix : 1 - fx + ix) * (k >> 1 ? fy - iy : 1 - fy + iy) * p.a;
                r += share * p.r, g += share * p.g, b += share * p.b, a += share;
            }
            if (a > 0.5) result.at(x, y) = {uint8_t(r / a), uint8_t(g / a), uint8_t(b / a), uint8_t(std::min(255., a))};
        }
    return result.cut(result.opaqueBox());
}

/// Arms a little away from the body, so that the cut of the clothes shows.
Pose onStand() {
    Pose pose = poseOf("stand", 0);
    pose.rightHand = {-0.36f, -0.40f, 0.02f}, pose.leftHand = {0.36f, -0.40f, 0.02f};
    pose.rightFoot = {-0.11f, 0, 0}, pose.leftFoot = {0.11f, 0, 0};
    pose.lean = 0;
    return pose;
}

/// Takes away what shines in `lit`, with the line around it. Where clothes lie above and below it, within `reach`, the
/// lower ones go on.
void takeOut(Picture& picture, const Picture& lit, int reach) {
    const int w = picture.w, h = picture.h;
    std::vector<char> gone(picture.px.size());
    const auto shines = [&](int x, int y) {
        return x >= 0 && y >= 0 && x < w && y < h && lit.at(x, y).a > 0 && lit.at(x, y).g > picture.at(x, y).g + 24;
    };
    const int line = reach / 14, side = 2 * line + 1;
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x)
            for (int k = 0; k < side * side && !gone[size_t(y * w + x)]; ++k)
                gone[size_t(y * w + x)] = shines(x + k % side - line, y + k / side - line);
    const auto clothFrom = [&](int x, int y, int step) -> const Pixel* {
        for (const int end = std::clamp(y + step * reach, -1, h); y != end; y += step)
            if (picture.at(x, y).a > 127 && !gone[size_t(y * w + x)]) return &picture.at(x, y);
        return nullptr;
    };
    Picture left = picture;
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            if (!gone[size_t(y * w + x)]) continue;
            const Pixel* below = clothFrom(x, y, 1);
            left.at(x, y) = below && clothFrom(x, y, -1) ? *below : Pixel{};
        }
    picture = std::move(left);
}

/// What hangs together with nothing goes, unless it is a good part of the largest: so many hundredths.
void dropScraps(Picture& picture, int share = 1) {
    std::vector<int> part(picture.px.size(), -1), sizes, open;
    const auto isIn = [&](int at) { return picture.px[size_t(at)].a > 0; };
    for (int first = 0; first < int(part.size()); ++first) {
        if (!isIn(first) || part[size_t(first)] >= 0) continue;
        part[size_t(first)] = int(sizes.size()), sizes.push_back(0), open = {first};
        while (!open.empty()) {
            const int at = open.back(), x = at % picture.w, y = at / picture.w;
            open.pop_back(), ++sizes.back();
            for (const auto& [nx, ny] : {std::pair{x - 1, y}, {x + 1, y}, {x, y - 1}, {x, y + 1}}) {
                const int next = ny * picture.w + nx;
                if (nx < 0 || ny < 0 || nx >= picture.w || ny >= picture.h || !isIn(next) || part[size_t(next)] >= 0)
                    continue;
                part[size_t(next)] = int(sizes.size()) - 1, open.push_back(next);
            }
        }
    }
    if (sizes.empty()) return;
    const int least = *std::ranges::max_element(sizes) * share / 100;
    for (size_t i = 0; i < part.size(); ++i)
        if (part[i] >= 0 && sizes[size_t(part[i])] < least) picture.px[i].a = 0;
}

/// With all that rises from the shoulders, but not what hangs behind them. `large` ones stand alone in a window.
Picture clothes(Outfit outfit, bool large) {
    const Pose pose = onStand();
    const double pixels = (large ? 2.5 : 1) * art::pixels;
    const Sculpture::View view{.direction = 4, .pixels = pixels, .portrait = large};
    outfit.headless = true, outfit.close = large;
    std::erase_if(outfit.ornaments, [](const auto& worn) { return worn.first.ends_with("back"); });
    // nobody is in them: the hands go, and wide sleeves are whole where they were
    const auto drawn = [&](Finish instead) {
        Sculpture body = heroBody(outfit, pose);
        body.paint([&](const Finish& f) { return f.flesh ? instead : f; });
        return body.draw(view);
    };
    const Cel cel = drawn({{0.05f, 0.04f, 0.05f}}), lit = drawn({{1, 1, 1}, 0, 1});
    Picture picture = cel.picture;
    takeOut(picture, lit.picture, int(std::lround(0.19 * pixels)));
    dropScraps(picture);  // a fingertip that the cloak half hides
    // the legs below the hem too
    const float hem = outfit.cut == Outfit::Cut::Armour ? 0.335f : 0.26f;
    const int knees = std::min(picture.h, int(-hem * pixels) - cel.y);
    picture = picture.cut({0, 0, picture.w, std::max(1, knees)});
    return picture.cut(picture.opaqueBox());
}

/// In its cell a black horse would be a blob: light falls on the edges of dark beasts, and a little on all of them.
void lighten(Picture& beast) {
    constexpr int reach = 9;
    const auto isIn = [&](int x, int y) {
        return x >= 0 && y >= 0 && x < beast.w && y < beast.h && beast.at(x, y).a > 127;
    };
    double sum = 0, count = 1;
    for (const Pixel& p : beast.px)
        if (p.a > 127) sum += (p.r + p.g + p.b) / 3., ++count;
    const float dark = std::clamp(float(135 - sum / count) / 45, 0.f, 1.f);
    if (dark <= 0) return;
    const Picture was = beast;
    for (int y = 0; y < beast.h; ++y)
        for (int x = 0; x < beast.w; ++x) {
            if (!was.at(x, y).a) continue;
            int deep = 0;
            while (deep < reach && isIn(x - deep / 2, y - deep) && isIn(x + deep, y)) ++deep;
            const float rim = 0.75f * dark * (1 - float(deep) / reach);
            Pixel& p = beast.at(x, y);
            const auto lit = [&](uint8_t own, float light) {
                return uint8_t(std::min(255.f, std::lerp(float(own) * (1 + dark), light, rim)));
            };
            p.r = lit(p.r, 226), p.g = lit(p.g, 222), p.b = lit(p.b, 244);
        }
}

/// Head and neck, as large as the cell.
Picture bust(const Steed& steed, const Bust& part) {
    Picture front =
        groomed(supplies().packages, steed.words)
            .pose("stand", 0.5f)
            .draw({.direction = 3, .pixels = 1.6 * pixels, .large = true, .toward = -0.1f, .share = part.length})
            .picture;
    dropScraps(front, 100);  // flames that burnt on what is left out
    const Picture seen = front.cut(front.opaqueBox());
    Picture head = seen.cut({0, 0, seen.w, std::min(seen.h, int(float(seen.w) * part.height))});
    lighten(head);
    return head;
}

/// The whole beast as windows show it, a little more from its side: its head stands out from the chest. One that is long
/// and flat comes toward the viewer, or it would be a line in its cell.
Picture beast(const Steed& steed) {
    const Puppet puppet = groomed(supplies().packages, steed.words);
    const auto seen = [&](const Portrait& model, float toward) {
        const Picture all =
            model.draw({.direction = 3, .pixels = 0.9 * pixels, .large = true, .toward = toward}).picture;
        return all.cut(all.opaqueBox());
    };
    Picture whole = seen(puppet.pose("stand", 0.5f), -0.1f);
    if (whole.w > 1.6f * float(whole.h)) whole = seen(puppet.pose(puppet.shown(), 0), 0.15f);
    lighten(whole);
    return whole;
}

Picture drawn(const Look& look, bool upright, bool large, const Bust& part) {
    const auto shine = [&](Picture picture) {
        return look.halo ? withHalo({std::move(picture), 0, 0}, *look.halo).picture : picture;
    };
    const Pose pose = poseOf("stand", 0);
    if (const auto* weapon = std::get_if<Weapon>(&look.what)) {
        Weapon single = *weapon;
        single.alone = true;
        Sculpture model = heroWeapon(single, pose, 4);
        if (upright) {  // as it is held, shown alone in a window
            model.squeeze(pose.blade.unit(), 0.8f, model.middle());
            return shine(
                along(model.draw({.direction = 4, .pixels = 4.5 * pixels, .portrait = true}).picture, kUpright));
        }
        const bool staff = weapon->kind == Weapon::Kind::Staff;
        model.squeeze(pose.blade.unit(),
                      staff                                 ? 0.78f
                      : weapon->kind == Weapon::Kind::Blade ? 0.50f
                                                            : 0.62f,
                      model.middle());  // stout, as a cell is square
        Picture whole = along(model.draw({.direction = 4, .pixels = 2.2 * pixels}).picture, kAslant);
        if (staff) {  // its head is what tells it
            const int w = whole.w * 12 / 20, h = whole.h * 12 / 20;
            whole = whole.cut({whole.w - w, 0, w, h});
        }
        return shine(std::move(whole));
    }
    if (const auto* outfit = std::get_if<Outfit>(&look.what)) return shine(clothes(*outfit, large));
    if (const auto* wings = std::get_if<Wings>(&look.what)) {  // spread, as nobody takes a folded one for a wing
        Wings near = *wings;
        near.close = true;
        Pose spread = pose;
        spread.wings = -0.2f;
        Sculpture model = heroWings(near, spread);
        model.squeeze({1, 0, 0}, 0.68f, {});  // a cell is square
        const Picture both = model.draw({.direction = 4, .pixels = pixels}).picture;
        return shine(both.cut(both.opaqueBox()));
    }
    const Steed& steed = std::get<Steed>(look.what);
    return shine(part.length > 0 ? bust(steed, part) : beast(steed));
}

Colour colourOf(Tint t) { return {t.r, t.g, t.b}; }

bool isLarge(int side) { return side > 500; }  // shown alone in a window

/// Something modelled: its metal tells the tier, and with it how rich it is.
Picture crafted(const Entry& e, int side) {
    struct Metal {
        uint32_t colour, trim;  // what its edges and ornaments are made of
        int rank;
    };
    static const std::map<std::string, Metal> metals = {
        {"bronze", {0xa87444, 0x7c5230, 1}}, {"iron", {0x767c86, 0xa08058, 1}},  {"silver", {0xc4ccd8, 0x8c98ac, 2}},
        {"gold", {0xe8a83c, 0xf4cc78, 2}},   {"green", {0x3c7c5c, 0xe0b050, 3}}, {"blue", {0x40649c, 0xe0b458, 3}},
        {"violet", {0x6c4c94, 0xe8b858, 4}}, {"red", {0xa83024, 0xecb850, 4}},   {"fire", {0x54403c, 0xf08028, 5}},
        {"ice", {0x8cb0c8, 0xe8f0f8, 5}}};
    const auto metal = metals.find(e.value("ramp", "gold"));
    if (metal == metals.end()) return missing("metal " + e.value("ramp")), Picture{};
    const bool large = isLarge(side);  // dark edges would be lost
    const Colour trim = Colour::of(metal->second.trim);
    const Sculpture thing = modelled(
        {.form = e.value("ware"),
         .school = int(e.number("school", 0)),
         .rank = int(e.number("rank", float(metal->second.rank))),
         .cut = int(e.number("cut", 0)),
         .metal = Colour::of(metal->second.colour),
         .trim = large ? mixed(trim, {1, 0.84f, 0.52f}, 0.35f) : trim,
         .gem = colourOf(look::ramp(e.value("gem", "red")).at(0.56f)),
         .cloth = mixed(colourOf(look::ramp(e.value("cloth", "lacquer")).at(0.45f)), Colour::of(metal->second.colour),
                        metal->second.rank > 2 && e.number("school", 0) > 1 ? 0.4f : 0.f)});
    float reach = 1;
    thing.middle(&reach);
    const Picture all =
        thing.draw({.direction = 4, .pixels = 0.55 * side / reach, .jewel = true, .portrait = true}).picture;
    return all.cut(all.opaqueBox());
}

}  // namespace

Picture worn(const std::string& id, bool upright, bool large, const Bust& part) {
    static const std::vector<Look> looks = readLooks(supplies().looks);
    for (const Look& look : looks)
        for (const Look::Shown& shown : look.pictures) {
            if (shown.picture != id || shown.sex == 2) continue;
            Picture picture = drawn(look, upright, large, part);
            for (Pixel& p : picture.px)
                p.r = uint8_t(p.r * (shown.tint >> 16 & 255) / 255), p.g = uint8_t(p.g * (shown.tint >> 8 & 255) / 255),
                p.b = uint8_t(p.b * (shown.tint & 255) / 255);
            return picture;
        }
    return {};
}

Picture thingOf(const Entry& e, int side) {
    const std::string look = e.value("look");
    if (look.empty()) return e.value("ware").empty() ? Picture() : crafted(e, side);
    Picture thing =
        worn(look, e.has("upright"), isLarge(side), {0.01f * e.number("bust", 0), 0.01f * e.number("high", 110)});
    if (!thing.w) missing("look " + look);
    return thing;
}

}  // namespace art
