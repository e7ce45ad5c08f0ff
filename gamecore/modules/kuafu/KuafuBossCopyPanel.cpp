/*
 * Shows the way into the tomb: three lords side by side, below them a preview of what they drop,
 * the rules and the button that enters the map. Everything comes from config tables when the panel
 * is built, so it asks the server for nothing and never redraws. Only the player's category is
 * read later, at the moment a lord is tapped.
 */
#include "gamecore/modules/kuafu/KuafuBossCopyPanel.h"

#include "gameconfig/csfamilyboss.h"
#include "gameconfig/desc_config.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/IntroduceView.h"
#include "gamecore/modules/crossServer/CrossHub.h"
#include "gamecore/modules/kuafu/KuafuModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ui.h"

// In the order of the cards from left to right, which is not that of the ids. The first one also
// supplies the drops for the preview.
static constexpr int kLords[] = {10533008, 10533010, 10533009};

// Looks up twice: the first row holds a prefix, and prefix plus line number is the key of the
// text. If either row is missing the result is empty, so callers need no check.
static std::string wordsOf(const std::string& line) {
    const auto* prefix = gameconfig::desc_config["yongchuanghuangling"];
    const auto* row = prefix ? gameconfig::desc_config[std::string(prefix->content) + line] : nullptr;
    return row ? std::string(row->content) : "";
}
static std::string rules() {
    std::string all;
    // The break is put before a line and only when text already stands there, so the text never
    // begins with one. A missing line in the middle still leaves its break.
    for (char line = '1'; line <= '7'; ++line) all += (all.empty() ? "" : "<br/>") + wordsOf({line});
    return all;
}

KuafuBossCopyPanel::KuafuBossCopyPanel() : BasePanel({.title = "勇闯皇陵"}) {
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -1)->setAnchorPoint({0.5f, 0.5f});
    constexpr float kFoot = 172, kGap = 10;
    // Three cards have four gaps, counting both edges. With an inner width of 940 each card is
    // (940 - 40) / 3 = 300 wide, and they start 10, 320 and 630 from the left.
    const float wide = (inner.width - 4 * kGap) / 3;
    for (int i = 0; i < 3; ++i)
        addLord(kLords[i],
                {inner.x + kGap + float(i) * (wide + kGap), inner.y + kFoot, wide, inner.height - kFoot - kGap});
    addChild(ui::newLabel(wordsOf("8"), {.size = 20, .color = ui::color::green}), {inner.x + 18, inner.y + 146})
        ->setAnchorPoint({0, 0.5f});
    addChild(ui::newCaption("奖励预览", 24), {inner.x + 18, inner.y + 112})->setAnchorPoint({0, 0.5f});
    GoodsList drops;
    // At most six drops; the smaller of six and the list's length keeps the end of the range
    // inside a shorter list. Without the row the preview is empty.
    if (const auto* lord = gameconfig::csfamilyboss[kLords[0]])
        drops =
            std::vector<Reward>(lord->drop.begin(), lord->drop.begin() + std::min<long>(6, long(lord->drop.size())));
    addChild(make<RewardRow>(drops, RewardRow::Options{.width = 540}), {inner.x + 18 + 270, inner.y + 50});
    UIButton* enter = addChild(ui::newRedButton("进入皇陵", {200, 62}), {inner.right() - 130, inner.y + 52});
    enter->setName("enter");
    enter->setCoolingTime(1);
    enter->onClick([] { CrossHub::enter(KuafuModel::kMap); });
    addChild(ui::newWenHaoButton(), {inner.right() - 262, inner.y + 52})->onClick([] {
        ui::createIntroduceView("活动说明", rules());
    });
}

/// A tap tells his story, and how strong one has to be.
void KuafuBossCopyPanel::addLord(int id, Rect room) {
    const auto* row = gameconfig::csfamilyboss[id];
    const auto* monster = gameconfig::monsterVO[id];
    // A lord missing from either table leaves his room empty; the others stay in place, because
    // each room is reckoned from the index.
    if (!row || !monster) return;
    auto card = ui::newHotArea({room.width, room.height});
    auto* stage = card->addChild(make<Stage>(Size{room.width, room.height}), card->getBox().center());
    stage->setAnchorPoint({0.5f, 0.5f});
    stage->leaveAbove(34);
    stage->show(id);
    card->addChild(ui::newCaption(std::string(monster->displayName), 24), {room.width / 2, room.height - 22}, 1)
        ->setAnchorPoint({0.5f, 0.5f});
    // The name is copied into the handler, while the row stays a pointer into the config table.
    // His category is read at the tap, so the advice fits what he is then.
    card->onClick([row, name = std::string(monster->displayName)] {
        // Keeps the index into power between 1 and 3: a category of 0 is read as 1, and 5 would be
        // read as 3.
        const int own = std::clamp(myRole().attr.category, 1, 3);
        ui::createIntroduceView(name, std::string(row->desc) + "<br/><br/>Boss属性：<br/>" +
                                          std::string(row->propertys) + "<br/>推荐攻击：" +
                                          std::to_string(row->power[own]));
    });
    addChild(std::move(card), room.center());
}
