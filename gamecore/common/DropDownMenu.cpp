/*
 * Lays a list of names or pictures in a frame over a cover of the screen. The constructor first
 * settles sizes and pictures by style, then builds cover, frame, title and list from them. A touch
 * on the cover removes the menu; a choice goes through pick(), which tells the listener first and
 * removes the menu after that.
 */
#include "gamecore/common/DropDownMenu.h"

#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/WindowVeil.h"
#include "gamecore/ui/ui.h"

DropDownMenu::DropDownMenu(Options o) : options_(std::move(o)) {
    const int count = int(options_.names.size());
    // Eight entries of 55 fill the 440 of the view exactly; the ninth makes it scroll.
    const bool usual = options_.style == 2, scrolls = usual && count > 8;
    // Styles 1 and 2 overwrite the caller's sizes and frame; style 3 keeps them, so it has to
    // bring its own.
    if (options_.style != 3) {
        options_.itemSize = usual ? Size{160, 55} : Size{130, 44};
        options_.viewSize =
            scrolls ? Size{178, 440} : Size{options_.itemSize.width, options_.itemSize.height * float(count)};
        options_.bgPath = usual ? "#common/listBg.png" : "#common/selectedBg.png";
        if (!usual) options_.itemBgPath = "#common/selectedBtn2.png";
    }
    if (usual && !options_.title.empty()) options_.viewSize.width = 178;  // a name has air, however long the list is
    const Size size = options_.viewSize, item = options_.itemSize;
    const float rim = scrolls ? 6 : 0;  // its bar ends within the frame
    // Nine names under a title: 440 for the list, twice 6 for the rim and 46 for the title make
    // 498.
    const Size frame{size.width, size.height + 2 * rim + (options_.title.empty() ? 0.f : 46.f)};
    setContentSize(frame);
    // At 0 the cover is not seen, yet it still takes the touch outside.
    const uint8_t veil = options_.title.empty() ? 0 : 90;  // one about somebody lies over everything, not in a page
    addChild(std::make_unique<ScreenCover>(
                 ScreenCover::Options{.color = {0, 0, 0, veil}, .onTouch = [this] { removeSelf(); }}),
             -3);
    if (usual) addChild(ui::newShadow(frame), -3);
    if (!options_.bgPath.empty())
        addChild(ui::new9Spr(options_.bgPath, frame), Vec2{frame.width, frame.height} / 2, -2);
    if (!options_.title.empty()) {
        const Vec2 at{size.width / 2, size.height + 2 * rim + 22};
        addChild(ui::new9Spr("#common/celBg1_2.png", {size.width - 12, 38}), at);
        Label* title =
            addChild(ui::newLabel(options_.title, {.size = 20, .color = ui::color::def, .stroke = 1}), at, 1);
        // Long titles shrink and short ones are never enlarged: in a width of 178 there is room
        // for 134, so one of 268 is halved.
        title->setScale(std::min(1.f, (size.width - 44) / title->getContentSize().width));
    }

    const auto create = [item, usual] {
        auto cell = ui::newNode(item);
        if (usual) cell->addChild(ui::new9Spr("#common/line.png", {120, 2}), {item.width / 2, 2});
        return cell;
    };
    // A cell may come here again for another entry, so the face with tag 1 is replaced. Entries
    // count from 1, names from 0.
    const auto update = [this, item, pictures = options_.style == 1](Node& cell, int i) {
        if (Node* former = cell.getChildByTag(1)) former->removeSelf();
        const std::string& name = options_.names[size_t(i) - 1];
        Owned<Node> face = pictures ? Owned<Node>(ui::newSpr(name))
                                    : Owned<Node>(ui::newLabel(name, {.size = 24, .color = options_.color}));
        face->setPosition(item.width / 2, item.height / 2);
        cell.addChild(std::move(face), 1, 1);
    };
    // Centred in the view, or at its left edge when it scrolls, which leaves 178 - 160 = 18 beside
    // it.
    TableView* list = addChild(ui::newSimpleTableview({.count = count,
                                                       .viewSize = {item.width, size.height},
                                                       .cellSize = item,
                                                       .selected = 0,
                                                       .off = options_.itemBgPath,
                                                       .light = options_.lightPath,
                                                       .scrollBar = scrolls},
                                                      create, update),
                               {scrolls ? 0 : (size.width - item.width) / 2, rim});
    list->setSelectItemHandler([this](int i) { pick(i); });
}

// Entries count from 1: with tags {10, 20} the second reports 20, without tags 2. Tags must be as
// many as names, as the index is not checked.
void DropDownMenu::pick(int index) {
    const int value = options_.tags.empty() ? index : options_.tags[size_t(index) - 1];
    // The listener may remove the menu itself; the reference tells afterwards whether it is still
    // there, and the copied function outlives it.
    const Ref<DropDownMenu> self(this);
    if (const auto fn = options_.listener) fn(value);
    if (self) self->removeSelf();
}
