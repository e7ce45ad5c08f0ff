#include "gamecore/common/tell/OverWindow.h"

#include <algorithm>
#include <cctype>
#include <string>

#include "engine/node/ScrollArea.h"
#include "gamecore/common/HeroStage.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/ui/ProgressBar.h"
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

/// What he reads or taps there.
std::vector<Rect> readParts() {
    std::vector<Rect> parts;
    constexpr float kIcon = 44;  // a coin beside its number belongs to it
    eachPart([&parts](const Node& node, Rect seen) {
        const bool isIcon = dynamic_cast<const Sprite*>(&node) && std::max(seen.width, seen.height) < kIcon;
        const bool isRead = isIcon || !node.getText().empty() || dynamic_cast<const UIButton*>(&node) ||
                            dynamic_cast<const ProgressBar*>(&node) || dynamic_cast<const GoodsItem*>(&node);
        if (isRead && seen.width > 0 && seen.height > 0) parts.push_back(seen);
    });
    return parts;
}

}  // namespace

/// Of the uppermost window. What fills the screen has no frame: it counts as a full-size one, and so does a dialog.
static Rect getFrame() {
    constexpr Size kFull{940, 580};
    const float scale = LayerManager().windowScale * LayerManager().panelScale;
    const Vec2 middle = VisibleRect::center();
    const Rect usual{middle.x - kFull.width * scale / 2, middle.y - kFull.height * scale / 2, kFull.width * scale,
                     kFull.height * scale};
    const Node* window = topWindow();
    return window ? usual.cutBy(window->toScreen().box(window->getBox())) : usual;
}
static float getTop() { return getFrame().top(); }

Rect OverWindow::above() {
    const Size screen = Screen::size();
    return {0, getTop(), screen.width, screen.height - getTop()};
}
float OverWindow::noticeRow() {
    constexpr float kTitle = 60, kHalf = 17, kWide = 320;  // of the strip that tells it
    constexpr float kStep = 6, kNear = 48;
    const float scale = LayerManager().windowScale * LayerManager().panelScale;
    const float top = getTop() - kTitle * scale - kHalf;
    if (!topWindow()) return top;
    std::vector<Rect> parts = readParts();
    if (const auto shown = figure()) parts.push_back(shown->body());
    const float middle = VisibleRect::center().x;
    for (float row = top; row > top - kNear; row -= kStep)
        if (PlateCrowd::hidden({middle - kWide / 2, row - kHalf, kWide, 2 * kHalf}, parts) == 0) return row;
    // under tabs and names there is no air: at its lower edge there always is some
    return std::max(getFrame().y - kHalf, kHalf);
}

Vec2 OverWindow::freePlace(Size size, Vec2 wanted, const std::vector<Rect>& taken) {
    constexpr float kStep = 12, kAir = 4, kRow = 2.5f;  // rather beside it than in another row
    constexpr float kDear = 5000;  // so many points he would rather look elsewhere than lose what he reads
    std::vector<Rect> parts = readParts();
    parts.insert(parts.end(), taken.begin(), taken.end());
    const Rect room = getFrame();
    Vec2 best = wanted;
    float least = 1e9f;
    for (float x = room.x + size.width / 2; x <= room.right() - size.width / 2; x += kStep)
        for (float y = room.y + size.height / 2; y <= room.top() - size.height / 2; y += kStep) {
            const Rect there{x - size.width / 2 - kAir, y - size.height / 2 - kAir, size.width + 2 * kAir,
                             size.height + 2 * kAir};
            const float away = Vec2{x - wanted.x, kRow * (y - wanted.y)}.length();
            if (away >= least) continue;
            const float cost = away + kDear * PlateCrowd::hidden(there, parts);
            if (cost < least) least = cost, best = {x, y};
        }
    return best;
}

bool OverWindow::covers(Size size, Vec2 middle, const std::vector<Rect>& taken) {
    std::vector<Rect> parts = readParts();
    parts.insert(parts.end(), taken.begin(), taken.end());
    return PlateCrowd::hidden({middle.x - size.width / 2, middle.y - size.height / 2, size.width, size.height}, parts) >
           0;
}

Rect OverWindow::Shown::body() const {
    if (figure.width > 0) return figure.cutBy(*this);
    constexpr float kBroad = 0.36f, kPedestal = 0.25f;  // of his stage, with his wings
    return {center().x - kBroad * width / 2, y + kPedestal * height, kBroad * width, (1 - kPedestal) * height};
}

std::optional<OverWindow::Shown> OverWindow::figure() {
    std::optional<Shown> largest;
    eachPart([&largest](const Node& node, Rect seen) {
        const auto* stage = dynamic_cast<const Stage*>(&node);
        if (!stage && !dynamic_cast<const HeroStage*>(&node)) return;
        if (!largest || seen.width * seen.height > largest->width * largest->height)
            largest = Shown{seen, stage ? stage->getFigure() : Rect{}};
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
