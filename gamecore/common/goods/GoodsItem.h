#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Picture.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/manager/Event.h"
#include "gamecore/ui/BaseLayer.h"

/// The square cell in which the whole game shows an item: quality, icon, count and marks. It follows its model.
///     layout.add(this, ui::newGoodsItem(reward.id, reward.count), "reward1");              // a tap tells what it is
///     addChild(make<GoodsItem>(&goods, GoodsItem::Options{.isShowNum = true}), {40, 40});  // of a model
class GoodsItem : public BaseLayer {
public:
    static constexpr float kSize = 80;
    struct Options {
        bool clickEnable = false;          // a tap opens the tooltip
        bool isShowNum = false;            // from two on
        bool dragEnable = false;           // a long press lifts it; the drop is a GOODS_ITEM_RELEASE_EVENT
        bool notShowEff = false;           // no quality glow
        bool hidesGrowth = false;          // where words beside it tell what was made of it
        bool ishidebg = false;             // the icon alone
        bool isShowImprovedLevel = false;  // of worn gear: what its slot was forged to
        float scale = 1;
        std::string bgImgPath = "#common/goodsBj.png";
        std::function<void(GoodsModel&)> clickCallback;  // instead of the tooltip
    };
    explicit GoodsItem(GoodsModel* model = nullptr) : GoodsItem(model, Options{}) {}
    GoodsItem(GoodsModel* model, Options options);  // the model outlives the cell
    GoodsItem(const p_goods& record, Options options);

    void setModel(GoodsModel* model);
    void setGoods(const p_goods& record);  // shown through a model of the cell's own
    GoodsModel* getModel() const { return model_; }

    void setNotShowEff(bool hidden);
    void setClickEnable(bool enabled) { options_.clickEnable = enabled; }
    void setClickCallback(std::function<void(GoodsModel&)> fn) { options_.clickCallback = std::move(fn); }
    void setItemNum(int64_t count);                        // shown whatever the model says, also 0 and 1
    void setItemNum(std::string count, Color color = {});  // "2000万", "12/30"
    void forceShowCategory();                              // the class flag also for the own class
    void addUpRocketSpr();                                 // "better than what is worn"
    void removeUpRocketSpr();
    void addSelectEff() { setChosen(true); }
    void removeSelectEff() { setChosen(false); }
    /// A frame over the cell, for lists in which several can be chosen.
    void addSelGoodItemSpr(std::string_view picture = "#common/goodsBjSelected.png");
    void removeSelGoodItemSpr();
    void setChosen(bool chosen);  // the one of a list that the page tells about, framed in light
    /// Such a frame and a tick: several can be chosen, or it is in use. What is shown elsewhere by now may be shaded under
    /// them.
    void setTicked(bool ticked, bool shaded = false);
    void setOwned(bool owned);  // in a catalogue: what one has not is darker, with a lock

    void onEnter() override;
    void onExit() override;
    void draw(Painter&) override;
    std::string getText() const override;  // the item's name

protected:
    // What derived cells decide; all of it is asked again whenever the cell shows something else.
    virtual void isTouchEnable() {}  // may set the switches in options_
    virtual std::string getImgPath() const { return model_ ? model_->getImgPath() : std::string(); }
    virtual void createAndRemove();
    virtual void clickedHandler();

    void refresh() override { createAndRemove(); }
    void mark(std::string_view picture, Vec2 at, Vec2 anchor = {0.5f, 0.5f});
    Options options_;

private:
    void observe();
    void setMark(Node*& node, std::string_view picture, Vec2 at, Vec2 anchor, int z);
    void unmark(Node*& node);
    void showGrowth();
    void showCategoryLimit();
    void showGlow(int color);
    void showCount();
    bool isTokenOfLevel() const;
    int worthInside() const;
    void addSign(std::string_view picture, Vec2 at, Vec2 anchor);
    float addPlate(Vec2 corner, Vec2 anchor, Owned<Node> first, Owned<Node> second);
    static Owned<Node> digits(int number, std::string_view strip, Size cell);
    void showLevel(int level, Color color, float y);
    void press(bool down);
    void lift();
    void drop();

    struct Mark {
        PicturePtr picture;
        Rect box;
    };
    std::vector<Mark> marks_;  // drawn by the cell itself: a page of cells stays a page of nodes
    GoodsModel* model_ = nullptr;
    std::unique_ptr<GoodsModel> own_;
    Scope observing_, pressed_;
    size_t icon_ = 0, lock_ = 0;  // their places in marks_, from 1
    Node *growth_ = nullptr, *glow_ = nullptr, *rocket_ = nullptr, *chosen_ = nullptr, *tick_ = nullptr,
         *frame_ = nullptr, *shade_ = nullptr, *locked_ = nullptr;
    class CountTag* count_ = nullptr;
    std::string fixedCount_;
    Color countColor_;
    int curColor_ = 0;
    bool forceShowCategorySpr_ = false, isOwned_ = true;
    Ref<Node> dragged_;
    int64_t carriedId_ = 0;  // of the item that was lifted
    Vec2 pressedAt_, finger_;
};

namespace ui {
/// Some of an item: rewards, prices, offers. Shows its count and tells on a tap what it is.
Owned<GoodsItem> newGoodsItem(int typeid_, int64_t count = 1, float scale = 1);
}  // namespace ui

struct GoodsItemRelease {
    Vec2 location;  // on the screen
    GoodsModel* model;
};
namespace EventType {
inline constexpr Event<GoodsItemRelease> GOODS_ITEM_RELEASE_EVENT{"GOODS_ITEM_RELEASE_EVENT"};
}
