/*
 * Packs pictures into as few and as small pages as a greedy search finds. pack() trims the frames,
 * sets equal ones aside, sorts the rest by height and lets a Skyline place them page by page; at
 * the end the equal ones take over the place of their original. write() packs first, then saves
 * the pages and a text that lists pages and frames. Frames are handled by pointer while packing,
 * so frames_ must not grow meanwhile.
 */
#include "art/common/Atlas.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <sstream>
#include <string_view>
#include <unordered_map>

#include "art/common/Work.h"

namespace art {
namespace {

constexpr int border = 1;  // each frame's edge is repeated around it, so that smooth sampling never sees a neighbour

/// The upper outline of what is placed so far, as steps from left to right.
class Skyline {
public:
    // Steps are sorted by x, the first at 0, and each reaches to the next one or to the page's
    // right side. Its y is the depth down to which that stretch is taken; an empty page is one
    // step of depth 0.
    Skyline(int width, int height) : width_(width), height_(height), steps_{{0, 0}} {}

    // Tries the left end of every step, rests the box on the deepest step beneath it and keeps the
    // place with the highest lower edge, the leftmost among equals. As bestBottom starts at
    // height_ + 1, a box that would stick out below is never chosen. On failure nothing changes, x
    // and y included.
    bool place(int w, int h, int& x, int& y) {
        size_t best = steps_.size();
        int bestBottom = height_ + 1;
        for (size_t i = 0; i < steps_.size() && steps_[i].x + w <= width_; ++i) {
            int top = 0;
            for (size_t j = i; j < steps_.size() && steps_[j].x < steps_[i].x + w; ++j)
                top = std::max(top, steps_[j].y);
            if (top + h < bestBottom) best = i, bestBottom = top + h;
        }
        if (best == steps_.size()) return false;
        x = steps_[best].x, y = bestBottom - h;
        const int right = x + w;
        size_t end = best;
        while (end < steps_.size() && steps_[end].x < right) ++end;
        // What remains of the last covered step, at its old depth. On an empty page 100 wide, a
        // box of 30 x 20 turns the step (0, 0) into (0, 20) and (30, 0). Nothing remains if the
        // next step begins right there or the page ends. It must be read before the erase.
        const Step rest{right, steps_[end - 1].y};
        const bool restVisible = right < width_ && (end == steps_.size() || steps_[end].x > right);
        steps_.erase(steps_.begin() + long(best), steps_.begin() + long(end));
        if (restVisible) steps_.insert(steps_.begin() + long(best), rest);
        steps_.insert(steps_.begin() + long(best), Step{x, bestBottom});
        used = std::max(used, bestBottom);
        return true;
    }

