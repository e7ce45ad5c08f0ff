#include "gamecore/common/tell/OverWindow.h"

#include <algorithm>
#include <cctype>
#include <string>

#include "engine/node/ScrollArea.h"
#include "gamecore/common/HeroStage.h"
#include "gamecore/common/Stage.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/ui/UIButton.h"
#include "gamecore/util/VisibleRect.h"

namespace {

const Node* topWindow() {
    const Node* top = nullptr;
    PanelManager::eachView([&top](const StackedWindow& window) { top = &window; });
    return top;
}

/// What is seen of each part of it.
template <class Visit>
void eachPart(const Node& node, Rect room, const Visit& visit) {
    if (!node.isVisible() || node.getOpacity() == 0) return;
    const Rect box = node.toScreen().box(node.getBox());
    if (dynamic_cast<const ClipNode*>(&node)) room = room.cutBy(box);
    if (room.width <= 0 || room.height <= 0) return;
    visit(node, box.cutBy(room));
    for (const auto& child : node.getChildren()) eachPart(*child, room, visit);
}
template <class Visit>
void eachPart(const Visit& visit) {
    if (const Node* window = topWindow()) eachPart(*window, VisibleRect::getVisibleRect(), visit);
}

}  // namespace

/// Of the uppermost window. What fills the screen has no frame: it counts as a full-size one, and so does a dialog.
static float getTop() {
    constexpr float kHalf = 290;
    const float scale = LayerManager().windowScale * LayerManager().panelScale;
    const float usual = VisibleRect::center().y + kHalf * scale;
    const Node* window = topWindow();
    return window ? std::min(usual, window->toScreen().box(window->getBox()).top()) : usual;
}

Rect OverWindow::above() {
    const Size screen = Screen::size();
    return {0, getTop(), screen.width, screen.height - getTop()};
}
float OverWindow::noticeRow() {
    constexpr float kTitle = 60, kHalf = 17;  // of the strip that tells it
    return getTop() - kTitle * LayerManager().windowScale * LayerManager().panelScale - kHalf;
}

Vec2 OverWindow::freePlace(Size size, Vec2 wanted, const std::vector<Rect>& taken) {
    constexpr float kStep = 12, kAir = 4;
    constexpr float kDear = 5000;  // so many points he would rather look elsewhere than lose what he reads
    std::vector<Rect> parts = taken;
    eachPart([&parts](const Node& node, Rect seen) {
        const bool isRead = !node.getText().empty() || dynamic_cast<const UIButton*>(&node);
        if (isRead && seen.width > 0 && seen.height > 0) parts.push_back(seen);
    });
    const Rect screen = VisibleRect::getVisibleRect();
    Vec2 best = wanted;
    float least = 1e9f;
    for (float x = size.width / 2; x <= screen.width - size.width / 2; x += kStep)
        for (float y = size.height / 2; y <= above().y - size.height / 2; y += kStep) {
            const Rect there{x - size.width / 2 - kAir, y - size.height / 2 - kAir, size.width + 2 * kAir,
                             size.height + 2 * kAir};
            const float away = (Vec2{x, y} - wanted).length();
            if (away >= least) continue;
            const float cost = away + kDear * PlateCrowd::hidden(there, parts);
            if (cost < least) least = cost, best = {x, y};
        }
    return best;
}

std::optional<Rect> OverWindow::figure() {
    std::optional<Rect> largest;
    eachPart([&largest](const Node& node, Rect seen) {
        if (!dynamic_cast<const Stage*>(&node) && !dynamic_cast<const HeroStage*>(&node)) return;
        if (!largest || seen.width * seen.height > largest->width * largest->height) largest = seen;
    });
    return largest;
}

static bool tells(const std::string& text, const std::string& number) {
    const auto isDigit = [&text](size_t at) { return at < text.size() && std::isdigit(uint8_t(text[at])); };
    for (size_t at = text.find(number); at != text.npos; at = text.find(number, at + 1))
        if (!(at && isDigit(at - 1)) && !isDigit(at + number.size())) return true;
    return false;
}

std::optional<Rect> OverWindow::numbered(const std::vector<int64_t>& numbers) {
    constexpr int64_t kLeast = 100;
    std::optional<Rect> found;
    for (const int64_t number : numbers)
        if (number >= kLeast && !found)
            eachPart([&found, text = std::to_string(number)](const Node& node, Rect seen) {
                if (!found && seen.width > 0 && seen.height > 0 && tells(node.getText(), text)) found = seen;
            });
    return found;
}
