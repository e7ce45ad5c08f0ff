/*
 * Turns drawings and the actions made of them into numbered sheets and a text that says where each
 * frame lies. Drawings are added first and frames refer to them by index; writeSheets then packs
 * them and notes their places, and define writes these out. That order matters, since writeSheets
 * moves the pictures away and define reads the places it noted.
 */
#include "art/figures/Figure.h"

#include <cstdio>
#include <sstream>

#include "art/common/Atlas.h"
#include "art/common/Work.h"
#include "art/figures/Job.h"

namespace art {

int Figure::add(Cel cel) {
    const std::string_view bytes(reinterpret_cast<const char*>(cel.picture.px.data()), cel.picture.px.size() * 4);
    const size_t mark = std::hash<std::string_view>{}(bytes);
    // The hash only finds a candidate; place, width and pixels must agree too. If two drawings
    // merely share a hash, the newer takes the entry and the older keeps its index.
    if (const auto it = known_.find(mark); it != known_.end()) {  // breathing out shows what breathing in did
        const Cel& same = cels_[it->second];
        if (same.x == cel.x && same.y == cel.y && same.picture.w == cel.picture.w && same.picture.px == cel.picture.px)
            return it->second;
    }
    known_[mark] = int(cels_.size());
    cels_.push_back(std::move(cel));
    return int(cels_.size()) - 1;
}

void Figure::frame(const std::string& key, int drawing, int interval) {
    // Only the last action is compared, so the frames of a key must come in one run; returning to
    // it later would start a second action of that name.
    if (actions_.empty() || actions_.back().first != key) actions_.push_back({key, {}});
    actions_.back().second.push_back({drawing, interval});
}

bool Figure::writeSheets(const std::string& assets, const std::string& sheets, Seen seen) {
    Atlas atlas;
    for (Cel& cel : cels_) atlas.add({}, std::move(cel.picture));
    const std::vector<Picture> pages = atlas.pack();
    if (pages.empty()) return false;
    for (size_t i = 0; i < cels_.size(); ++i) {
        const Atlas::Frame& f = atlas.frames()[i];
        // Packing trims clear edges, so the place moves by what was cut: a drawing at x = -20 that
        // loses 5 columns lies at -15.
        placed_.push_back(
            {f.page, {f.x, f.y, f.visible.w, f.visible.h}, cels_[i].x + f.visible.x, cels_[i].y + f.visible.y});
    }
    for (size_t i = 0; i < pages.size(); ++i) {
        sheets_.push_back(sheets + std::to_string(i) + ".webp");
        const std::string file = assets + "/" + sheets_.back();
        if (!(seen == Seen::OnMaps ? pages[i].saveWebp(file, 83, 72) : pages[i].saveWebp(file, 90))) return false;
    }
    return true;
}

bool Figure::define(const std::string& assets, const std::string& figure, const Definition& definition) const {
    std::ostringstream text;
    text << "figure " << nameOf(figure) << " dirs " << definition.directional;
    if (definition.seat) text << " seat " << definition.seat;
    if (definition.detail != 100) text << " detail " << definition.detail;
    if (definition.girth) text << " girth " << definition.girth;
    text << '\n';
    for (const std::string& sheet : sheets_) {
        text << "sheet " << sheet;
        if (definition.tint != 0xffffff) {
            char colour[16];
            std::snprintf(colour, sizeof colour, " tint %06x", definition.tint);
            text << colour;
        }
        text << '\n';
    }
    for (const auto& [key, frames] : actions_) {
        // Every frame line below belongs to the action named last.
        text << "action " << (key.empty() ? nameOf(figure) : key) << " 1\n";
        for (const Frame& f : frames) {
            const Placed& p = placed_[f.drawing];
            text << p.sheet << ' ' << p.box.x << ' ' << p.box.y << ' ' << p.box.w << ' ' << p.box.h << ' ' << p.x << ' '
                 << p.y << ' ' << f.interval << '\n';
        }
    }
    return writeIfChanged(assets + "/" + figure + ".fig", text.str());
}

}  // namespace art