    int used = 0;

private:
    struct Step {
        int x, y;
    };
    int width_, height_;
    std::vector<Step> steps_;
};

// Needs `border` free pixels on all sides of the target and a part that is not empty. Rows -1 and
// h are clamped to the first and last row, so the corners are filled too.
void putWithEdge(Picture& page, const Picture& picture, Box part, int x, int y) {
    for (int row = -border; row < part.h + border; ++row) {
        const Pixel* from = &picture.at(part.x, part.y + std::clamp(row, 0, part.h - 1));
        Pixel* to = &page.at(x, y + row);
        std::copy_n(from, part.w, to);
        std::fill_n(to - border, border, from[0]);
        std::fill_n(to + part.w, border, from[part.w - 1]);
    }
}

}  // namespace

void Atlas::add(std::string frame, Picture picture, Caps caps, Border border, Box points) {
    if (!points.w) points.w = picture.w, points.h = picture.h;
    frames_.push_back(
        {.name = std::move(frame), .picture = std::move(picture), .caps = caps, .border = border, .points = points});
}

std::vector<Picture> Atlas::pack(int maxSide) {
    // The keys look straight into the frames' pixels, so no picture may change while this map is
    // in use.
    std::unordered_map<std::string_view, Frame*> seen;
    std::vector<std::pair<Frame*, Frame*>> copies;  // equal pictures share their place
    std::vector<Frame*> open;
    double area = 0;
    int widest = 1, highest = 1;
    for (Frame& frame : frames_) {
        frame.visible = frame.caps.any() || frame.border == Border::Kept ? Box{0, 0, frame.picture.w, frame.picture.h}
                                                                         : frame.picture.opaqueBox();
        frame.page = frame.x = frame.y = 0;
        if (frame.visible.w == 0) continue;
        const std::string_view bytes(reinterpret_cast<const char*>(frame.picture.px.data()),
                                     frame.picture.px.size() * sizeof(Pixel));
        const auto [it, isNew] = seen.try_emplace(bytes, &frame);
        // Equal bytes are not enough: 2 x 3 and 3 x 2 pixels of one colour have the same, and the
        // same picture may be trimmed in one frame and whole in another. Such a frame is packed by
        // itself.
        if (!isNew && it->second->picture.w == frame.picture.w && it->second->visible.w == frame.visible.w &&
            it->second->visible.h == frame.visible.h) {
            copies.emplace_back(&frame, it->second);
            continue;
        }
        open.push_back(&frame);
        area += double(frame.visible.w + 2 * border) * (frame.visible.h + 2 * border);
        widest = std::max(widest, frame.visible.w + 2 * border);
        highest = std::max(highest, frame.visible.h + 2 * border);
    }
    // Tall frames first make flat steps. The stable sort keeps equals in the order they were
    // added, so the same input gives the same pages.
    std::stable_sort(open.begin(), open.end(), [](const Frame* a, const Frame* b) {
        return std::pair(a->visible.h, a->visible.w) > std::pair(b->visible.h, b->visible.w);
    });

    std::vector<Picture> pages;
    while (!open.empty()) {
        // the smallest square-like page that holds what is left, else a full one
        int side = std::min(maxSide, std::max({widest, highest, int(std::sqrt(area) * 1.02)}));
        const int page = int(pages.size());
        std::vector<Frame*> placed, left;
        // Each try begins with an empty page, about a sixteenth larger: 100, then 107. The 1 makes
        // even sides below 16 grow.
        for (;; side = std::min(maxSide, side + side / 16 + 1)) {
            Skyline skyline(side, side);
            placed.clear(), left.clear();
            for (Frame* frame : open) {
                const Box& v = frame->visible;
                const bool fits = skyline.place(v.w + 2 * border, v.h + 2 * border, frame->x, frame->y);
                (fits ? placed : left).push_back(frame);
                // Below the full size one misfit is enough to try a larger page; at full size the
                // search goes on, so that smaller frames still fill the gaps.
                if (!fits && side < maxSide) break;
            }
            if (left.empty() || side == maxSide) {
                if (!placed.empty()) pages.emplace_back(side, skyline.used);
                break;
            }
        }
        if (placed.empty()) return {};  // a frame is larger than a page may be
        for (Frame* frame : placed) {
            // The place includes the border; from here on x and y mean the picture itself, which
            // is also what the copies receive below.
            frame->page = page, frame->x += border, frame->y += border;
            putWithEdge(pages.back(), frame->picture, frame->visible, frame->x, frame->y);
            area -= double(frame->visible.w + 2 * border) * (frame->visible.h + 2 * border);
        }
        open = std::move(left);
    }
    for (const auto& [copy, original] : copies)
        copy->page = original->page, copy->x = original->x, copy->y = original->y;
    return pages;
}

bool Atlas::write(const std::string& dir, const std::string& name, int maxSide, int quality) {
    const std::vector<Picture> pages = pack(maxSide);
    // No pages although something is visible means that a frame was too large. An atlas of nothing
    // but empty frames is still written, without a page.
    if (pages.empty() && std::any_of(frames_.begin(), frames_.end(), [](const Frame& f) { return f.visible.w > 0; }))
        return false;
    const std::string base = dir + "/" + name;
    std::vector<std::function<bool()>> jobs;
    std::ostringstream text;
    for (size_t i = 0; i < pages.size(); ++i) {
        text << "page " << name << i << ".webp " << pages[i].w << ' ' << pages[i].h << '\n';
        // `i` is copied because the job runs after the loop; `pages` is only referred to and lives
        // until inParallel returns.
        jobs.push_back([&, i] { return pages[i].saveWebp(base + std::to_string(i) + ".webp", quality, 95); });
    }
    // Frames are listed in the order they were added. One with more pixels than points gets a last
    // number in steps of 50, at least 150: 400 pixels for 200 points give 50 * 4 = 200.
    for (const Frame& f : frames_) {
        text << f.name;
        for (const int number : {f.page, f.x, f.y, f.visible.w, f.visible.h, f.visible.x, f.visible.y, f.points.w,
                                 f.points.h, f.caps.left, f.caps.top, f.caps.right, f.caps.bottom})
            text << ' ' << number;
        // pixels for 100 points; a size that does not divide evenly loses half a pixel at its end
        if (f.picture.w > f.points.w) text << ' ' << 50 * std::max(3, 2 * f.picture.w / f.points.w);
        text << '\n';
    }
    // Removes pages left from an earlier, longer run: if there were three and now there is one, 1
    // and 2 go and the search ends at 3.
    for (size_t i = pages.size(); std::filesystem::remove(base + std::to_string(i) + ".webp");) ++i;
    // The text comes last, and only if every page was saved, so that it never names a page that
    // failed.
    return inParallel(jobs) && writeIfChanged(base + ".atlas", text.str());
}

}  // namespace art
