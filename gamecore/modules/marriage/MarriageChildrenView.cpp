/*
 * Shows the children one has, or a pair of figures while there are none, and below them the love
 * needed for the next. All that changes hangs under now_, which refresh builds anew when the
 * number of children or the family state differs from what is shown; otherwise it repaints in
 * place. A choice in the list runs through select into showChosen. The choice is kept as an id in
 * chosen_, so it outlives a rebuild.
 */
#include "gamecore/modules/marriage/MarriageChildrenView.h"

#include "gamecore/common/HeroStage.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/WhyGrey.h"
#include "gamecore/figures/Doll.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/children/ChildHead.h"
#include "gamecore/modules/children/ChildrenController.h"
#include "gamecore/modules/children/ChildrenEvents.h"
#include "gamecore/modules/children/ChildrenModel.h"
#include "gamecore/modules/marriage/MarriageEvents.h"
#include "gamecore/modules/marriage/MarriageModel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static MarriageModel& marriage() { return MarriageModel::getInstance(); }
static ChildrenModel& children() { return ChildrenModel::getInstance(); }
static constexpr Size kStage{318, 300}, kCell = ChildHead::kSize;

MarriageChildrenView::MarriageChildrenView() : BaseLayer({.swallow = false}) {
    constexpr int kRules = 147;
    setContentSize(kSize);
    // Page and help button hang on the view itself and not on now_, so they survive each rebuild.
    layout_.add(this, ui::newPage(kSize), "page", -2);
    layout_.add(this, ui::newHelpButton(kRules), "help");
}

void MarriageChildrenView::onEnter() {
    BaseLayer::onEnter();
    marriage().registerModelChanged(scope, &MarriageModel::marriage_info, [this] { refreshSoon(); });
    children().registerModelChanged(scope, &ChildrenModel::childrenList, [this] { refreshSoon(); });
    children().registerModelChanged(scope, &ChildrenModel::battleChildrenId, [this] { refreshSoon(); });
    // Drawn directly the first time; later news of the three fields goes through refreshSoon.
    refresh();
}

/// News of love or of a child leave the figure as it was turned.
void MarriageChildrenView::refresh() {
    const int count = int(children().childrenList.size());
    // A child makes a family even without a marriage, so a parent who is not married still sees
    // the children and the love bar.
    const bool isMarried = marriage().getStatus() == MarriageModel::Married, isFamily = isMarried || count;
    // The test of now_ forces the first build, when the remembered values may equal the real ones:
    // no family and 0 children.
    if (!now_ || isFamily != isFamily_ || count != count_) {
        if (now_) now_->removeSelf();
        now_ = addChild(ui::newNode(kSize));
        // Both lived under the node just removed. An empty stage_ tells later calls that no child
        // is on show, and an empty love_ makes showLove build its part anew instead of moving a
        // bar that is gone.
        stage_ = nullptr, love_ = nullptr;
        isFamily_ = isFamily, count_ = count;
        if (count) showChildren();
        else showNobody(isFamily ? "" : "已婚玩家才可开启生育子女的功能\n现在马上找个对象完婚吧！");
    } else if (stage_) showChosen();
    if (isFamily) showLove();
}

/// Two who are still to come, in red and gold as for a feast, before the moon: in the dark their faces were gloomy.
void MarriageChildrenView::showNobody(const char* words) {
    constexpr int kFestive = 20051205;
    // Empty words mean a family still without a child: the scene is then 300 high instead of 478
    // and the figures shrink to 0.72, as showLove adds its part to the same now_.
    const Size kWide{534, *words ? 478.f : 300.f};
    const float size = *words ? 1 : 0.72f;
    Node* sky = layout_.add(now_, ui::newScene("#marriage/children.png", kWide), *words ? "nobody" : "notYet");
    Node* land = sky->addChild(ui::newNode({0, 0}), {kWide.width / 2, 0}, 1);
    land->setScale(size);
    // it closes the gap below both others
    land->addChild(ui::newSpr("#queqiaohui/bank.png"), {0, 48}, 1)->setScale(1.6f / size, 1.6f);
    // One figure to each side: sex 1 goes left with way -1, sex 2 right with way 1.
    for (const int sex : {1, 2}) {
        const float way = sex == 1 ? -1 : 1;
        p_skin skin = ChildrenModel::getChildrenDefaultSkin();
        skin.clothes = kFestive;
        land->addChild(make<Doll>(sex, skin, 0.9f), {58 * way, 82});
        // Dividing by size undoes the shrinking of land, so the clouds keep their distance and
        // width. At 0.72 the offset 128 becomes about 178 within land and 128 again on the sky.
        // The height of 48 is not divided and sinks with the figures.
        Sprite* cloud = land->addChild(ui::newSpr("#queqiaohui/bank.png"), {128 * way / size, 48}, 1);
        cloud->setFlipped(way > 0);
        cloud->setScale(1.6f / size, 1.6f);
        // The birds are not corrected like the clouds and move inward with land: at 0.72 an offset
        // of 196 shows as about 141.
        Sprite* bird = land->addChild(ui::newSpr(way > 0 ? "#queqiaohui/magpie3.png" : "#queqiaohui/magpie1.png"),
                                      {(way > 0 ? 196.f : -190.f), way > 0 ? 300.f : 250.f});
        bird->setFlipped(way > 0);
        bird->setRotation(-16);
        bird->setScale(0.8f);
    }
    if (!*words) return;
    layout_.add(now_, ui::new9Spr("#common/nameband.png", {520, 76}), "words");  // over the light of the arch
    layout_.add(now_, ui::newLabel(words, {.size = 24, .color = ui::color::def}), "words")
        ->setAlign(Label::Align::Center);
}

