/*
 * Shows the children on offer as a row of cards, and lets the player choose one to be born or pay
 * for others. The cards are filled from ChildrenModel::bornList: onEnter listens to that list,
 * asks the server for it and meanwhile shows what is already there. The button on a card passes
 * the offer's id on to the window where the sex is chosen. After a paid refresh the controller
 * calls showcase, which needs the new list to be in the model by then.
 */
#include "gamecore/modules/children/ChildrenBornView.h"

#include "gameconfig/children_quality.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/figures/Doll.h"
#include "gamecore/modules/children/ChildTalent.h"
#include "gamecore/modules/children/ChildrenController.h"
#include "gamecore/modules/children/ChildrenEvents.h"
#include "gamecore/modules/children/ChildrenModel.h"
#include "gamecore/modules/shenqi/ShenQiEvents.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static ChildrenModel& model() { return ChildrenModel::getInstance(); }

namespace {
/// Nobody knows yet whether it will be a boy or a girl.
class Candidate : public Node {
public:
    static constexpr Size kSize{213, 412};
    Candidate() : Node(kSize) {
        constexpr float kMiddle = kSize.width / 2;
        addChild(ui::newPage(kSize), getBox().center(), -3);
        glow_ =
            addChild(ui::new9Spr("#common/itemBg1.png", {kSize.width - 6, kSize.height - 6}), getBox().center(), -2);
        light_ = addChild(ui::newRays(), {kMiddle, 280}, -1);
        // Sex is 1 or 2 and the array starts at 0, hence sex - 1. The dolls stand 46 to each side
        // of the middle, at 60.5 and 152.5.
        for (const int sex : {1, 2})
            both_[sex - 1] = addChild(make<Doll>(sex, ChildrenModel::getChildrenDefaultSkin(), 0.65f),
                                      {kMiddle + (sex == 1 ? -46.f : 46.f), 194});
        medal_ = addChild(ui::newSpr("#children/quality_1.png"), {kMiddle, 372}, 2);
        medal_->setScale(0.6f);
        rank_ = addChild(ui::newLabel("", {.size = 24, .stroke = 1}), {kMiddle, 164});
        talent_ = addChild(ui::newLabel("", {.size = 20}), {kMiddle, 132});
        desc_ = addChild(ui::newLabel("", {.size = 18}), {kMiddle, 104});
        birth_ = addChild(ui::newBlueButtonSmall("生 育", {130, 50}), {kMiddle, 44});
        birth_->setAnchorPoint({0.5f, 0.5f});
        // The offer is looked up by offer_ at the tap and not captured here, because show can give
        // the same cell another offer. One that has left the model or already has a status does
        // nothing.
        birth_->onClick([this] {
            const p_child_offer* offer = model().getBornData(offer_);
            if (offer && !offer->status)
                Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHILDREN_SEX_SELECT_VIEW,
                                          ChildSexWindow{kOpen, offer_});
        });
    }
    // Has to set whatever depends on the offer, since a cell still wears what the offer before it
    // left.
    void show(const p_child_offer& offer) {
        offer_ = offer.id;
        // the more gifted, the finer one imagines them
        constexpr int kFineClothes = 20051200, kFinest = 5;
        p_skin dress = ChildrenModel::getChildrenDefaultSkin();
        // Quality 1 keeps the default clothes. Quality 2 gives 20051201, quality 4 gives 20051203,
        // and from 6 on it stays at 20051205.
        if (offer.quality > 1) dress.clothes = kFineClothes + std::min(offer.quality - 1, kFinest);
        for (const int sex : {1, 2}) both_[sex - 1]->dress(sex, dress);
        ui::changeSpr(medal_, "#children/quality_" + std::to_string(offer.quality) + ".png");
        // Null for a quality without a row: name and description go empty, the text turns plain
        // and the glow keeps its last picture.
        const auto* row = ChildTalent::getDatasByZizhi(offer.quality);
        rank_->setString(row ? std::string(row->name) : "");
        talent_->setString("悟性 " + std::to_string(offer.talent));
        desc_->setString(row ? std::string(row->desc) : "");
        for (Label* line : {rank_, talent_, desc_}) line->setColor(row ? ui::goodsColor(row->color) : ui::color::plain);
        constexpr int kRare = 3;
        light_->setVisible(offer.quality >= kRare);
        // Grows with quality, 0.45 at 3 and 0.66 at 6. Below 3 the rays are hidden.
        light_->setScale(0.24f + 0.07f * float(offer.quality));
        if (row) glow_->setPicture(Pictures::find("#common/itemBg" + std::to_string(row->color) + ".png"));
        glow_->setContentSize({kSize.width - 6, kSize.height - 6});
        glow_->setOpacity(offer.status ? 70 : 150);
        birth_->setString(offer.status ? "已出生" : "生 育");
        birth_->enable(!offer.status);
    }

private:
    int offer_ = 0;
    Doll* both_[2];
    Sprite9* glow_;  // of its quality
    Node* light_;
    Sprite* medal_;
    Label *rank_, *talent_, *desc_;
    UIButton* birth_;
};
}  // namespace

