#include "art/sheets/ladies/Ladies.h"

#include <algorithm>
#include <map>

#include "art/sheets/ladies/Sitting.h"

namespace art {
namespace {

const std::map<std::string, Lady>& ladies() {
    using Hair = Lady::Hair;
    using Crown = Lady::Crown;
    using Cut = Lady::Cut;
    static const std::map<std::string, Lady> all{
        {"healer",
         {.smile = 0.35f,
          .inner = 0xfbfaf6,
          .robe = 0x5f9fd4,
          .robeLow = 0xc2dff0,
          .band = 0x3f7cb0,
          .pattern = 0xf4fbff,
          .ribbon = 0xc4dcec,
          .gem = 0x6fc4e0,
          .metal = 0xb8cce0,
          .crown = Crown::Lotus}},
        {"girl",
         {.jaw = 1.06f,
          .eyes = 1.10f,
          .open = 1.06f,
          .smile = 0.9f,
          .size = 1,
          .tilt = 0.05f,
          .hair = Hair::Buns,
          .inner = 0xf9d9dc,
          .robe = 0x44a880,
          .robeLow = 0xb8dcc0,
          .band = 0x2c7a5a,
          .pattern = 0xf6fff4,
          .ribbon = 0x58ad88,
          .gem = 0xf08aa0,
          .crown = Crown::Peonies}},
        {"lady",
         {.wide = 0.97f,
          .jaw = 0.95f,
          .eyes = 0.96f,
          .open = 0.9f,
          .slant = 1.4f,
          .arch = 1.5f,
          .smile = 0.2f,
          .mark = true,
          .turn = 0.05f,
          .tilt = 0.05f,
          .falls = 1,
          .hair = Hair::Cloud,
          .cut = Cut::Court,
          .inner = 0xfff6f4,
          .robe = 0xd85c90,
          .robeLow = 0xe890b4,
          .band = 0xb03068,
          .pattern = 0xfff0d0,
          .ribbon = 0xf0a0c0,
          .gem = 0xd83048,
          .cape = 0xec9cbc,
          .crown = Crown::Pins}},
        {"dancer",
         {.wide = 0.98f,
          .eyes = 1.05f,
          .slant = 1.8f,
          .lips = 1.15f,
          .arch = 1.8f,
          .smile = 0.6f,
          .rouge = 1.4f,
          .mark = true,
          .turn = 0.15f,
          .tilt = -0.12f,
          .hair = Hair::Ponytail,
          .deep = 0x120606,
          .body = 0x44241e,
          .shine = 0xa87864,
          .cut = Cut::Bodice,
          .inner = 0xf8e0c0,
          .robe = 0xf0709c,
          .robeLow = 0xffb8cc,
          .band = 0xc83868,
          .pattern = 0xfff4d8,
          .ribbon = 0xff90b0,
          .gem = 0xf85080,
          .crown = Crown::Lotus}},
        {"wife",
         {.wide = 1.05f,
          .jaw = 1.10f,
          .eyes = 0.9f,
          .open = 0.86f,
          .lips = 0.95f,
          .brow = 1.1f,
          .arch = 0.6f,
          .smile = 0.45f,
          .years = 0.1f,
          .turn = 0.12f,
          .tilt = 0.0f,
          .falls = 1,
          .hair = Hair::Wound,
          .cut = Cut::Jacket,
          .inner = 0xf4e8d4,
          .robe = 0xa8443c,
          .robeLow = 0xb85c4c,
          .band = 0x6c2c28,
          .pattern = 0xe8c890,
          .ribbon = 0x8c3c34,
          .gem = 0x58a078,
          .metal = 0xc89858,
          .plain = true,
          .crown = Crown::Comb}},
        {"maid",
         {.wide = 1.03f,
          .jaw = 1.06f,
          .chin = 0.96f,
          .eyes = 1.04f,
          .open = 1.05f,
          .slant = 0.6f,
          .mouth = 0.86f,
          .arch = 0.4f,
          .smile = 0.3f,
          .size = 1,
          .turn = 0.07f,
          .tilt = 0.07f,
          .hair = Hair::Rings,
          .cut = Cut::Jacket,
          .inner = 0xf4f8f8,
          .robe = 0x4888a0,
          .robeLow = 0x88b8c4,
          .band = 0x2c5c74,
          .pattern = 0xe8f4f4,
          .ribbon = 0xe08890,
          .gem = 0xf0a8b0,
          .metal = 0xd0d8dc}},
        {"enchantress",
         {.wide = 0.96f,
          .jaw = 0.94f,
          .open = 0.92f,
          .slant = 1.9f,
          .brow = 1.15f,
          .arch = 1.2f,
          .smile = 0.1f,
          .mark = true,
          .turn = 0.14f,
          .tilt = -0.03f,
          .hair = Hair::Crowned,
          .deep = 0x0c080c,
          .body = 0x30222c,
          .shine = 0x887484,
          .cut = Cut::Court,
          .inner = 0xf8fcff,
          .robe = 0x2470c8,
          .robeLow = 0x4890dc,
          .band = 0x184c98,
          .pattern = 0xf0e0a0,
          .ribbon = 0x80c0f0,
          .gem = 0x48d0f4,
          .cape = 0x1c4088,
          .crown = Crown::Phoenix}},
        {"taoist3/2",
         {.wide = 1.0f,
          .eyes = 0.98f,
          .open = 0.94f,
          .slant = 1.2f,
          .brow = 1.2f,
          .arch = 0.7f,
          .smile = 0.25f,
          .mark = false,
          .turn = 0.06f,
          .tilt = -0.04f,
          .falls = 1,
          .hair = Hair::Topknot,
          .cut = Cut::Court,
          .inner = 0xffffff,
          .robe = 0xdce8e0,
          .robeLow = 0xf0f6f0,
          .band = 0x1c7860,
          .pattern = 0xe8fff4,
          .ribbon = 0x30b090,
          .gem = 0x40e0b0,
          .metal = 0x90d0b0,
          .cape = 0x2c9c78,
          .crown = Crown::Lotus}},
        {"granny",
         {.wide = 1.05f,
          .jaw = 1.08f,
          .eyes = 0.84f,
          .open = 0.7f,
          .slant = -0.4f,
          .lips = 0.7f,
          .brow = 0.8f,
          .smile = 0.48f,
          .years = 1,
          .rouge = 0.6f,
          .turn = 0.11f,
          .tilt = -0.07f,
          .hair = Hair::Wound,
          .deep = 0x3c3836,
          .body = 0x8c8682,
          .shine = 0xf0ece8,
          .inner = 0xece4d4,
          .robe = 0x74604c,
          .robeLow = 0x8c7860,
          .band = 0x4c3c2c,
          .pattern = 0xd8c090,
          .ribbon = 0x54463a,
          .gem = 0x58a078,
          .metal = 0xc09850,
          .cape = 0x8c3c34,
          .plain = true,
          .shawl = true,
          .crown = Crown::Band}},
    };
    return all;
}

/// Warm light from her left: the other side and what is low turn to dusk, and a rim of light runs along it.
void dusk(Silk& silk) {
    const Mask body = silk.body();
    Mask away = body;
    for (int y = 0; y < away.h; ++y)
        for (int x = 0; x < away.w; ++x) {
            const float low = float(y) / float(away.h), aside = std::clamp(0.62f - float(x) / float(away.w), 0.f, 1.f);
            away.at(x, y) = std::min(1.f, 0.50f * aside + 0.30f * low * low * low);
        }
    silk.glaze({away, 0, 0}, Tint(0.76f, 0.55f, 0.48f));
    const int wide = int(1.4f * silk.window.scale);
    silk.light({(body - body.moved(wide, wide / 2)).blurred(1) * 1.5f, 0, 0}, Tint(0.95f, 0.76f, 0.54f, 0.6f));
}

}  // namespace

Picture ladyBust(const std::string& who, int w, int h, float point) {
    const auto found = ladies().find(who);
    if (found == ladies().end()) return {};
    const Lady& lady = found->second;
    const float scale = point * lady.size;
    const int below = int(40 * scale);  // folds run on where it is cut off
    Silk silk(
        {.left = 196 - 0.5f * float(w) / scale, .top = 400 - float(h) / scale, .scale = scale, .w = w, .h = h + below});
    const Sitting sitting(lady, silk);
    paintHairBehind(sitting), paintNeckAndDress(sitting), paintFace(sitting), paintHair(sitting);
    dusk(silk);
    return silk.finished().cut({0, 0, w, h});
}

}  // namespace art
