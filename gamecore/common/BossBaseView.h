#pragma once
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>

#include "gamecore/ui/BaseLayer.h"

class Label;
class Sprite;

/// Base of the panels that stand at the map's left edge, above the stick: frame, title, time left. The handle folds a
/// panel away into the button beside the head, which brings it back. It does so by itself while it would hide a boss,
/// on a narrow screen as soon as it can have been read, and comes back when the player has something to do in it. See
/// README.md for how a feature gets its own onto its maps.
class BossBaseView : public BaseLayer {
public:
    static constexpr Size kSize{305, 290};
    static constexpr float kWide = 333;  // as large print makes the low ones; for high ones with much in a line
    static constexpr float kHead = 40;
    static constexpr uint8_t kGlass = 245;  // one barely sees what moves behind it
    static constexpr float kPrint = 1.1f;   // of all panels over the map: read in a fight, at arm's length
    struct Options {
        float pad = -60;                                 // the background reaches down to -kHead - pad
        std::string_view title = "#common/fbtitle.png";  // or words; none: the panel has its own
        bool hasClock = true;                            // as MapTime tells it, in the first line below the head
        std::string_view clock = "剩余时间：";
        std::string_view over = "00:00:00";  // what it shows when time is up
        float width = kSize.width;
    };
    BossBaseView() : BossBaseView(Options{}) {}
    explicit BossBaseView(Options options);
    void onEnter() override;
    void onExit() override;

    void setTitleSpr(std::string_view picture);  // none: it stays
    void moveAction(bool show);
    void fold();  // into the button
    void foldAtOnce();
    bool isFolded() const { return folded_; }

protected:
    virtual bool asksPlayer() const;  // a hand points at one of its buttons
    /// Something that leads there, of rich words: as wide as the panel, for thumbs miss a mere link.
    static constexpr Size kWay{kSize.width - 12, 38};
    static constexpr Size kHalfWay{(kWay.width - 4) / 2, 46};  // two of them side by side
    static Owned<class UIButton> newWay(const std::string& words, std::function<void()> go, std::string_view sign = {},
                                        Size size = kWay);
    Node* getLayer() const { return layer_; }  // holds the content, from its lower-left corner; it is what folds away
    void setBackgroundHeight(float height);
    /// What is pressed follows below a list that needs so much height, and the background ends below that: the same
    /// distances in all panels, and few rows hide less of the map.
    void closeBelow(const Node& list, float height, std::initializer_list<Node*> buttons);

private:
    void tick();
    void giveWay();
    bool hidesBoss() const;
    void stayAboveStick();
    Node *layer_, *back_;
    bool folded_ = false, givesWay_ = true;  // until the player himself folds or unfolds it
    int seen_ = 0;                           // seconds since it could fold or unfold
    double staysUntil_ = 0;                  // who is fallen, or just back, finds it as it was
    bool hasFallen_ = false;
    Sprite* titleSpr_ = nullptr;
    class HtmlLabel* clock_ = nullptr;
    const std::string clockText_, over_;
};

/// Which panel stands at the edge of which map. It is made anew on every change of map, so what it shows has to come
/// from a model; it goes with the map.
namespace MapPanels {
inline constexpr float kBelowTop = 168;  // the head's panel is above, as over the quests
using Make = std::function<Owned<BossBaseView>()>;
void provide(std::function<bool(int mapId)> shows, Make make);  // of two that fit, the later one counts
template <class Panel>
void provide(int firstMap, int lastMap) {
    provide([=](int map) { return firstMap <= map && map <= lastMap; }, [] { return make<Panel>(); });
}
void showFor(int mapId);  // what a change of map does
BossBaseView* current();  // or nothing
}  // namespace MapPanels
