#include "gamecore/common/goods/GoodsTip.h"

#include <algorithm>
#include <initializer_list>

#include "gamecore/DataGlobal.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GoodsTipButtons.h"
#include "gamecore/common/goods/GoodsTipPanel.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Motion.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

namespace {

/// Wings and mounts are shown as they look, in a hall beside the card that they fill.
class Showcase : public Node {
public:
    Showcase(const itemVORow& row, float height) {
        enum Field { Kind, Id };
        const auto field = [&](Field f) { return f < row.tipsshow.size() ? row.tipsshow[f] : std::string_view(); };
        const Size size{340, height}, room{size.width - 20, size.height - 20};
        setContentSize(size);
        addChild(ui::new9Spr("#background/bg.png", size), {size.width / 2, size.height / 2}, -2);
        std::string id(field(Id));
        // some look different by class or by sex
        const size_t own = id == "0" ? size_t(DataGlobal().myCategory) : size_t(DataGlobal().mySex);
        if ((id == "0" || id == "1") && own >= 1 && own <= row.tipsshow2.size()) id = row.tipsshow2[own - 1];
        // what is wider than high stands in the middle of such a tall hall
        auto* stage = addChild(make<Stage>(room, Stage::Hall::High), getBox().center());
        if (field(Kind) == "1" || field(Kind) == "3") stage->showEffect(id);
        if (field(Kind) == "2") stage->showPart(id);
    }
};

/// The cards with their buttons. Takes every touch until it is closed.
class View : public BaseLayer {
public:
    View(const GoodsModel& goods, GoodsTip::Options options) : BaseLayer({.enabled = false}), goods_(goods.p_goods) {
        goods_.forceShowSuit = goods.forceShowSuit;
        goods_.is_other_equip = goods.is_other_equip;
        goods_.allEquips = goods.allEquips;
        setName("GoodsTip");
        bindCloseKey();
        TalkLayer::givesWay(this);  // nobody is invited anywhere while he reads, also where no window is open
        addChild(std::make_unique<ScreenCover>(ScreenCover::Options{.color = {0, 0, 0, 170}}), -1);
        const GoodsModel* worn = nullptr;
        if (!options.noCompare && !goods_.p_goods.loadposition && goods_.isEquipGoods())
            worn = myRole().getEquipModelOnSameLoadposition(goods_);
        if (worn && worn->p_goods.id > 0 && worn->itemConfig) worn_.setGoods(worn->p_goods);
        const bool compares = worn_.itemConfig;
        const bool suits =
            !goods_.itemConfig->category_limit || goods_.itemConfig->category_limit == DataGlobal().myCategory;
        auto* card = addCard(
            goods_, {.better = compares && suits && goods_.itemConfig->combatPower > worn_.itemConfig->combatPower,
                     .guildDepot = options.guildDepot});
        const Size size = card->getContentSize();
        // the upper edges of two cards are level, and the taller one stands in the middle
        float top = size.height / 2;
        if (compares) {
            Node* other = addCard(worn_, {.worn = true});
            top = std::max(top, other->getContentSize().height / 2);
            other->setPosition(140 - GoodsTipPanel::kWidth * 1.5f, top - other->getContentSize().height);
        }
        const bool shows = !compares && !goods_.itemConfig->tipsshow.empty();
        std::vector<GoodsTip::Button> buttons;
        if (!options.hideButtons) buttons = GoodsTip::buttonsOf(goods_);
        buttons.insert(buttons.end(), options.extraButtons.begin(), options.extraButtons.end());
        const float aside = compares ? 140 : !shows ? 0 : buttons.empty() ? 170 : 115;  // all of it is in the middle
        card->setPosition(aside - GoodsTipPanel::kWidth / 2, top - size.height);
        if (shows)
            addChild(std::make_unique<Showcase>(*goods_.itemConfig, size.height), card->getPosition() - Vec2{340, 0});

        constexpr float kPitch = 60;  // a finger that misses its button must not hit one that throws away
        float y = kPitch * float(buttons.size()) - 37;
        for (size_t i = 0; i < buttons.size(); ++i) {
            const GoodsTip::Button& button = buttons[i];
            UIButton* face =
                card->addChild(newFace(button.text, i == 0), {GoodsTipPanel::kWidth + 8 + kButton.width / 2, y});
            face->onClick([this, fn = button.click] {
                const Ref<View> self(this);
                if (fn) fn(goods_);
                if (self) self->removeSelf();
            });
            if (const std::string say = button.guide ? button.guide() : ""; !say.empty())
                SystemGuideModule::addGuideOnViewChild(face, {.text = say, .dir = GuideTip::Dir::Right});
            y -= kPitch;
        }
    }

private:
    static constexpr Size kButton{128, 46};  // a thumb's
    static constexpr float kFont = 22;
    static bool isRegretted(std::string_view text) {
        return std::ranges::any_of(std::initializer_list<std::string_view>{"丢", "清", "取 消", "取消"},
                                   [text](std::string_view word) { return text.starts_with(word); });
    }
    /// What the card is mostly opened for shines, what one may regret does not.
    static Owned<UIButton> newFace(const std::string& text, bool isFirst) {
        auto face = isRegretted(text) ? ui::newCommonButton(text, kButton)
                    : isFirst         ? ui::newRedSmallButton(text, kButton)
                                      : ui::newBlueButtonSmall(text, kButton);
        face->getLabel()->setFontSize(kFont);
        return face;
    }
    Node* addCard(const GoodsModel& goods, GoodsTipPanel::How how) {
        Node* card = addChild(std::make_unique<GoodsTipPanel>(goods, how));
        const Size size = card->getContentSize();
        card->addChild(ui::newCloseButton(), {size.width - 26, size.height - 26}, 5)->onClick([this] { removeSelf(); });
        return card;
    }
    GoodsModel goods_, worn_;  // copies: the tooltip may outlive the cell it came from
};

}  // namespace

void GoodsTip::showGoodsTip(GoodsModel* goods, Options options) {
    if (!goods) return;
    if (!goods->itemConfig) return debugprint("goodstip传入的参数不对 model.itemConfig 不是table");
    const LayerManagerState& layers = LayerManager();
    Node* layer = options.from && options.from->isInside(*layers.topLayer) ? layers.topLayer : layers.windowLayer;
    makeRoomFor<View>(*layer);
    Node* view =
        layer->addChild(make<View>(*goods, std::move(options)), layer->fromScreen(VisibleRect::center()), 9999);
    ui::popIn(*view);
}
