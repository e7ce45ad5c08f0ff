// 时装, 衣橱: clothes collected for their looks.
#include "gamecore/modules/wardrobe/WardrobeController.h"

#include <algorithm>

#include "gameconfig/fashions_activate.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/jipinshow.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/goods/GoodsEvents.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/goods/GoodsTipText.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/wardrobe/WardrobeDetailView.h"
#include "gamecore/modules/wardrobe/WardrobeEvents.h"
#include "gamecore/modules/wardrobe/WardrobeModel.h"
#include "gamecore/modules/wardrobe/WardrobePreviewView.h"
#include "gamecore/modules/wardrobe/WardrobeSplitView.h"
#include "gamecore/modules/wardrobe/WardrobeView.h"
#include "gamecore/ui/ui.h"
#include "proto/clothespress.h"

namespace {

WardrobeModel& model() { return WardrobeModel::getInstance(); }

/// He may want to wear it, unless he did so already, looks at his clothes anyway, or a show of its own presents it.
void offerToWear(int type) {
    const auto isPresented = [type](const jipinshowRow& row) { return row.load_id == type; };
    // One row that names this type is enough to drop the offer.
    if (std::ranges::any_of(gameconfig::jipinshow.rows(), isPresented)) return;
    Unasked::window(
        "wardrobe" + std::to_string(type),
        [type] {
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_WARDROBE_VIEW, kOpen);
            WardrobeController::showCard(type);  // his slots show only what he wears
        },
        [type] {
            // Does not hold if he has lost the garment or put it on, or while one of the two
            // windows is open.
            return model().getOneClothesState(type) && !model().isWorn(type) &&
                   !PanelManager::getView<WardrobeView>() && !PanelManager::getView<WardrobeDetailView>();
        });
}

// Looks for new garments before the model is updated: a type counts as new only while the model
// has none of it, so a second piece of the same brings neither notice nor offer. A type without an
// item row is passed over here, though the model still takes it.
void clothespress_update(const m_clothespress_update_toc& m) {
    std::vector<int> gained;
    for (const p_clothes& garment : m.list)
        if (const auto* item = gameconfig::itemVO[garment.type_id];
            item && !model().getOneClothesState(garment.type_id)) {
            NotifyOnScreen::add("恭喜您获得【" + std::string(item->name) + "】");
            gained.push_back(garment.type_id);
        }
    model().updateWardrobeInfo(m);
    // Comes after the update, because the condition of the offer asks the model whether he has the
    // garment.
    for (const int type : gained) offerToWear(type);
}
/// Who was refused has his tick taken back.
void clothespress_cfg(const m_clothespress_cfg_toc& m) {
    // A flag other than 0 means shown, so the place leaves the hidden set. After a refusal the set
    // is as it was, and its observers are called by hand: the click has already switched the box,
    // and only a new look at the set puts it right.
    if (Helper::errorHandler(m.succ, m.reason)) model().setHide(m.type, m.flag != 0);
    else model().modelChanged(&WardrobeModel::hidden);
}

/// What so many of a garment give.
void writeStep(GoodsTipText& text, int type, int times, bool active, MultiLabel::Parts beside = {}) {
    // A count for which the table has no row adds nothing to the card, not even a title.
    const auto* row = WardrobeModel::getOneTypeFashion(type, times);
    if (!row) return;
    // The third piece, once active, has the full title. A first step that is still grey also
    // counts as current, for the card of a garment he has none of; a grey second or third one is
    // the next.
    text.title(times == WardrobeModel::kMost && active ? "#background/title_full.png"
               : active || times == 1                  ? "#background/title_current.png"
                                                       : "#background/title_next.png",
               std::move(beside));
    const Size band{320, 30};
    auto line = ui::newNode(band);
    line->addChild(ui::new9Spr(active ? "#background/2.png" : "#background/baoshobg.png", band),
                   {band.width / 2, band.height / 2})
        ->setColor(active ? Color{110, 100, 95} : ui::color::white);  // green words stand on its gold
    line->addChild(ui::newLabel("激活" + std::to_string(times) + "件时获得属性" + (active ? "（已激活）" : ""),
                                {.size = 18, .color = active ? Color{51, 241, 56} : GoodsTip::kAsleep}),
                   Vec2{12, band.height / 2})
        ->setAnchorPoint({0, 0.5f});
    // The band is handed over here, so whatever belongs on it must be added before.
    text.node(std::move(line));
    // The words and the attack columns share this index, so a category outside 1 to 3 must not
    // reach them.
    const int category = std::clamp(myRole().attr.category, 1, 3);
    static constexpr const char* kAttack[] = {"攻击：", "魔法：", "道术："};
    const int attack[] = {row->attack1, row->attack2, row->attack3};
    const Color color = active ? ui::color::white : GoodsTip::kAsleep;
    for (const auto& [name, value] : {std::pair{kAttack[category - 1], attack[category - 1]},
                                      {"防御：", row->defence},
                                      {"魔防：", row->magic_defence}})
        text.line({{name + std::to_string(value), color}});
}

