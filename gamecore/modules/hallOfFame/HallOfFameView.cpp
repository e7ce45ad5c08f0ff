#include "gamecore/modules/hallOfFame/HallOfFameView.h"

#include <algorithm>

#include "gamecore/common/AskAnew.h"
#include "gamecore/common/LblBtnLineView.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/bloodSystem/BloodSystemModel.h"
#include "gamecore/modules/hallOfFame/HallOfFameEvents.h"
#include "gamecore/modules/hallOfFame/HallOfFameModel.h"
#include "gamecore/modules/mainUI/TargetMenu.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/social/NamedMenu.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"
#include "proto/blood.h"

namespace {

constexpr Size kLength{510, 476}, kWay{510, 448}, kPage{384, 448};
constexpr const char* kBloodWindow = "OPEN_CLOSE_BLOOD_SYSTEM_VIEW";

/// The stages belong to seven races, five to each; levels of the bloodline count in the same way.
std::string emblemOf(int place) {
    constexpr int kEach = 5, kRaces = 7;
    return "#hallOfFame/race" + std::to_string(std::clamp((place + kEach - 1) / kEach, 1, kRaces)) + ".png";
}

/// Two places, the lower one at the left.
class LengthCell : public TableCell {
public:
    explicit LengthCell(const HallOfFameView* view) : view_(*view) {
        setContentSize(kLength);
        addChild(ui::newSpr("#hallOfFame/path.png"), getBox().center(), -1);
        constexpr Vec2 kFeet[] = {{110, 70}, {400, 308}};
        for (size_t i = 0; i < std::size(places_); ++i) {
            Place& place = places_[i];
            place.at = kFeet[i];
            place.boss = addChild(make<Stage>(kFigure, Stage::Hall::No), place.at, int(2 - i));
            place.boss->setAnchorPoint({0.5f, place.boss->getFeet() / kFigure.height});
            place.band = addChild(ui::new9Spr("#common/nameband.png", {200, 30}), place.at - Vec2{0, 46}, 3);
            place.name = addChild(ui::newLabel("", {.size = 18, .stroke = 1}), place.at - Vec2{0, 46}, 4);
            place.lock = addChild(ui::newSpr("#common/lock.png"), place.at, 4);
        }
    }
    void updateCell(int index) override {
        for (size_t i = 0; i < std::size(places_); ++i) {
            Place& place = places_[i];
            const auto* stage = gameconfig::hallOfFameVO2[view_.getPlace(index, int(i) + 1)];
            const bool isOpen = stage && stage->arrayOrder <= view_.getReached();
            place.boss->show(stage ? HallOfFameModel::bossOf(*stage) : 0);
            place.boss->setVeiled(!isOpen);
            place.band->setVisible(stage != nullptr);  // the way ends on the lower place
            place.name->setString(stage ? std::string(stage->name) : "");
            place.lock->setVisible(stage && !isOpen);
            place.lock->setPosition(place.name->getPosition() - Vec2{place.name->getContentSize().width / 2 + 14, 0});
            const bool isShown = stage && stage->id == view_.getShown();
            place.name->setColor(isShown ? ui::color::gold : isOpen ? ui::color::tabOff : ui::color::grey);
            if (isShown && !place.mark)
                place.mark = AnimationManager::showEffect(this, {.id = "targetred", .at = place.at, .z = 0});
            else if (!isShown && place.mark) std::exchange(place.mark, nullptr)->removeSelf();
        }
    }
    int getIdxByLocation(Vec2 own) const override {
        constexpr Size kHot{200, 240};
        for (size_t i = 0; i < std::size(places_); ++i) {
            const Vec2 corner = places_[i].at - Vec2{kHot.width / 2, 70};
            if (Rect{corner.x, corner.y, kHot.width, kHot.height}.contains(own)) return int(i) + 1;
        }
        return 0;
    }

private:
    static constexpr Size kFigure{230, 187};
    struct Place {
        Vec2 at;
        Stage* boss;
        Node* band;
        Label* name;
        Node* lock;
        Node* mark = nullptr;
    };
    const HallOfFameView& view_;
    Place places_[2];
};

}  // namespace

