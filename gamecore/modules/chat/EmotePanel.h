#pragma once
#include <functional>
#include <string>

#include "gamecore/ui/BaseLayer.h"

/// All emotes to choose from. It stays for the next one; a touch beside it closes it and still reaches what it hit.
class EmotePanel : public BaseLayer {
public:
    explicit EmotePanel(std::function<void(const std::string& code)> onPick);
    bool onTouchBegan(const Touch& touch) override;
    void onTouchEnded(const Touch& touch) override;
    void draw(Painter&) override;

    /// Opens it above a button, or closes the one that is open.
    static void toggle(Node& view, Node& button, Ref<EmotePanel>& open, std::function<void(const std::string&)> onPick);

private:
    std::function<void(const std::string&)> onPick_;
    Ref<Node> opener_;
};
