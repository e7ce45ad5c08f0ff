#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "gamecore/ui/BaseLayer.h"

/// What a stacked window may bring along. BasePanel is one.
class StackedWindow : public BaseLayer {
public:
    std::string viewName;                    // its tag on the stack; empty: the class name
    std::string openClassName;               // key of its opening sound
    virtual void setGuideObject() {}         // names its guide targets
    virtual void sortBlackLayerByOrder() {}  // called once its z-order is set
    std::string getWindowTag() const { return viewName.empty() ? getClassName() : viewName; }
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
void clearView();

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
bool isViewExist(int nodeTag);
bool isViewExist(std::string_view tag);
bool hasView();
int getNextOrder();  // above every open window
}  // namespace PanelManager
