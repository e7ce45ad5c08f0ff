#pragma once
#include <functional>
#include <string>
#include <vector>

#include "gamecore/common/tell/TalkLayer.h"

struct newplaysRow;
class HtmlLabel;
class Label;

/// The hero and the lord of the story speak in turn; their words are typed, and go on after five seconds or a touch.
class PlotTalkView : public TalkLayer {
public:
    PlotTalkView(int plotType, std::function<void()> onEnd);
    void onEnter() override;
    void onCloseClickedHandler() override;  // on to the next line; after the last one it ends

private:
    void toNextTalk();
    void type();

    std::function<void()> onEnd_;
    std::vector<const newplaysRow*> rows_;
    size_t next_ = 0;
    std::string name_, typed_;
    std::string_view rest_;  // of the line, still to be typed
    float left_ = 0;         // seconds until it goes on by itself
    HtmlLabel* text_;
    Label* countDown_;
    Node* head_ = nullptr;
};
