#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/node/Node.h"

/// "Tap here": pulsing rings, a tapping hand and a speech bubble where there is more to say than the button does. Its
/// middle is the place it points at; of a button or a row it leaves the words free. Several never shine at once: the
/// others wait for their turn.
class GuideTip : public Node {
public:
    static constexpr const char* kSpared = "spared";  // the name of a place that hands leave free, like buttons
    enum class Dir : uint8_t {
        BelowRight = 1,
        Right,
        AboveRight,
        BelowLeft,
        Left,
        AboveLeft
    };                                // where the bubble stands
    static Dir directionAt(Vec2 at);  // away from the nearest edges of the screen
    struct Options {
        Dir dir = Dir::Right;
        std::string say;           // plain or markup
        bool touchEnable = false;  // goes at the first touch, which still reaches what it hit
        bool noGesture = false;
        int cdTime = 0;        // seconds until it goes by itself; 0: it stays
        std::string cdText;    // behind the seconds, in a bubble of its own
        bool noLabel = false;  // counts in silence
        std::function<void()> cdDone;
        const Node* control = nullptr;  // what it marks, where that is not its parent; asked when it appears
        Size around;                    // of the place it marks, where that is no element
        std::function<bool()> waits;    // unseen as long as this holds
    };
    explicit GuideTip(Options options);
    void onEnter() override;
    void onExit() override;
    void draw(Painter&) override;
    void visit(Painter&) override;
    bool isTurn() const;                         // no other one shines, no window covers it
    static bool speaksIn(const Rect& onScreen);  // a bubble lies there
    static std::optional<Vec2> getHand();        // where one points now, on the screen

private:
    void build();
    class HtmlLabel* addBubble(const std::string& say);
    struct Ground;
    void arrange();
    void rise();
    struct Place {
        Rect box;
        Dir dir{};
        float cost = 0;  // in points that one would rather move it
    };
    void chooseHand(Ground& ground);
    Place placeFor(const Node& bubble, const Ground& ground) const;
    void show(Node& bubble, const Place& place) const;
    const Node* getMarked() const;
    Vec2 placeOf(Dir bubble, Size size) const;
    const class StackedWindow* getWindow() const;
    bool isInSight() const;
    int getRank() const;
    Options options_;
    Node *hand_ = nullptr, *shade_ = nullptr;
    Ref<> over_;  // where its window draws it
    std::vector<Node*> bubbles_;
    Vec2 handFrom_{1, -1};  // right (1), left (-1) or straight (0); below (-1), beside (0) or above (1)
};

namespace ui {
inline Owned<GuideTip> newGuideTip(GuideTip::Options options) { return std::make_unique<GuideTip>(std::move(options)); }
}  // namespace ui
