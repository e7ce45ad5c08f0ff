#include "art/sheets/ladies/Ladies.h"

#include <algorithm>
#include <map>

#include "art/sheets/ladies/Sitting.h"

namespace art {
namespace {

const std::map<std::string, Lady>& ladies() {
    static const std::map<std::string, Lady> all{
        {"healer",
         {.smile = 0.35f,
          .inner = 0xfbfaf6,
          .robe = 0x8db8da,
          .robeLow = 0xe8f1f6,
          .band = 0x5d8fb8,
          .pattern = 0xf4fbff,
          .ribbon = 0xc4dcec,
          .gem = 0x6fc4e0}},
        {"girl",
         {.young = 1,
          .smile = 0.9f,
          .eyes = 1.10f,
          .size = 0.94f,
          .inner = 0xf9d9dc,
          .robe = 0x7fbf9e,
          .robeLow = 0xe9f4e6,
          .band = 0x3f8a6b,
          .pattern = 0xf6fff4,
          .ribbon = 0x58ad88,
          .gem = 0xf08aa0,
          .hair = Lady::Hair::Buns}},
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
    Silk silk({.left = 196 - 0.5f * float(w) / scale, .top = 400 - float(h) / scale, .scale = scale, .w = w, .h = h});
    const Sitting sitting(lady, silk);
    paintHairBehind(sitting), paintNeckAndDress(sitting), paintFace(sitting), paintHair(sitting);
    dusk(silk);
    return silk.finished();
}

}  // namespace art
