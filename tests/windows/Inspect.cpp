/*
 * Walks a node tree in search of two faults: texts that stick out of their box and drawn things
 * that reach beyond the screen. Findings are collected in the order of the walk, a node before its
 * children. Lines in layout files can excuse a finding by its kind and a name; bringing the two
 * together is left to the caller. The remaining functions tell tests which views are registered
 * and which buttons a tree shows.
 */
#include "tests/windows/Inspect.h"

#include <algorithm>
#include <cstdio>

#include "engine/app/Screen.h"
#include "engine/files/Files.h"
#include "engine/node/Label.h"
#include "engine/node/Shapes.h"
#include "engine/node/Sprite.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/UIButton.h"
#include "gamecore/ui/ViewRegistry.h"

namespace {

constexpr float kSlack = 2;

// Edges that touch count as inside, and the slack widens the outer box on both sides: with a slack
// of 2, a box from -2 to 962 still fits 0 to 960.
bool holds(const Rect& outer, const Rect& inner, float slackX, float slackY) {
    return inner.x >= outer.x - slackX && inner.right() <= outer.right() + slackX && inner.y >= outer.y - slackY &&
           inner.top() <= outer.top() + slackY;
}
std::string text(const Rect& r) {
    char out[64];
    std::snprintf(out, sizeof out, "%.0f..%.0f × %.0f..%.0f", double(r.x), double(r.right()), double(r.y),
                  double(r.top()));
    return out;
}

struct Walk {
    std::vector<Finding> found;

    void add(const char* what, const Node& node, std::string detail) {
        Finding f{what, {}, std::move(detail)};
        // Nameless nodes are left out, so the first name may belong to something around the node.
        for (const Node* n = &node; n; n = n->getParent())
            if (!n->getName().empty()) f.names.push_back(n->getName());
        if (!node.getText().empty()) f.detail = "\"" + node.getText() + "\" " + f.detail;
        found.push_back(std::move(f));
    }

    /// A text belongs into the nearest thing around it that has a size.
    void checkText(const Node& node) {
        const auto* label = dynamic_cast<const Label*>(&node);
        if ((!label && !dynamic_cast<const HtmlLabel*>(&node)) || node.getText().empty()) return;
        const Size size = node.getContentSize();
        // the line's height has room above and below the glyphs
        const float air = label ? label->getStyle().size * 0.2f : 4;
        // Only a Label's text height is compared with its own box. At font size 20 the air is 4,
        // so a box 25 high takes a text of up to 29.
        if (label && label->getTextHeight() > size.height + air) add("text-outside", node, "is higher than its box");
        // Containers without a size are passed over, and the first one with a size decides alone.
        // A ClipNode met on the way ends the search before its size is looked at.
        for (const Node* around = node.getParent(); around; around = around->getParent()) {
            if (dynamic_cast<const ClipNode*>(around)) return;  // it may scroll there
            const Size room = around->getContentSize();
            if (room.width <= 0 || room.height <= 0) continue;
            // Goes out to the screen and back into the container, so that both boxes are compared
            // in the container's own coordinates.
            const Rect box = (around->toScreen().inverse() * node.toScreen()).box(node.getBox());
            if (!holds(around->getBox(), box, kSlack, air))
                add("text-outside", node, text(box) + " in " + text(around->getBox()));
            return;
        }
    }

    void checkPlace(const Node& node, const Rect& clip) {
        const bool seen = dynamic_cast<const Sprite*>(&node) || dynamic_cast<const Label*>(&node) ||
                          dynamic_cast<const HtmlLabel*>(&node) || dynamic_cast<const ColorBox*>(&node);
        // Cutting comes first: what a clip hides cannot count as off the screen.
        const Rect box = node.toScreen().box(node.getBox()).cutBy(clip);
        const Rect screen{0, 0, Screen::size().width, Screen::size().height};
        if (!seen || box.width <= 0 || box.height <= 0) return;
        const bool covers = holds(box, screen, 1, 1);  // veils and backdrops
        if (!covers && !holds(screen, box, kSlack, kSlack)) add("off-screen", node, text(box) + " on " + text(screen));
    }

    // An invisible or fully transparent node ends the walk for everything below it. The clip is a
    // copy, so narrowing it for the children leaves the siblings' clip as it was.
    void visit(const Node& node, Rect clip) {
        if (!node.isVisible() || node.getOpacity() == 0) return;
        checkText(node);
        checkPlace(node, clip);
        if (dynamic_cast<const ClipNode*>(&node)) clip = clip.cutBy(node.toScreen().box(node.getBox()));
        for (auto& child : node.getChildren()) visit(*child, clip);
    }
};

}  // namespace

std::vector<Finding> inspect(const Node& view) {
    Walk walk;
    // Reaches from -1e6 to 1e6 both ways, far beyond any screen, so at first nothing is cut.
    walk.visit(view, {-1e6f, -1e6f, 2e6f, 2e6f});
    return std::move(walk.found);
}

bool Exception::covers(const Finding& f) const {
    return what == f.what && (element == "*" || std::find(f.names.begin(), f.names.end(), element) != f.names.end());
}

std::vector<Exception> exceptionsOf(const std::string& layoutFile) {
    std::vector<Exception> all;
    const std::string text = Files::readText(layoutFile);
    for (size_t at = 0; at < text.size();) {
        // A last line without a line break ends at the text's size; the step past it then ends the
        // loop.
        const size_t end = std::min(text.find('\n', at), text.size());
        const std::string line = text.substr(at, end - at);
        at = end + 1;
        char what[64] = {}, element[128] = {}, reason[256] = {};
        // All three parts have to be read: without a colon and a reason the result is 2, and the
        // line allows nothing. The widths leave room for the closing zero.
        if (std::sscanf(line.c_str(), "# allow %63s %127[^:]: %255[^\n]", what, element, reason) == 3)
            all.push_back({what, element, reason});
    }
    return all;
}

std::vector<std::string_view> allViews() {
    std::vector<std::string_view> all;
    for (auto& [name, open] : ViewRegistry::all()) all.push_back(name);
    return all;
}

std::vector<Ref<>> buttonsIn(const Node& node) {
    std::vector<Ref<>> all;
    if (!node.isVisible()) return all;
    if (dynamic_cast<const UIButton*>(&node)) all.emplace_back(const_cast<Node*>(&node));
    for (auto& child : node.getChildren()) std::ranges::copy(buttonsIn(*child), std::back_inserter(all));
    return all;
}
