#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/base/Scope.h"
#include "engine/node/Sprite.h"
#include "gamecore/ui/Theme.h"

class Label;

/// A slot with an icon that a long press lifts and a finger carries elsewhere.
class DragItem : public Node {
public:
    struct Model {
        int type = 0, id = 0;
        bool operator==(const Model&) const = default;
    };
    struct Options {
        std::string text;  // caption in the slot
        float fontSize = 18;
        Color fontColor = ui::color::plain;
        Size size{80, 80};
        std::string background = "#common/goodsBj.png";
        std::function<std::string(const Model&)> iconOf;  // its picture
        std::function<void(DragItem& from, Vec2 screenPoint)> onDropped;
        std::function<void(DragItem&)> onClick;
    };
    explicit DragItem(Options options);
    void setModel(std::optional<Model> model);  // nothing: an empty slot
    const std::optional<Model>& getModel() const { return model_; }
    void enable(bool on);  // a locked slot shows a lock and gives nothing away
    bool isEnable() const { return enabled_; }
    void setDragEnabled(bool on) { dragEnabled_ = on; }
    void onExit() override { drop(); }

private:
    void lift(Vec2 at);
    void drop();
    Options options_;
    std::optional<Model> model_;
    Sprite *icon_ = nullptr, *lock_ = nullptr;
    Label* label_ = nullptr;
    Ref<Node> copy_;
    Scope press_;
    Vec2 finger_;
    bool enabled_ = true, dragEnabled_ = true;
};