HallOfFameView::HallOfFameView(Size room) : BaseLayer({.enabled = false}) {
    setContentSize(room);
    page_ = addChild(ui::newNode(room));
    page_->setName("page");
    page_->addChild(ui::newSpr("#hallOfFame/sky.png"), {kWay.width / 2, kWay.height / 2}, -1);
    page_->addChild(ui::newPage(kPage), {room.width - kPage.width / 2, kPage.height / 2}, -1);
    addFacts();
    details_->setVisible(false);
}

void HallOfFameView::addFacts() {
    details_ = page_->addChild(ui::newNode(page_->getContentSize()));
    title_ = layout_.add(details_,
                         ui::newLabel("", {.size = 30, .color = ui::color::gold, .face = Face::Title, .stroke = 1}),
                         "name", Vec2{0, 0.5f});
    cleared_ = layout_.add(details_, ui::newSpr("#hallOfFame/cleared.png"), "cleared");
    const auto fact = [&](const char* caption, const char* place) {
        return layout_.add(details_, make<MultiLabel>(MultiLabel::Parts{{caption, ui::color::def}, {""}}), place,
                           Vec2{0, 0.5f});
    };
    level_ = fact("挑战等级限制:", "level");
    force_ = fact("推荐攻击:", "force");
    fact("本服通关记录:", "record");
    time_ = fact("最快通关时间:", "time");
    left_ = fact("剩余挑战次数：", "left");
    layout_.add(details_, ui::newCaption("关卡奖励", 22), "rewardsName", {0, 0.5f});
    taken_ = details_->addChild(ui::newLabel("已领取", {.size = 18, .color = ui::color::green}),
                                layout_.at("rewardsName") + Vec2{100, 0});
    taken_->setAnchorPoint({0, 0.5f});
    rewards_ = layout_.add(details_, make<RewardRow>(GoodsList{}, RewardRow::Options{.width = 352}), "rewards");
    layout_.add(details_,
                make<LblBtnLineView>(LblBtnLineView::Options{
                    .text = "实力检测",
                    .onClick =
                        [this] {
                            StageTest test;
                            test.index = info_.mission_id;
                            test.failure = info_.mission_id == HallOfFameModel::getInstance().lost;
                            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_HALL_OF_FAME_TEST_VIEW, test);
                        }}),
                "test", {0.5f, 0.5f});
    enter_ = layout_.add(details_, ui::newRedButton("进入挑战"), "enterBtn");
    enter_->setCoolingTime(1);  // a second tap would be refused
    enter_->onClick([this] { ProtoManager::send(m_halloffame_fb_enter_tos{.mission_id = info_.mission_id}); });
}

void HallOfFameView::onEnter() {
    BaseLayer::onEnter();
    Dispatcher::addEventListener(scope, EventType::RECV_HALL_FAME_FB_INFO_TOC,
                                 [this](const m_halloffame_fb_info_toc& m) { receive(m); });
    BloodSystemModel::getInstance().registerModelChanged(scope, &BloodSystemModel::level, [this] { showBloodline(); });
    ProtoManager::send(m_halloffame_fb_info_tos{});
    askAnew(scope, [] { ProtoManager::send(m_blood2_info_tos{}); });
}

void HallOfFameView::receive(const m_halloffame_fb_info_toc& info) {
    const auto* stage = gameconfig::hallOfFameVO[info.mission_id];
    if (!stage) return;
    info_ = info;
    if (way_) way_->flushView();
    else addWay();
    updateRightInfo(*stage);
}

void HallOfFameView::addWay() {
    reached_ = HallOfFameModel::placeOf(info_.mission_id);
    lengths_ = HallOfFameModel::lengthsFor(reached_);
    way_ = page_->addChild(
        ui::newTableview<LengthCell>({.count = lengths_, .viewSize = kWay, .cellSize = kLength, .selected = 0}, this));
    way_->setName("way");
    way_->setSelectItemHandler([this](int length, int slot) {
        if (slot) pick(getPlace(length, slot));
    });
    way_->setContentOffset({0, -float((reached_ - 1) / 2) * kLength.height});  // he stands at its lower edge
}

