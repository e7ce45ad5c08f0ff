#include "engine/node/Node.h"

#include <cxxabi.h>

#include <typeinfo>
#include <unordered_map>

#include "engine/draw/Painter.h"
#include "engine/input/Touch.h"
#include "engine/node/Action.h"

static std::vector<Owned<Node>>& graveyard() {
    static std::vector<Owned<Node>> nodes;
    return nodes;
}

void NodeLife::drop() {
    if (--users == 0) delete this;
}

Node::~Node() {
    if (hasActions_) stopAllActions();
    if (life_) {
        life_->node = nullptr;
        life_->drop();
    }
    // a deep tree must not free itself by recursion through half-dead parents
    for (auto& child : children_) child->parent_ = nullptr;
}

NodeLife* Node::life() {
    if (!life_) {
        life_ = new NodeLife{removed_ ? nullptr : this, 1};
    }
    return life_;
}

// --- the tree ---

void Node::adopt(Owned<Node> child, int z, int tag) {
    child->parent_ = this;
    child->z_ = z;
    if (tag != -1) child->tag_ = tag;
    if (!children_.empty() && children_.back()->z_ > z) unsorted_ = true;
    Node* plain = child.get();
    children_.push_back(std::move(child));
    if (onScreen_) plain->enter();
}

Owned<Node> Node::release() {
    if (!parent_) return nullptr;
    auto& siblings = parent_->children_;
    const auto it = std::find_if(siblings.begin(), siblings.end(), [this](auto& n) { return n.get() == this; });
    Owned<Node> self = std::move(*it);
    siblings.erase(it);
    parent_ = nullptr;
    return self;
}

void Node::removeSelf() {
    if (removed_ && !parent_) return;  // a child of a removed window can still leave it
    Owned<Node> self = release();
    if (onScreen_) exit();
    die();
    if (self) graveyard().push_back(std::move(self));
}

Owned<Node> Node::detach() {
    Owned<Node> self = release();
    if (onScreen_) exit();
    if (removed_) revive();
    return self;
}

void Node::removeAllChildren() {
    while (!children_.empty()) children_.back()->removeSelf();
}

void Node::die() {
    removed_ = true;
    scope.end();  // also of what never came on the screen
    if (hasActions_) stopAllActions();
    if (life_) life_->node = nullptr;
    for (size_t i = 0; i < children_.size(); ++i) children_[i]->die();
}

/// Rescued from a window that was removed already.
void Node::revive() {
    removed_ = false;
    if (life_) std::exchange(life_, nullptr)->drop();
    for (auto& child : children_) child->revive();
}

void Node::bury() {
    // a destructor may remove further nodes
    while (!graveyard().empty()) {
        auto dead = std::exchange(graveyard(), {});
        dead.clear();
    }
}

/// Brings every child to the same side as this node. A child's hook may add, remove and reorder its neighbours.
void Node::tellChildren() {
    for (size_t i = 0; i < children_.size();) {
        Node* child = children_[i].get();
        if (child->onScreen_ == onScreen_) {
            ++i;
            continue;
        }
        onScreen_ ? child->enter() : child->exit();
        // when it moved, others moved past this place
        i = i < children_.size() && children_[i].get() == child ? i + 1 : 0;
    }
}
void Node::enter() {
    onScreen_ = true;
    onEnter();
    tellChildren();
}
void Node::exit() {
    onScreen_ = false;
    onExit();
    scope.end();
    tellChildren();
}

void Node::setZ(int z) {
    if (z == z_) return;
    z_ = z;
    if (!parent_) return;
    // as if it had arrived just now among those of its new order
    auto& siblings = parent_->children_;
    const auto it = std::find_if(siblings.begin(), siblings.end(), [this](auto& n) { return n.get() == this; });
    std::rotate(it, it + 1, siblings.end());
    parent_->unsorted_ = true;
}

void Node::sortChildren() {
    if (!std::exchange(unsorted_, false)) return;
    std::stable_sort(children_.begin(), children_.end(), [](auto& a, auto& b) { return a->z_ < b->z_; });
}

std::vector<Node*> Node::getDrawingOrder() const {
    std::vector<Node*> order;
    order.reserve(children_.size());
    for (auto& c : children_) order.push_back(c.get());
    if (unsorted_) std::stable_sort(order.begin(), order.end(), [](auto* a, auto* b) { return a->z_ < b->z_; });
    return order;
}

Node* Node::getChildByTag(int tag) const {
    for (auto& c : children_)
        if (c->tag_ == tag) return c.get();
    return nullptr;
}

Node* Node::getChildByName(std::string_view name) const {
    for (auto& c : children_)
        if (c->name_ == name) return c.get();
    return nullptr;
}

bool Node::isInside(const Node& ancestor) const {
    for (const Node* n = this; n; n = n->parent_)
        if (n == &ancestor) return true;
    return false;
}

bool Node::isShown() const {
    for (const Node* n = this; n; n = n->parent_)
        if (!n->visible_ || n->opacity_ == 0) return false;
    return true;
}

const std::string& Node::getClassName() const {
    // by address: a type_index hashes the whole name
    static std::unordered_map<const std::type_info*, std::string> names;
    std::string& name = names[&typeid(*this)];
    if (name.empty()) {
        int status = 0;
        const std::unique_ptr<char, void (*)(void*)> text(
            abi::__cxa_demangle(typeid(*this).name(), nullptr, nullptr, &status), std::free);
        name = text ? text.get() : typeid(*this).name();
        if (const size_t colons = name.rfind("::"); colons != name.npos) name.erase(0, colons + 2);
    }
    return name;
}

// --- coordinates ---

Affine Node::toParent() const {
    Affine t{scale_.x, 0, 0, scale_.y, 0, 0};
    if (rotation_ != 0) {
        const float angle = -rotation_ * 3.14159265f / 180, c = std::cos(angle), s = std::sin(angle);
        t = {c * scale_.x, s * scale_.x, -s * scale_.y, c * scale_.y, 0, 0};
    }
    const Vec2 origin = t({anchor_.x * size_.width, anchor_.y * size_.height});
    t.tx = position_.x - origin.x;
    t.ty = position_.y - origin.y;
    return t;
}

Affine Node::toScreen() const {
    Affine t = toParent();
    for (const Node* n = parent_; n; n = n->parent_) t = n->toParent() * t;
    return t;
}

// --- drawing ---

void Node::visit(Painter& painter) {
    if (!visible_ || opacity_ == 0) return;
    const Painter::State outside = painter.enter(toParent(), opacity_, grey_, additive_);
    sortChildren();
    size_t i = 0;
    for (; i < children_.size() && children_[i]->z_ < 0; ++i) children_[i]->visit(painter);
    draw(painter);
    for (; i < children_.size(); ++i) children_[i]->visit(painter);
    painter.leave(outside);
}

// --- touch and actions ---

void Node::setTouch(TouchHandler handler) { touch_ = std::make_unique<TouchHandler>(std::move(handler)); }
void Node::clearTouch() { touch_.reset(); }

void Node::runAction(Action action, int tag) {
    if (!removed_) Actions::run(*this, std::move(action), tag);
}
void Node::stopAllActions() { Actions::stop(*this); }
void Node::stopActionsByTag(int tag) { Actions::stop(*this, tag); }
