// The wardrobe's windows, with garments of every kind.
#include "gameconfig/fashions_activate.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/wardrobe/WardrobeEvents.h"
#include "gamecore/modules/wardrobe/WardrobeModel.h"
#include "gamecore/modules/wardrobe/WardrobePreviewView.h"
#include "gamecore/modules/wardrobe/WardrobeSplitView.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/clothespress.h"

// Hands the model a ready wardrobe directly, with no server: three garments are worn, kind 504 is
// hidden, and six are owned at counts from one to three. The role's own skin names the same three,
// so that hero and wardrobe agree.
static void fillWardrobe(int level = 4) {
    myRole().base.sex = 1, myRole().attr.category = 1;
    myRole().attr.skin = {.weapon = 5010004, .clothes = 5020006, .fashion_wing = 5050003};
    m_clothespress_info_toc all{.lv = level, .cur_exp = 5400, .loaded_list = {5010004, 5020006, 5050003}, .cfg = {504}};
    for (const auto& [type, has] :
         {std::pair{5010004, 1}, {5020001, 2}, {5020006, 3}, {5030001, 1}, {5040005, 1}, {5050003, 2}})
        all.clothes.push_back({.type_id = type, .fashion_level = has});
    WardrobeModel::getInstance().setAllInfos(all);
}

SHOW_VIEW(WardrobeView) {
    fillWardrobe();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_WARDROBE_VIEW, kOpen);
}
// This window is a child that WardrobeView adds when its "hide" button is clicked, so the wardrobe
// is opened first and the click is then simulated on it.
SHOW_VIEW(SelectHiddenView) {
    fillWardrobe(30);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_WARDROBE_VIEW, kOpen);
    Node* window = PanelManager::getViewByViewName("WardrobeView");
    static_cast<UIButton*>(window->getChildByName("hide"))->simulateClick();
}
SHOW_VIEW(WardrobeDetailView) {
    fillWardrobe();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_WARDROBEDETAIL_VIEW, ItemWindow{{.index = 1}, 0, 2472009});
}
// The clothes are set after fillWardrobe, which would otherwise put 5020006 back, and before the
// window opens. choose works on the open window, so it comes last.
static void tryFashion(int tab, int index, int clothes = 5020004) {
    fillWardrobe();
    myRole().attr.skin.clothes = clothes;  // without a hat on the back that he turns to us before a trail
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_WARDROBE_PREVIEW_VIEW, kOpen);
    PanelManager::getView<WardrobePreviewView>()->choose(tab, index);
}
SHOW_VIEW(WardrobePreviewView) { tryFashion(1, 12); }
SHOW_VIEW(WardrobePreviewOfWings) { tryFashion(2, 7); }
SHOW_VIEW(WardrobePreviewOfMounts) { tryFashion(3, 4, 5020006); }
SHOW_VIEW(WardrobePreviewOfTrails) { tryFashion(4, 6); }
SHOW_VIEW(WardrobePreviewOfWeapons) { tryFashion(5, 6); }
SHOW_VIEW(WardrobeSplitView) {
    fillWardrobe();
    BagModel::getInstance().setBagGrid({{.bag_id = BagModel::kBag, .grid_number = 30}});
    m_clothespress_info_toc all{.lv = 4, .cur_exp = 5400};
    int i = 0;
    for (const auto& row : gameconfig::fashions_activate.rows()) {
        if (row.activate != 1 || row.type == 503) continue;
        // Counting starts at 1 because the split window takes a goods id of 0 for an empty slot.
        // Stacks hold 1 to 7 stones: the first row kept gets 1 + 5 % 7 = 6, the second 1 + 10 % 7
        // = 4.
        ++i;
        // At three of each the garments are complete, and the split window lists the stones of
        // complete garments only.
        all.clothes.push_back({.type_id = row.fashions, .fashion_level = 3});
        BagModel::getInstance().addGoods(
            {.id = i, .typeid_ = row.stone, .num = 1 + i * 5 % 7, .bagid = 1, .position = i}, {.quiet = true});
    }
    WardrobeModel::getInstance().setAllInfos(all);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_WARDROBESPLIT_VIEW, kOpen);
    PanelManager::getView<WardrobeSplitView>()->putAll();
}
