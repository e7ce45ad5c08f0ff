#pragma once
#include <map>
#include <string_view>
#include <vector>

#include "gamecore/common/AskOnce.h"
#include "gamecore/ui/BaseLayer.h"
#include "vuzivu/MCAstar.h"

class DrawNode;
class Label;
class UIButton;

/// The map one stands on: a tap walks there, the name of a townsperson or boss leads to him.
class CurrentMapView : public BaseLayer {
public:
    explicit CurrentMapView(Size room);
    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(const Touch& touch) override;
    /// Where an exit of the tower that all servers climb leads: "东".
    static std::string getHowClimbIndex(int x, int y);

private:
    void addPicture(Size room);
    void addPeople(Size room);
    void addMarks();
    void showFlags();
    struct Mark {
        std::string name;
        Vec2 at;
        Color color;
        Rect picture;  // empty when only the name tells
    };
    void addNames(const std::vector<Mark>& marks);
    void addStone(Size room);
    void addFlight(Size room);
    void walkTo(int tx, int ty);
    void drawWay(std::string_view path);
    void updatePosition();
    void markMonsters();
    void showGuide();
    void followGuide();
    Vec2 onPicture(vuzivu::Tile tile) const;

    Node* picture_ = nullptr;
    float ratio_ = 1;          // of the picture to the map
    bool istransfer_ = false;  // a developer flies where he taps
    AskOnce charms_;           // that pay for it
    DrawNode* way_ = nullptr;
    Node *goal_ = nullptr, *self_ = nullptr, *living_ = nullptr, *flags_ = nullptr,
         *holders_ = nullptr;         // of flags, beside the map
    std::map<int64_t, Node*> marks_;  // of living monsters
    Ref<> tip_;                       // of the guide, until it is followed
    class TransferRing* ring_ = nullptr;
    Label* place_ = nullptr;
};
