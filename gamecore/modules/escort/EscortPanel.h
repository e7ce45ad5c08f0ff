#pragma once
#include <functional>
#include <string>

#include "gamecore/ui/BaseLayer.h"

class HtmlLabel;
class Label;

/// At the edge of the map while somebody or something is led away: the time that is left, and what there is to know.
class EscortPanel : public BaseLayer {
public:
    static constexpr Size kSize{296, 172};
    void onEnter() override;

protected:
    EscortPanel(const std::string& title, std::function<void(const std::string& link)> follow);
    virtual int64_t endTime() const = 0;  // server second
    virtual std::string clockOf(int left) const;
    virtual void tick();  // every second
    void say(const std::string& markup);

private:
    Label* clock_;
    HtmlLabel* text_;
};