void MarriageChildrenView::showChildren() {
    const auto& all = children().childrenList;
    const auto known = std::ranges::find(all, chosen_, &p_child::children_id);
    // The table counts from 1, so the child at position 0 gives 1. With nothing chosen yet, or a
    // chosen child that is gone, the first place is selected.
    const int first = known == all.end() ? 1 : int(known - all.begin()) + 1;
    stage_ = layout_.add(now_, make<HeroStage>(kStage, 0.86f, Vec2{121, -30}), "stage");
    stage_->furnish(Stage::kSpring);
    layout_.add(now_, ui::new9Spr("#common/nameband.png", {200, 36}), "name");
    // Empty until showChosen writes the name of the chosen child.
    name_ = layout_.add(now_, ui::newLabel("", {.size = 22, .color = ui::color::def}), "name");
    // Wraps an action so that the child is looked up at the press and not when the button is made.
    // The buttons thus follow a new choice without being rebuilt, and a press without a valid
    // choice does nothing.
    const auto forChosen = [this](auto act) {
        return [this, act] {
            if (const p_child* child = chosen()) act(*child);
        };
    };
    layout_.add(now_, ui::newBlueButtonSmall("改 名"), "rename")->onClick(forChosen([](const p_child& child) {
        ChildWindow window;
        window.children_id = child.children_id;
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHILDREN_CHANGE_NAME_VIEW, window);
    }));
    battle_ = layout_.add(now_, ui::newBlueButtonSmall("出 战"), "battle");
    // One button for both ways: the child already in battle is sent to rest, another one to
    // battle. Nothing is repainted here; the new word comes once battleChildrenId changes and
    // refresh reaches showChosen.
    battle_->setCoolingTime(2)->onClick(forChosen([](const p_child& child) {
        if (child.children_id == children().battleChildrenId)
            ChildrenController::m_children_rest_tos(child.children_id);
        else ChildrenController::m_children_battle_tos(child.children_id);
    }));
    layout_.add(now_, ui::newCommonButton("化 灵", {104, 44}), "discard")->onClick(forChosen([](const p_child& child) {
        // A child that fails the check ends the matter here, before a window is asked for.
        if (!children().checkChildrenCanDiscard(child.children_id)) return;
        ChildWindow window;
        window.children_id = child.children_id;
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHILDREN_DISCARD_VIEW, window);
    }));
    // The list has a place for each child one may have, not just for those there are. The height
    // counts a gap after the last cell too: two cells of height 100 need 216.
    const int most = ChildrenModel::getMaxChildrenNum();
    list_ = layout_.add(now_,
                        ui::newSimpleTableview(
                            {.count = most,
                             .viewSize = {kCell.width, float(most) * (kCell.height + 8)},
                             .cellSize = kCell,
                             .gap = 8,
                             .selected = first,
                             .light = "#common/goodsBjSelected2.png",
                             .scroll = false},
                            [] { return make<ChildHead>(); },
                            [](ChildHead& head, int index) {
                                const auto& all = children().childrenList;
                                head.setName("child" + std::to_string(index));
                                // Index 1 reads element 0. With one child, index 2 is beyond the
                                // size and the head gets nullptr, which stands for an empty place.
                                head.show(size_t(index) > all.size() ? nullptr : &all[size_t(index) - 1]);
                            }),
                        "list");
    list_->setSelectItemHandler([this](int index) { select(index); });
}

