#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Scope.h"
#include "engine/input/Touch.h"
#include "engine/node/Ref.h"

class Action;
class Painter;

template <class T>
using Owned = std::unique_ptr<T>;

/// An element of the screen. A parent owns its children; code inside a view holds plain pointers to the view's own
/// children, everybody else a Ref. Points are design points, y up, from the lower-left corner of the parent's content
/// rectangle; degrees run clockwise.
class Node {
public:
    Node() = default;
    explicit Node(Size size) : size_(size) {}
    virtual ~Node();
    Node(const Node&) = delete;
    Node& operator=(const Node&) = delete;

    // --- the tree ---
    template <class T>
    T* addChild(Owned<T> child, int z = 0, int tag = -1) {
        T* plain = child.get();
        if (plain) adopt(std::move(child), z, tag);
        return plain;
    }
    /// Adds it with its anchor point at a place.
    template <class T>
    T* addChild(Owned<T> child, Vec2 at, int z = 0) {
        if (child) child->setPosition(at);
        return addChild(std::move(child), z);
    }
    /// Off the tree at once, its memory after the frame: safe inside the node's own callbacks. Every Ref to it and to
    /// what it holds is empty from here on.
    void removeSelf();
    /// Off the tree and into the caller's hands, alive.
    Owned<Node> detach();
    void removeAllChildren();

    Node* getParent() const { return parent_; }
    const std::vector<Owned<Node>>& getChildren() const { return children_; }  // in order of arrival until drawn
    std::vector<Node*> getDrawingOrder() const;                                // of the children, the lowest first
    Node* getChildByTag(int tag) const;
    Node* getChildByName(std::string_view name) const;  // direct children only
    bool isOnScreen() const { return onScreen_; }
    bool isInside(const Node& ancestor) const;

    int getTag() const { return tag_; }
    void setTag(int tag) { tag_ = tag; }
    const std::string& getName() const { return name_; }
    void setName(std::string name) { name_ = std::move(name); }
    int getZ() const { return z_; }
    void setZ(int z);  // negative: behind the parent's own picture; ties keep their order of arrival

    // --- place and look ---
    Vec2 getPosition() const { return position_; }
    void setPosition(Vec2 p) { position_ = p; }
    void setPosition(float x, float y) { position_ = {x, y}; }
    Vec2 getAnchorPoint() const { return anchor_; }
    void setAnchorPoint(Vec2 fraction) { anchor_ = fraction; }
    Size getContentSize() const { return size_; }
    virtual void setContentSize(Size size) { size_ = size; }
    float getScaleX() const { return scale_.x; }
    float getScaleY() const { return scale_.y; }
    void setScale(float s) { scale_ = {s, s}; }
    void setScale(float x, float y) { scale_ = {x, y}; }
    float getRotation() const { return rotation_; }
    void setRotation(float degrees) { rotation_ = degrees; }
    bool isVisible() const { return visible_; }
    void setVisible(bool visible) { visible_ = visible; }
    int getOpacity() const { return opacity_; }
    void setOpacity(int opacity) { opacity_ = uint8_t(std::clamp(opacity, 0, 255)); }  // children fade along
    Color getColor() const { return color_; }
    virtual void setColor(Color c) { color_ = c; }  // multiplies this node's own picture
    bool isGrey() const { return grey_; }
    void setGrey(bool grey) { grey_ = grey; }      // with everything in it
    void setAdditive(bool on) { additive_ = on; }  // with everything in it

    // --- coordinates ---
    Affine toParent() const;
    Affine toScreen() const;
    Vec2 fromScreen(Vec2 screenPoint) const { return toScreen().inverse()(screenPoint); }
    Vec2 convertTo(const Node& other, Vec2 point) const { return other.fromScreen(toScreen()(point)); }
    Rect getBox() const { return {0, 0, size_.width, size_.height}; }  // own coordinates
    Rect getBoxInParent() const { return toParent().box(getBox()); }
    bool isHit(Vec2 screenPoint) const { return getBox().contains(fromScreen(screenPoint)); }
    /// This node and all around it are visible.
    bool isShown() const;

    // --- what happens to it ---
    void setTouch(TouchHandler handler);  // see Touch.h; replaces the former one
    void clearTouch();
    const TouchHandler* getTouch() const { return touch_.get(); }
    void runAction(Action action, int tag = -1);  // see Action.h; goes on only while the node is on screen
    void stopAllActions();
    void stopActionsByTag(int tag);

    virtual void onEnter() {}  // joined the screen
    virtual void onExit() {}   // left it; `scope` ends right after
    Scope scope;

    virtual void draw(Painter&) {}  // the node's own picture, in its own coordinates
    virtual void visit(Painter&);   // with its children; for nodes that clip or draw into a picture
    virtual bool passesTouch(Vec2 /*screenPoint*/) const { return true; }  // false: nothing in it is hit there
    virtual std::string getText() const { return {}; }                     // what a player reads on it
    const std::string& getClassName() const;

    /// Frees what was removed since the last call; the frame loop does it when nothing of the game runs.
    static void bury();

protected:
    void enterAsRoot() { enter(); }  // the screen's root has no parent to join

private:
    template <class T>
    friend class Ref;
    friend class Actions;

    void adopt(Owned<Node> child, int z, int tag);
    Owned<Node> release();
    void enter();
    void exit();
    void tellChildren();
    void die();
    void revive();
    void sortChildren();
    NodeLife* life();

    Node* parent_ = nullptr;
    std::vector<Owned<Node>> children_;
    NodeLife* life_ = nullptr;
    std::unique_ptr<TouchHandler> touch_;
    std::string name_;
    Vec2 position_, anchor_, scale_{1, 1};
    Size size_;
    float rotation_ = 0;
    int z_ = 0, tag_ = -1;
    Color color_;
    uint8_t opacity_ = 255;
    bool visible_ = true, grey_ = false, additive_ = false;
    bool onScreen_ = false, removed_ = false, unsorted_ = false, hasActions_ = false;
};

/// make<BagView>(…): a new node, to be handed to its parent.
template <class T, class... Args>
Owned<T> make(Args&&... args) {
    return std::make_unique<T>(std::forward<Args>(args)...);
}
