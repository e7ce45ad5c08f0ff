/*
 * Looks at the node tree as a player would: finds nodes by path, names them, measures what can be
 * seen of them and tells what covers them. The walks follow the drawing order, from the bottom up,
 * and leave out a hidden node with everything in it. Nothing is kept between calls, so a found
 * node is only good as long as the tree keeps it. summary builds on find and list to explain a
 * path that led nowhere.
 */
#include "engine/drive/Look.h"

#include <cmath>
#include <cstdlib>
#include <sstream>

#include "engine/app/Screen.h"
#include "engine/drive/Drive.h"
#include "engine/node/Node.h"
#include "engine/node/Shapes.h"

namespace {

bool isVisible(const Node& n) { return n.isVisible() && n.getOpacity() > 0; }
// The whole name, class or text has to match; parts of a text are for readsIn.
bool isCalled(const Node& n, std::string_view name) {
    return n.getName() == name || n.getClassName() == name || n.getText() == name;
}

// Parents come before their children and lower nodes before higher ones. It also looks inside a
// match, so nested ones of the same name are found too.
void collect(const Node& from, std::string_view name, std::vector<Node*>& found) {
    for (Node* child : from.getDrawingOrder()) {
        if (!isVisible(*child)) continue;
        if (isCalled(*child, name)) found.push_back(child);
        collect(*child, name, found);
    }
}

// Takes the path apart from the left. If a match does not contain the rest, the next one is tried:
// of two BagViews the lower is used when only that has the cell.
Node* search(const Node& from, std::string_view path, bool topmostFirst) {
    std::string_view name = path.substr(0, path.find('/'));
    // The minimum keeps a path without a slash in range: for "BagView" it is 7, not 8, and the
    // rest is empty.
    const std::string_view rest = path.substr(std::min(name.size() + 1, path.size()));
    size_t index = 0;
    if (const size_t open = name.rfind('['); open != name.npos && name.ends_with(']')) {
        // "Row[2]" gives 2; zero or no number gives 1. An index of 0 therefore means that there
        // were no brackets.
        index = size_t(std::max(std::atoi(std::string(name.substr(open + 1)).c_str()), 1));
        name = name.substr(0, open);
    }
    std::vector<Node*> all;
    collect(from, name, all);
    if (index > all.size()) return nullptr;
    if (index) all = {all[index - 1]};
    // Done after the index is applied, so "[1]" counts from the lowest even where the topmost is
    // preferred.
    if (topmostFirst) std::reverse(all.begin(), all.end());
    for (Node* node : all)
        if (Node* found = rest.empty() ? node : search(*node, rest, false)) return found;
    return nullptr;
}

// A node that gets no line still passes its children on, at the same depth, since they may reach
// beyond its box. Only a ClipNode narrows what they can show. The printed box is the whole one,
// not the part that is seen.
void describe(const Node& n, int depth, const Rect& clip, std::ostringstream& out) {
    if (!isVisible(n)) return;
    const Rect box = n.toScreen().box(n.getBox()), seen = box.cutBy(clip);
    const std::string text = n.getText();
    if (seen.width >= 0 && seen.height >= 0 && (!n.getName().empty() || !text.empty() || n.getTouch())) {
        out << std::string(size_t(depth++) * 2, ' ') << n.getName() << (n.getName().empty() ? "" : " ")
            << n.getClassName() << ' ' << std::lround(box.x) << ' ' << std::lround(box.y) << ' '
            << std::lround(box.width) << 'x' << std::lround(box.height);
        if (!text.empty()) out << " \"" << text << '"';
        out << '\n';
    }
    const Rect inner = dynamic_cast<const ClipNode*>(&n) ? seen : clip;
    for (const Node* child : n.getDrawingOrder()) describe(*child, depth, inner, out);
}

// The words must stand within the text of a single node; `from` itself is not asked.
bool readsIn(const Node& from, std::string_view words) {
    const auto& children = from.getDrawingOrder();
    return std::any_of(children.begin(), children.end(), [&](const Node* child) {
        return isVisible(*child) && (child->getText().find(words) != std::string::npos || readsIn(*child, words));
    });
}

/// Names and texts in a view, or the views of all layers.
void list(const Node& from, int levels, std::string& all) {
    // With `levels` below zero, named or written nodes of any depth are told; otherwise just those
    // exactly that far down, so 1 means grandchildren. Past 300 characters nothing is added. A
    // name already contained in the line is left out.
    for (const Node* child : from.getDrawingOrder()) {
        const Rect seen = Drive::visibleBox(*child);
        if (!isVisible(*child) || seen.width < 0 || seen.height < 0 || all.size() > 300) continue;
        const bool known = !child->getName().empty() || !child->getText().empty();
        const std::string name = Drive::nameOf(*child);
        if ((levels == 0 || (levels < 0 && known)) && all.find(name) == all.npos)
            all += (all.empty() ? "" : ", ") + name;
        if (levels != 0) list(*child, levels - 1, all);
    }
}

}  // namespace

