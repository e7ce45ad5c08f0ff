#pragma once
#include <functional>
#include <string>
#include <vector>

#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Theme.h"

/// Entries under each other; picking one reports it and closes the menu, a touch outside only closes it:
///     addChild(make<DropDownMenu>(DropDownMenu::Options{.names = {"私聊", "查看"}, .listener = [](int picked) { … }}),
///     at);
class DropDownMenu : public BaseLayer {
public:
    struct Options {
        std::vector<std::string> names;  // texts, which may be players' names; pictures for style 1
        std::string title;               // whom or what it is about
        std::vector<int> tags;           // reported instead of 1, 2, 3 …
        std::function<void(int value)> listener;
        Color color{237, 193, 140, 255};
        int style = 2;  // 1 narrow, for pictures; 2 the usual one; 3 as given below
        Size itemSize, viewSize;
        std::string bgPath, lightPath, itemBgPath;
    };
    explicit DropDownMenu(Options options);

private:
    void pick(int index);
    Options options_;
};