/// The card of a garment tells what the next one of its kind would bring.
void activation(const GoodsModel& goods, GoodsTipText& text) {
    if (!goods.isFashionClothes()) return;
    // The count is 0 for a garment he lacks, otherwise 1 to 3.
    const int type = goods.p_goods.typeid_, has = model().getOneClothesState(type);
    const MultiLabel::Parts most{
        {"该件时装最多可激活" + std::to_string(WardrobeModel::kMost) + "次", GoodsTip::kGrowth}};
    // With none he sees step 1 in grey. With one he sees step 1 as active and step 2 in grey below
    // it. With three he sees step 3 alone, without the words on how many are possible.
    writeStep(text, type, std::max(1, has), has > 0, has < WardrobeModel::kMost ? most : MultiLabel::Parts{});
    if (has > 0 && has < WardrobeModel::kMost) writeStep(text, type, has + 1, false);
}

}  // namespace

// Makes an item just for the card, with the type as its id too. If the garment is worn, its kind
// is entered as the place, just as the model does for its slots. The buttons are hidden while he
// has none of it, for then there is nothing to put on.
void WardrobeController::showCard(int type) {
    GoodsModel garment({.id = type, .typeid_ = type, .num = 1});
    if (model().isWorn(type)) garment.p_goods.loadposition = garment.getKind();
    GoodsTip::showGoodsTip(&garment, {.hideButtons = model().getOneClothesState(type) == 0, .noCompare = true});
}
// This only asks. What is worn changes when the server answers and loadCloth runs, so callers must
// not expect the model to have changed on return.
void WardrobeController::sendLoad(int type, bool isOn) {
    ProtoManager::send(m_clothespress_skin_tos{.type_id = type, .loaded = isOn});
}
// The answer goes to clothespress_cfg, which changes the hidden set or has the tick taken back.
void WardrobeController::sendShown(int place, bool isShown) {
    ProtoManager::send(m_clothespress_cfg_tos{.type = place, .flag = isShown});
}
// The mark is set by the full list alone, so a second call before that list arrives asks again.
void WardrobeController::askOnce() {
    if (!model().isKnown) ProtoManager::send(m_clothespress_info_tos{});
}

// Joins the wardrobe to the rest of the game: server messages go into the model, events become
// requests or open windows, and the cards of goods get their section on activation.
MODULE(wardrobe) {
    constexpr int kWithBaseAttributes = 20;
    GoodsTip::addSection(kWithBaseAttributes, activation);
    ProtoManager::addListenServer([](const m_clothespress_info_toc& m) { model().setAllInfos(m); });
    ProtoManager::addListenServer(clothespress_update);
    ProtoManager::addListenServer(
        [](const m_clothespress_skin_toc& m) { model().loadCloth(m.type_id, m.loaded != 0); });
    // Refusals must be heard as well, or the box would keep a tick that the server did not accept.
    ProtoManager::addListenServer(clothespress_cfg, ProtoManager::Refusals::Heard);
    // Nothing is read from this answer; it only wakes the listeners. Level and experience reach
    // the model with the full list and the updates.
    ProtoManager::addListenServer([](const m_clothespress_fashion_decompose_toc&) {
        Dispatcher::dispatchEvent(EventType::WARDROBESPLIT_UPDATE);
    });
    // Asks at every entry without looking at isKnown, so that a list left from an earlier entry is
    // replaced.
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] { ProtoManager::send(m_clothespress_info_tos{}); });
    // a garment is known by its type
    Dispatcher::addEventListener(EventType::WARDROBE_LOAD,
                                 [](int64_t type) { WardrobeController::sendLoad(int(type), true); });
    Dispatcher::addEventListener(EventType::WARDROBE_UNLOAD,
                                 [](int64_t type) { WardrobeController::sendLoad(int(type), false); });
    PanelManager::opens<WardrobeView>(EventType::OPEN_CLOSE_WARDROBE_VIEW);
    PanelManager::opens<WardrobeDetailView>(EventType::OPEN_CLOSE_WARDROBEDETAIL_VIEW);
    PanelManager::opens<WardrobePreviewView>(EventType::OPEN_CLOSE_WARDROBE_PREVIEW_VIEW);
    PanelManager::opens<WardrobeSplitView>(EventType::OPEN_CLOSE_WARDROBESPLIT_VIEW);
}
