#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "gamecore/manager/Dispatcher.h"
#include "gamecore/ui/BaseLayer.h"

/// What a stacked window may bring along. BasePanel is one.
class StackedWindow : public BaseLayer {
public:
    std::string viewName;                     // its tag on the stack; empty: the class name
    std::string openClassName;                // key of its opening sound
    virtual void setGuideObject() {}          // names its guide targets
    virtual void sortBlackLayerByOrder() {}   // called once its z-order is set
    virtual void showIndex(int /*index*/) {}  // the tab or entry that is asked for, from 1
    /// The close button and every other close request dispatch this event with `close` instead of closing by itself.
    template <class P>
    void setCloseEvent(const Event<P>& event) {
        closeEvent_ = [event] { Dispatcher::dispatchEvent(event, P{kClose}); };
    }
    std::string getWindowTag() const { return viewName.empty() ? getClassName() : viewName; }

protected:
    std::function<void()> closeEvent_;
};

/// The stack of feature windows on the window layer.
namespace PanelManager {
/// Centred on top of all others, with its opening sound.
StackedWindow* pushView(Owned<StackedWindow> window, bool noGuide = false);
template <class T>
T* push(Owned<T> window, bool noGuide = false) {
    return static_cast<T*>(pushView(std::move(window), noGuide));
}
void popView(StackedWindow* window);
void popViewNormal();  // the top one
/// Who asks for a window that another one hides wants to see it. False: it was the top one.
bool raise(StackedWindow& window);
void clearView();
/// Another window lies over the one that this is a part of.
bool isCovered(const Node& part);

void eachView(const std::function<void(StackedWindow&)>& fn);  // bottom first
StackedWindow* getView(int nodeTag);
StackedWindow* getViewByViewName(std::string_view tag);
template <class T>
T* getView() {  // the lowest window of a class
    T* found = nullptr;
    eachView([&](StackedWindow& w) {
        if (!found) found = dynamic_cast<T*>(&w);
    });
    return found;
}
/// In place of one of its class: whoever taps twice, or the next row below it, leaves none behind.
template <class T>
T* pushAnew(Owned<T> window) {
    popView(getView<T>());
    return push(std::move(window));
}
/// What a window's event does beside opening and closing it.
template <class P>
struct Opening {
    std::function<bool(const P&)> may;  // asked before it opens; says itself why not
    bool toggles = false;               // asked for once more while it is the top one, it closes
};
/// The event opens one window of this class, made from the payload if it takes one, and closes it. An open window shows
/// the tab that is asked for. Whoever closes it by hand sends the event, too.
///     PanelManager::opens<DepotView>(EventType::OPEN_CLOSE_DEPOT_VIEW);
template <class View, class P>
void opens(const Event<P>& event, std::type_identity_t<Opening<P>> how = {}) {
    Dispatcher::addEventListener(event, [event, how](const P& what) {
        View* shown = getView<View>();
        if (what.close || (shown && !raise(*shown) && how.toggles)) return popView(shown);
        if (!shown) {
            if (how.may && !how.may(what)) return;
            Owned<View> made;
            if constexpr (std::is_constructible_v<View, const P&>) made = make<View>(what);
            else made = make<View>();
            made->setCloseEvent(event);
            shown = push(std::move(made));
        }
        if (shown && what.index) shown->showIndex(what.index);
    });
}
bool isViewExist(int nodeTag);
bool isViewExist(std::string_view tag);
bool hasView();
/// How high on the screen the title row of an open window is: what appears in passing covers no button there.
std::optional<float> getTitleRow();
/// A dialog that covers the game counts for that as well while it is there, also outside the stack.
void standsInTheMiddle(Node& dialog);
/// What is told while somebody is asked keeps off the buttons that answer.
void asksInTheMiddle(Node& question);
bool isAsked();
int getNextOrder();  // above every open window
}  // namespace PanelManager