ChildrenBornView::ChildrenBornView() : BasePanel({.title = "生育子女"}), layout_("ChildrenBornView") {
    const std::string price = std::to_string(ChildrenModel::getFefreshGold());
    list_ = layout_.add(this,
                        ui::newSimpleTableview(
                            {.viewSize = {888, Candidate::kSize.height},
                             .cellSize = Candidate::kSize,
                             .gap = 12,
                             .horizontal = true,
                             .light = "#common/goodsBjSelected2.png"},
                            [] { return make<Candidate>(); },
                            [](Candidate& cell, int i) {
                                // Cells count from 1 and the vector from 0, so cell 1 shows
                                // all[0]. A cell past the end of the list is left as it is.
                                const auto& all = model().bornList;
                                if (i <= int(all.size())) cell.show(all[size_t(i) - 1]);
                            }),
                        "list");
    UIButton* fresh = layout_.add(this, ui::newRedButton(price + "元宝刷新", {210, 56}), "refresh");
    fresh->setCoolingTime(1);
    // The price is copied in, as it is local to the constructor. The second button of the question
    // carries the request; the first has no action.
    fresh->onClick([price] {
        ui::createAlertView({.btns = {{}, {.action = ChildrenController::m_children_refresh_tos}},
                             .text = "是否确定花费" + price + "不绑定元宝刷新子女列表？",
                             .alertTag = "children_refresh",
                             .silence = AlertView::Silence::Offer});
    });
    layout_.add(this, ui::newBlueButton("生育介绍"), "desc")->onClick([] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHILDREN_BORN_DESC_VIEW, kOpen);
    });
    layout_.add(this, ui::newLabel("选择一名有缘的孩子，资质越高，天赋越好", {.size = 18, .color = ui::color::plain}),
                "hint", Vec2{0, 0.5f});
}

void ChildrenBornView::onEnter() {
    BasePanel::onEnter();
    const auto show = [this] { list_->flushView(int(model().bornList.size())); };
    // Listening starts before the request, so the answer finds somebody to redraw the list.
    model().registerModelChanged(scope, &ChildrenModel::bornList, show);
    askAnew(scope, ChildrenController::m_children_open_birth_tos);
    show();
}

// Points out a single card: the first one of the best quality that is not yet born. With qualities
// 2, 4, 4, 1 and none born, best is 4 and the card at index 2 is taken.
void ChildrenBornView::showcase() {
    constexpr int kWorthIt = 3;
    const auto& all = model().bornList;
    int best = 0;
    // Those already born do not count. If none is left, best stays 0 and the loop below does not
    // run.
    for (const auto& one : all)
        if (!one.status) best = std::max(best, one.quality);
    for (size_t i = 0; best >= kWorthIt && i < all.size(); ++i) {
        // The table may give no cell for an index; then the next card of the same quality is
        // tried.
        const Node* cell = all[i].quality == best && !all[i].status ? list_->getCellByIndex(int(i) + 1) : nullptr;
        if (!cell) continue;
        SystemOpened what{kOpen, SystemOpened::Child};
        what.number = best;
        what.endPoint = cell->toScreen()({cell->getContentSize().width / 2, 300});
        return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENQISYSTEMOPEN_VIEW, what);
    }
}