/// Places that are out of reach can be looked at, too.
void HallOfFameView::pick(int place) {
    const auto* stage = gameconfig::hallOfFameVO2[place];
    if (stage && stage->id != info_.mission_id) ProtoManager::send(m_halloffame_fb_info_tos{.mission_id = stage->id});
}

void HallOfFameView::updateRightInfo(const hallOfFameVORow& stage) {
    details_->setVisible(true);
    title_->setString(std::string(stage.name));
    if (emblem_) emblem_->removeSelf();
    emblem_ = layout_.add(details_, ui::newSpr(emblemOf(stage.arrayOrder)), "emblem");
    const bool isCleared = info_.status == 1 || info_.status == 2;
    for (Node* node : {static_cast<Node*>(cleared_), taken_}) node->setVisible(isCleared);
    level_->setString(std::to_string(stage.level) + "级");
    level_->setColor(myRole().attr.level < stage.level ? ui::color::red : ui::color::green, 2);
    force_->setString(std::to_string(stage.force[myRole().attr.category]));
    force_->setColor(ui::color::green, 2);
    left_->setString(std::to_string(info_.remain_times));
    left_->setColor(info_.remain_times > 0 ? ui::color::green : ui::color::red, 2);
    rewards_->setGoods(HallOfFameModel::rewardsOf(stage));
    rewards_->setGrey(isCleared);
    showRecord();
    showEntryButton();
}

void HallOfFameView::showRecord() {
    const bool exists = info_.fame_role_id != 0;
    if (holder_) holder_->removeSelf();
    Owned<Node> holder;
    if (exists)
        holder = make<LblBtnLineView>(LblBtnLineView::Options{
            .text = info_.fame_role_name, .fontSize = 20, .onClick = [this] { showHolderMenu(); }});
    else holder = ui::newLabel("暂无通关玩家", {.size = 20, .color = ui::color::red});
    holder_ = layout_.add(details_, std::move(holder), "holder", {0, 0.5f});
    time_->setString(exists ? std::to_string(info_.fame_use_time) + "秒" : "暂无");
    time_->setColor(exists ? ui::color::green : ui::color::red, 2);
}

void HallOfFameView::showEntryButton() {
    const bool isReached = HallOfFameModel::placeOf(info_.mission_id) <= reached_;
    enter_->setString(info_.has_challenge ? "进入挑战" : isReached ? "今日已挑战" : "尚未开启");
    enter_->enable(info_.has_challenge);
    if (!info_.has_challenge) return SystemGuideModule::removeGuideOnViewChild(enter_);
    SystemGuideModule::addGuideOnViewChild(enter_, {.text = "点击挑战", .dir = GuideTip::Dir::AboveLeft});
}

/// "3级" beside the emblem of the race that the blood has come to.
void HallOfFameView::showBloodline() {
    const int level = BloodSystemModel::getInstance().level;
    if (bloodline_) bloodline_->removeSelf();
    bloodline_ = layout_.add(page_, ui::newNode({180, 60}), "bloodline");
    const auto add = [&](Owned<Node> part, Vec2 at) {
        Node* shown = bloodline_->addChild(std::move(part), at);
        if (shown) shown->setAnchorPoint({0, 0.5f});
        return shown;
    };
    add(ui::newSpr(emblemOf(level)), {0, 30})->setScale(0.6f);
    add(ui::newLabel("万族血脉", {.size = 18, .color = ui::color::def}), {66, 46});
    const Node* digits =
        add(ui::newLabelAtlas(std::to_string(std::max(1, level)), "number/hall_of_frame.png", 20, 28), {66, 17});
    add(ui::newCaption("级", 22), {70 + digits->getContentSize().width, 16});
    if (!Dispatcher::hasListener(kBloodWindow)) return;
    UIButton* more = bloodline_->addChild(ui::newHotArea(bloodline_->getContentSize()), bloodline_->getBox().center());
    more->setName("bloodBtn");
    more->onClick([] { Dispatcher::openByName(kBloodWindow); });
}

void HallOfFameView::showHolderMenu() {
    showNamedMenu({{}, info_.fame_role_id, info_.fame_role_name}, holder_->toScreen()({0, 0}));
}
