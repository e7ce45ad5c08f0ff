#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "gamecore/ui/BaseLayer.h"

class HtmlLabel;
class UIButton;

/// "免费领取" beside "三倍领取": a reward that is taken once for free, or several times over for gold. Used by
/// dungeons, star quests, escorts and stored experience.
///     layout.add(this, make<ClaimButtons>(ClaimButtons::Options{
///                .offers = {{}, {.times = 3, .gold = row->three_gold}}, .claim = [](int times) { … }}), "claim");
class ClaimButtons : public BaseLayer {
public:
    struct Offer {
        int times = 1;
        int64_t gold = 0;
        std::string text;  // none: "免费领取", "双倍领取", "三倍领取" …
    };
    struct Options {
        std::vector<Offer> offers;
        std::function<void(int times)> claim;
        bool onlyMembers = true;  // more than once is for members; the others are led to the recharge window
        std::string tooPoor;      // said instead of asking the server: "元宝不足。"
        float step = 220;         // from button to button
    };
    explicit ClaimButtons(Options options);
    void setGold(int times, int64_t gold);  // prices may follow what is stored
    UIButton* getButton(int times) const;   // for guides; nothing without such an offer
    int getBest() const;                    // the most that he may take now; guides point at no other
    void onEnter() override;

private:
    void refresh() override;
    void ask(const Offer& offer);

    Options options_;
    std::vector<UIButton*> buttons_;
    std::vector<HtmlLabel*> notes_;
};
