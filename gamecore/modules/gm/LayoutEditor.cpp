// F2 takes hold of what stands on the screen: a press chooses the topmost element, dragging or the arrow keys move it,
// Enter writes the moved ones into their layout files, F2 ends it. Debug builds on a desktop only.
#include <cmath>

#include "engine/app/Screen.h"
#include "engine/drive/Look.h"
#include "engine/input/Keys.h"
#include "engine/input/Touch.h"
#include "engine/node/Shapes.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/ui.h"

namespace {

// A layer over the whole screen that takes the touches and works on the nodes that Layout has
// placed. choose() picks one, move() shifts it and notes its new place in moved_, and save()
// writes those notes to the files. The frame and the caption are redrawn by show() after each pick
// and move.
class LayoutEditor : public Node {
public:
    LayoutEditor() : Node(Screen::size()) {
        setName("LayoutEditor");
        frame_ = addChild(std::make_unique<DrawNode>());
        label_ = addChild(ui::newLabel("点击选中界面元素，方向键微调，回车保存", {.size = 18, .stroke = 1}),
                          {getContentSize().width / 2, 20});
        // Returning true claims the touch, so that its moves come here as well. last_ is set at
        // the press, because each move is measured from the point before it.
        setTouch({.began = [this](const Touch& t) { return choose(t.at), last_ = t.at, true; },
                  .moved =
                      [this](const Touch& t) {
                          // The chosen node can go away in the middle of a drag, so it and its
                          // parent are looked up again at each move.
                          if (chosen_.node && chosen_.node->getParent()) {
                              const Node& parent = *chosen_.node->getParent();
                              // Both points are turned into the parent's space before they are
                              // subtracted, since positions count there. Under a parent scaled by
                              // 2, a drag of 10 on the screen moves the node by 5.
                              move(parent.fromScreen(t.at) - parent.fromScreen(last_));
                          }
                          last_ = t.at;
                      }});
    }
    void onEnter() override {
        Keys::released().connect(scope, [this](int key) {
            if (key == kKeyLeft) move({-1, 0});
            if (key == kKeyRight) move({1, 0});
            if (key == kKeyUp) move({0, 1});
            if (key == kKeyDown) move({0, -1});
            if (key == kKeyEnter) save();
        });
    }

private:
    void choose(Vec2 at) {
        // Starting from nothing means that a press beside every element drops the choice.
        chosen_ = {};
        for (auto& one : Layout::onScreen()) {
            const Node *now = chosen_.node.get(), *other = one.node.get();
            // The first hit is taken; a later one replaces it if it lies inside the present pick
            // or if coverOf() reports it as covering that pick.
            if (other->isHit(at) && (!now || other->isInside(*now) || Drive::coverOf(*now, other))) chosen_ = one;
        }
        show();
    }
    void move(Vec2 by) {
        if (!chosen_.node) return;
        chosen_.node->setPosition(chosen_.node->getPosition() + by);
        // Keyed by file and element, so several moves of one element leave just its last place,
        // and choosing another one loses nothing.
        moved_[{chosen_.file, chosen_.element}] = chosen_.node->getPosition();
        show();
    }
    void save() {
        std::string failed;
        // What has been written is erased, so the number erased is the number saved. An entry that
        // fails stays for the next Enter, and the message names the file of the last failure.
        const size_t saved = std::erase_if(moved_, [&](const auto& moved) {
            const auto& [what, at] = moved;
            // Places are stored as whole numbers: 100.6 is written as 101, while the node on the
            // screen stays at 100.6.
            if (Layout::save(what.first, what.second, {std::round(at.x), std::round(at.y)})) return true;
            failed = what.first;
            return false;
        });
        NotifyOnScreen::add(failed.empty() ? "已保存" + std::to_string(saved) + "个元素" : "无法写入：" + failed);
    }
    void show() {
        frame_->clear();
        if (!chosen_.node) return label_->setString("");
        const Vec2 at = chosen_.node->getPosition();
        label_->setString(chosen_.element + "  " + std::to_string(int(std::round(at.x))) + ", " +
                          std::to_string(int(std::round(at.y))) + "   " + chosen_.file);
        const Affine to = chosen_.node->toScreen();
        const Size size = chosen_.node->getContentSize();
        // Each corner goes through toScreen(), so the frame fits a node that is scaled or turned
        // by its parents. The (i + 1) % 4 below closes it with a line from corner 3 to corner 0.
        const Vec2 corners[] = {to({0, 0}), to({size.width, 0}), to({size.width, size.height}), to({0, size.height})};
        for (int i = 0; i < 4; ++i) frame_->line(corners[i], corners[(i + 1) % 4], 2, {255, 80, 220, 255});
    }

    Layout::Placed chosen_;
    // Places not yet written; they go with the editor if F2 ends it before Enter.
    std::map<std::pair<std::string, std::string>, Vec2> moved_;
    Vec2 last_;
    DrawNode* frame_;
    Label* label_;
};

}  // namespace

MODULE(layoutEditor) {
    if (!GameGlobal().isDebug) return;
    Keys::released()
        .connect([editor = Ref<LayoutEditor>()](int key) mutable {
            if (key != kKeyF2) return;
            if (editor) editor->removeSelf();
            else if (LayerManager().topLayer) editor = LayerManager().topLayer->addChild(make<LayoutEditor>(), 30000);
        })
        .keep();
}