const p_child* MarriageChildrenView::chosen() const { return children().getChildrenDataByID(chosen_); }

/// An empty place is no choice.
void MarriageChildrenView::select(int index) {
    const auto& all = children().childrenList;
    // The early return leaves chosen_, stage and name as they were. Places count from 1, as the
    // subtraction below relies on it.
    if (size_t(index) > all.size()) return;
    chosen_ = all[size_t(index) - 1].children_id;
    battle_->setCoolingTime(2);
    showChosen();
}

// Three cases: a child that is found gets painted; an id without a child hands over to the first
// place of the list; an id of 0 means nothing was chosen yet, and just the list is redrawn. It
// needs the stage, name, button and list of showChildren, hence the test of stage_ in refresh.
void MarriageChildrenView::showChosen() {
    if (const p_child* child = chosen()) {
        stage_->show(child->children_sex, ChildrenModel::getChildrenSkin(*child));
        name_->setString(child->children_name);
        battle_->setString(chosen_ == children().battleChildrenId ? "休 息" : "出 战");
    } else if (chosen_) {
        return list_->setItemSelected(1);  // that one is no longer there
    }
    list_->flushView();
}

// mayBear_ remembers the answer the buttons were built for; the exchange below stores the new one
// and yields the old. While both agree and love_ still stands, the bar alone moves. When the
// answer turns, the whole part is rebuilt, so that grey and red point follow it.
void MarriageChildrenView::showLove() {
    // The need is that of the child to come: with one child already there, getNeedAiyizhi is asked
    // for 2.
    const int next = int(children().childrenList.size()) + 1;
    const int64_t needed = ChildrenModel::getNeedAiyizhi(next);
    // love grows while he looks on: who presses a button then still presses it
    if (std::exchange(mayBear_, marriage().mayBear()) == marriage().mayBear() && love_)
        return loveBar_->setProgress(marriage().marriage_info.intimacy, needed);
    if (love_) love_->removeSelf();
    love_ = now_->addChild(ui::newNode(kSize));
    layout_.add(love_, ui::newLabel("双方同时在线1分钟增加1点爱意值（献花可快速增加）", {.size = 18}), "rule");
    layout_.add(love_, ui::newLabel("爱意值", {.size = 20, .color = ui::color::def}), "loveName");
    loveBar_ = layout_.add(
        love_, make<ProgressBar>(ProgressBar::Options{.size = {440, 26}, .fill = "#marriage/love.png"}), "love");
    loveBar_->setProgress(marriage().marriage_info.intimacy, needed);
    auto* button = layout_.add(love_, ui::newRedButton("生 育"), "bear");
    button->onClick([this] { bear(); });
    // mayBear says yes or no without a reason, so the count decides which word explains the grey.
    const bool isFull = int(children().childrenList.size()) >= ChildrenModel::getMaxChildrenNum();
    ui::setWhyGrey(*button, !marriage().mayBear(), isFull ? "已有二胎" : "爱意值不足");
    ui::setRedPoint(*button, marriage().mayBear());
    auto* raise = layout_.add(love_, ui::newBlueButton("培 养"), "raise");
    ui::setWhyGrey(*raise, children().childrenList.empty(), "尚无子女");
    raise->onClick([] {
        // Asked again at the press, as the list may have changed since the button was made. The
        // action captures nothing of the view, which matters as its last step closes the panel.
        if (children().childrenList.empty()) return NotifyOnScreen::add("请先生育子女");
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHILDREN_MAIN_VIEW, ItemWindow{});
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MARRIAGE_VIEW, kClose);
    });
}

// Weighs count and love anew at the press, the count first, so a full house is told as such even
// when love is lacking too. With a need of 1000, an intimacy of 999 is refused and 1000 opens the
// view.
void MarriageChildrenView::bear() {
    const int count = int(children().childrenList.size());
    if (count >= ChildrenModel::getMaxChildrenNum()) NotifyOnScreen::add("您已拥有了二胎，少生优生，幸福一生！");
    else if (marriage().marriage_info.intimacy < ChildrenModel::getNeedAiyizhi(count + 1))
        NotifyOnScreen::add("爱意值不足，相亲相爱才能生育宝宝");
    else Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHILDREN_BORN_VIEW, kOpen);
}