namespace Drive {

// An empty name would match every node that lacks a name or a text.
Node* find(std::string_view path) { return path.empty() ? nullptr : search(Screen::root(), path, true); }

std::string tree(const Node& from) {
    std::ostringstream out;
    describe(from, 0, {0, 0, Screen::size().width, Screen::size().height}, out);
    return out.str();
}

// A button `ok` with the text Buy gives ok "Buy", without its name just "Buy", and with neither
// its class.
std::string nameOf(const Node& node) {
    const std::string text = node.getText().empty() ? std::string() : '"' + node.getText() + '"';
    if (node.getName().empty()) return text.empty() ? node.getClassName() : text;
    return node.getName() + (text.empty() ? "" : " ") + text;
}

Rect visibleBox(const Node& node) {
    Rect seen = node.toScreen().box(node.getBox()).cutBy({0, 0, Screen::size().width, Screen::size().height});
    // A row from 500 to 580 in a list that ends at 540 leaves 500 to 540, so grip aims at 520 and
    // not at the hidden half.
    for (const Node* n = node.getParent(); n; n = n->getParent())
        if (dynamic_cast<const ClipNode*>(n)) seen = seen.cutBy(n->toScreen().box(n->getBox()));
    return seen;
}

const Node* coverOf(const Node& node, const Node* taker) {
    // Inside one another they belong together: a press on a button's label is meant for the
    // button. Both must hang in the same tree, as the climb below ends at their common parent.
    if (!taker || taker->isInside(node) || node.isInside(*taker)) return nullptr;
    // what is drawn first lies below: a text over its button hides nothing
    const Node *a = taker, *b = &node;
    while (!node.isInside(*a->getParent())) a = a->getParent();
    while (b->getParent() != a->getParent()) b = b->getParent();
    // `a` and `b` are siblings now. If the taker's branch is drawn first it lies below and covers
    // nothing; if it comes second it is the cover.
    for (const Node* child : a->getParent()->getDrawingOrder())
        if (child == a || child == b) return child == a ? nullptr : taker;
    return nullptr;
}

bool reads(std::string_view words) { return readsIn(Screen::root(), words); }

std::string summary(std::string_view path) {
    std::string all;
    // Drops the last name until something is found: for "BagView/page/cell9" it tries
    // "BagView/page", then "BagView".
    for (size_t slash; (slash = path.rfind('/')) != path.npos;) {
        path = path.substr(0, slash);
        if (const Node* view = find(path)) {
            list(*view, -1, all);
            return std::string(path) + " with " + (all.empty() ? "nothing in it" : all);
        }
    }
    // One level below the layers stand the views.
    list(Screen::root(), 1, all);
    return all.empty() ? "nothing" : all;
}

}  // namespace Drive
