#include "art/figures/model/SaddleCloth.h"

#include <algorithm>
#include <cmath>

#include "art/figures/model/Cloth.h"
#include "art/figures/model/Shapes.h"

namespace art {

Picture saddleCloth(Colour cloth, Colour hem) {
    constexpr int size = 192;
    Picture picture(size, size);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            const float u = (float(x) + 0.5f) / size, v = (float(y) + 0.5f) / size, low = std::min(u, 1 - u),
                        rim = std::min({low - 0.05f, v, 1 - v}), weave = 0.92f + 0.08f * float((x / 2 + y / 2) % 2),
                        worn = 0.86f + 0.28f * noise(u * 9, v * 9, 4);
            Colour c = mixed(cloth, hem, 0.55f * clouds(v, 1 - 2 * low, 3, 3));
            if (rim < 0) c = hem * (y % 6 < 2 ? 0.25f : 0.75f);  // the fringe
            else if (rim < 0.075f) c = hem * (rim < 0.012f || rim > 0.063f ? 0.5f : 1.f);
            else if (rim < 0.10f) c = cloth * 0.55f;
            else if (rim < 0.115f) c = hem * 0.8f;
            // less light reaches it where it hangs
            picture.at(x, y) = pixelOf(c * (weave * worn * std::lerp(0.55f, 1.f, softly(0, 0.34f, low))));
        }
    return picture;
}

}  // namespace art
