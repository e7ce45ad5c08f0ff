#include "gamecore/manager/PanelManager.h"

#include "engine/base/Singleton.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/GameMusicManager.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/ui/WindowVeil.h"
#include "gamecore/util/VisibleRect.h"

namespace {
constexpr int kBaseOrder = 100;

struct Stack {
    std::vector<Ref<StackedWindow>> windows;  // bottom first; empty ones were removed by other means
    Ref<> dialog;                             // not one of them, but in the middle, too
    std::vector<Ref<>> questions;             // over everything

    void renumber() {
        std::erase_if(windows, [](auto& w) { return !w; });
        for (size_t i = 0; i < windows.size(); ++i) windows[i]->setZ(kBaseOrder + int(i) + 1);
        if (windows.empty()) WindowVeil::leave();
        else WindowVeil::lieUnder(*windows.back(), windows.size() > 1);
    }
};
Stack& stack() { return singleton<Stack>(); }

void leave(StackedWindow& window) {
    Dispatcher::dispatchEvent(EventType::VIEW_POPPED, &window);
    window.removeSelf();
}
}  // namespace

int PanelManager::getNextOrder() { return int(stack().windows.size()) + 1 + kBaseOrder; }

StackedWindow* PanelManager::pushView(Owned<StackedWindow> window, bool noGuide) {
    if (!window) return nullptr;
    GameMusicManager::playOpenSound(window->openClassName);
    window->setAnchorPoint({0.5f, 0.5f});
    // the layer may be scaled; the centre of the screen is meant
    window->setPosition(LayerManager().windowLayer->fromScreen(VisibleRect::center()));
    StackedWindow* plain = window.get();
    if (plain->getName().empty()) plain->setName(plain->getWindowTag());
    const int order = getNextOrder();
    stack().windows.emplace_back(plain);
    LayerManager().windowLayer->addChild(std::move(window), order);
    const Ref<StackedWindow> alive(plain);
    if (alive) WindowVeil::lieUnder(*plain, stack().windows.size() > 1);
    if (!noGuide && alive) plain->setGuideObject();
    if (alive) plain->sortBlackLayerByOrder();
    if (alive) Dispatcher::dispatchEvent(EventType::VIEW_PUSHED, plain);
    return alive.get();
}

void PanelManager::popView(StackedWindow* window) {
    if (!Ref(window)) return;
    auto& windows = stack().windows;
    const auto it = std::find_if(windows.begin(), windows.end(), [&](auto& w) { return w == window; });
    if (it == windows.end()) gprint(window->getClassName() + "界面，没有用pushView添加，但是使用了popview进行移除");
    else windows.erase(it);
    leave(*window);
    stack().renumber();
    Dispatcher::dispatchEvent(EventType::POP_VIEW);
}

void PanelManager::popViewNormal() {
    stack().renumber();
    if (!stack().windows.empty()) popView(stack().windows.back().get());
}

bool PanelManager::raise(StackedWindow& window) {
    stack().renumber();
    auto& windows = stack().windows;
    const auto it = std::find_if(windows.begin(), windows.end(), [&](auto& w) { return w == &window; });
    if (it == windows.end() || it + 1 == windows.end()) return false;
    std::rotate(it, it + 1, windows.end());
    stack().renumber();
    return true;
}

void PanelManager::clearView() {
    for (auto& w : std::exchange(stack().windows, {}))
        if (w) leave(*w);
    stack().renumber();  // who heard of it may have opened another one
}

bool PanelManager::isCovered(const Node& part) {
    if (!hasView()) return false;
    const Node* top = stack().windows.back().get();
    const Node* node = &part;
    while (node && node != top) node = node->getParent();
    return !node;
}

void PanelManager::eachView(const std::function<void(StackedWindow&)>& fn) {
    const auto windows = stack().windows;
    for (auto& w : windows)
        if (w) fn(*w);
}

StackedWindow* PanelManager::getView(int tag) {
    for (auto& w : stack().windows)
        if (w && w->getTag() == tag) return w.get();
    return nullptr;
}
StackedWindow* PanelManager::getViewByViewName(std::string_view tag) {
    for (auto& w : stack().windows)
        if (w && w->getWindowTag() == tag) return w.get();
    return nullptr;
}
bool PanelManager::isViewExist(int tag) { return getView(tag); }
bool PanelManager::isViewExist(std::string_view tag) { return getViewByViewName(tag); }
bool PanelManager::hasView() {
    stack().renumber();
    return !stack().windows.empty();
}
void PanelManager::standsInTheMiddle(Node& dialog) { stack().dialog = &dialog; }
void PanelManager::asksInTheMiddle(Node& question) {
    std::erase_if(stack().questions, [](auto& q) { return !q; });
    stack().questions.emplace_back(&question);
}
bool PanelManager::isAsked() {
    return std::ranges::any_of(stack().questions, [](auto& q) { return bool(q); });
}
std::optional<float> PanelManager::getTitleRow() {
    constexpr float kAboveMiddle = 261;  // of a full-size window
    if (!hasView() && !stack().dialog && !isAsked()) return {};
    return VisibleRect::center().y + kAboveMiddle * LayerManager().windowScale * LayerManager().panelScale;
}
