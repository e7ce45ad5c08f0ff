/*
 * Draws children and the things they carry by modelling them at grown-up size and then shrinking
 * them. childJobs() makes the jobs, paint() turns one look and sex into three figures (acting on
 * maps, and in windows from the front and from the sides), and draw() makes their drawings. Body
 * and toy pass through the same shrink(), so they still fit together after a fall. tryChild() puts
 * samples on one picture and writes no figure.
 */
#include "art/figures/Children.h"

#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/common/Scale.h"
#include "art/figures/Acts.h"
#include "art/figures/Retouch.h"
#include "art/figures/model/Child.h"

namespace art {
namespace {

constexpr float size = 0.74f;

/// What was made for somebody grown up who stands, made small, and laid down where he falls.
void shrink(Sculpture& s, const Pose& pose) {
    // A fall of 1 turns by 0.47 * 180, or 84.6 degrees, about a point 0.06 up. That height is in
    // grown-up measure, so the turn comes before the scaling.
    if (pose.fall != 0) s.turn({1, 0, 0}, -pose.fall * pi * 0.47f, {0, 0.06f, 0});
    s.scale({}, size);
}

Sculpture childOf(const Outfit& dress, int sex, Pose pose) {
    const Pose asked = pose;
    // The body is built upright, and shrink() lays it down by the fall first asked for; left in
    // the pose, the fall could count twice.
    pose.fall = 0;
    Sculpture child = childBody(dress, sex == 2, pose);
    shrink(child, asked);
    return child;
}

/// The floor is dark around the feet of whoever stands in a window.
Cel footing(double pixels) {
    const int w = int(0.26 * pixels), h = w / 2;
    Cel cel{Picture(2 * w, 2 * h), -w, -h};
    for (int y = 0; y < 2 * h; ++y)
        for (int x = 0; x < 2 * w; ++x) {
            // `far` is 1 on the rim of an ellipse and more in the corners, where without the max
            // pow() would get a negative base and give NaN. Halfway out alpha is 150 * 0.354, cut
            // to 53.
            const double far = std::hypot((x + 0.5) / w - 1, (y + 0.5) / h - 1);
            cel.picture.at(x, y) = {12, 7, 5, uint8_t(150 * std::pow(std::max(0., 1 - far), 1.5))};
        }
    return cel;
}

Cel draw(const Look& look, Pose pose, int direction, double pixels, int sex, bool onMap) {
    Sculpture::View view{.direction = direction, .pixels = pixels, .portrait = !onMap};
    const auto shine = [&](const Cel& cel) { return look.halo ? withHalo(cel, *look.halo) : cel; };
    if (const auto* dress = std::get_if<Outfit>(&look.what)) {
        Outfit worn = *dress;
        worn.close = !onMap;
        Sculpture child = childOf(worn, sex, pose);
        child.shade(onMap ? 0.f : 0.35f);  // a large head keeps off much light
        return over(onMap ? child.drawShadow(view) : footing(pixels), shine(child.draw(view)));
    }
    // Made before pose.fall is cleared below, so that the bearer lies as the toy will. The view
    // holds only its address, so it must live until the toy is drawn.
    const Sculpture bearer = childOf({}, sex, pose);
    view.hider = &bearer;
    const Pose asked = pose;
    pose.fall = 0;
    Sculpture toy = heroWeapon(std::get<Weapon>(look.what), pose, direction);
    // This has to happen while the toy is upright: after a fall the y axis no longer runs along
    // the body.
    toy.squeeze({0, 1, 0}, childLow, {});
    shrink(toy, asked);
    return shine(toy.draw(view));
}

constexpr int detail = 200, detailOnMap = 120;
// `detail` is a factor of the size, so what is drawn and what write() is told change together; at
// 200 the size is about 6.88 * heroPixels.
constexpr double nearer = 1.22,  // in windows they fill the place of a hero
    large = nearer * 0.0282 * detail * heroPixels;
Pose waiting(int sex) { return poseOf(sex == 2 ? "graceful" : "proud", 0); }

bool paint(const Folders& folders, const Look& look, int sex) {
    constexpr int facing = 4;
    const std::string digit = std::to_string(sex);
    const Pose pose = waiting(sex);
    Figure small = perform(actsOnFoot(), [&](const Action& action, float moment, int direction) {
        return draw(look, poseOf(action.name, moment), direction, heroPixels * detailOnMap / 100, sex, true);
    });
    Figure front, sides;
    front.frame("", front.add(draw(look, pose, facing, large, sex, false)), 60);
    // Direction 4 is left out, as `front` holds it.
    for (int direction = 0; direction < facing; ++direction)
        sides.frame("stand_d" + std::to_string(direction), sides.add(draw(look, pose, direction, large, sex, false)),
                    60);
    const std::string sheet = "effect/" + look.name + "_" + digit;
    return write(folders, std::move(small), look.pictures,
                 {.sheet = "scene/player/" + look.name + "_" + digit + "_",
                  .before = "scene/player/" + digit,
                  .sex = sex,
                  .detail = detailOnMap}) &&
           write(folders, std::move(front), look.pictures,
                 {.sheet = sheet + "_",
                  .before = "effect/" + digit,
                  .after = "_1",
                  .sex = sex,
                  .directional = false,
                  .detail = detail}) &&
           write(folders, std::move(sides), look.pictures,
                 {.sheet = sheet + "t_", .before = "effect/" + digit, .after = "_t", .sex = sex, .detail = detail});
}

}  // namespace

Picture tryChild(const Folders& folders, const std::string& name) {
    constexpr int w = 400, h = 620, small = w / 4;
    const int sex = name.ends_with("/2") ? 2 : 1;
    const std::vector<Look> looks = readLooks(folders.recipes + "/children.txt");
    // Without a slash find() gives npos, so substr() takes the whole name, and the sex above is 1.
    const Look* look = findLook(looks, name.substr(0, name.find('/')));
    if (!look) throw std::runtime_error("no child " + name);
    Picture picture(w, h);
    for (Pixel& p : picture.px) p = {74, 62, 56, 255};
    const auto put = [&](const Cel& cel, int x, int y) { picture.draw(cel.picture, x + cel.x, y + cel.y); };
    put(draw(*look, waiting(sex), 4, large, sex, false), w / 2, h - 170);
    // The small ones are placed at x = 50, 150, 250 and 350, in directions 4 down to 1, standing
    // and running by turns.
    for (int i = 0; i < 4; ++i)
        put(draw(*look, poseOf(i % 2 ? "run" : "stand", 0.3f), 4 - i, heroPixels, sex, true), small * i + small / 2,
            h - 40);
    return picture;
}

// Each look gives two jobs, one for each sex. Their closures copy folders and the look, because
// the list read here is gone after the loop.
std::vector<Job> childJobs(const Folders& folders) {
    std::vector<Job> jobs;
    for (const Look& look : readLooks(folders.recipes + "/children.txt"))
        for (const int sex : {1, 2})
            jobs.push_back({"child " + look.name + " " + std::to_string(sex),
                            look.recipe,
                            [=] { return paint(folders, look, sex); },
                            {"Wardrobe", "model/Child"}});
    return jobs;
}

}  // namespace art
