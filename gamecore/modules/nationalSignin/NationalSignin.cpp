// 国庆签到: seven days of a holiday; who comes more often takes more.
#include <algorithm>
#include <cstdio>

#include "engine/base/Singleton.h"
#include "gameconfig/jieri_all.h"
#include "gameconfig/jieri_qiandao.h"
#include "gamecore/common/Helper.h"
#include "gamecore/events/EventWindow.h"
#include "gamecore/events/RewardRows.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/nationalSignin/NationalSigninEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"
#include "proto/celebration.h"

namespace {

constexpr int kFestival = 26, kDays = 7, kLevel = 75;

struct NationalSignin : EventModel {
    void ask(int) override { ProtoManager::send(m_festival_checkin_info_tos{.festival_type = kFestival}); }
    void claim(int, int id) override {
        ProtoManager::send(m_festival_checkin_fetch_tos{.festival_type = kFestival, .id = id});
    }
    m_festival_checkin_info_toc now;
};
NationalSignin& signin() { return singleton<NationalSignin>(); }

struct Date {
    int month = 0, day = 0;
};
/// As the festival's row says: "2016/10/1".
Date firstDay() {
    Date date;
    for (const auto& row : gameconfig::jieri_all.rows())
        if (row.type == kFestival && !row.start_end_date.empty())
            std::sscanf(std::string(row.start_end_date.front()).c_str(), "%*d/%d/%d", &date.month, &date.day);
    return date;
}

std::string festival() {
    const Date first = firstDay();
    const auto date = [&](int day) { return std::to_string(first.month) + "月" + std::to_string(day) + "日"; };
    const std::string who = std::to_string(kLevel) + "级以上";
    return first.month ? "活动时间：" + date(first.day) + "-" + date(first.day + kDays - 1) + "，" + who : who;
}

/// A leaf of the calendar: golden today, ticked where he came.
class Day : public Node {
public:
    Day(int number, const Date& date) : Node({96, 92}), number_(number) {
        const Vec2 middle{48, 46};
        addChild(ui::new9Spr("#common/smallBj.png", getContentSize()), middle);
        today_ = addChild(ui::new9Spr("#common/celBg1_2.png", getContentSize()), middle);
        const auto word = [&](std::string text, float y, float size, Color color) {
            Node* label = addChild(ui::newLabel(std::move(text), {.size = size, .color = color}), Vec2{48, y});
            label->setAnchorPoint({0.5f, 0.5f});
            return label;
        };
        word(std::to_string(date.month) + "月", 78, 16, ui::color::plain);
        date_ = word(std::to_string(date.day + number - 1) + "号", 54, 24, ui::color::gold);
        tick_ = addChild(ui::newSpr("#common/checkBtn1.png"), Vec2{48, 22});
        missed_ = word("未签", 22, 18, ui::color::grey);
        now_ = word("今日", 22, 18, ui::color::green);
    }
    void show(const m_festival_checkin_info_toc& now) {
        today_->setVisible(now.day == number_);
        const bool hasCome = std::ranges::count(now.check_date, number_) > 0, isMissed = !hasCome && number_ < now.day;
        tick_->setVisible(hasCome);
        missed_->setVisible(isMissed);
        now_->setVisible(now.day == number_ && !hasCome);
        date_->setOpacity(isMissed ? 110 : 255);
    }

private:
    const int number_;
    Node *today_, *date_, *tick_, *missed_, *now_;
};

class Page : public EventPage {
public:
    explicit Page(const Place& place) : EventPage(place) {
        constexpr float kCalendar = 104, kButton = 140;
        const float step = (place.size.width - kButton - 16) / kDays;
        const Date first = firstDay();
        for (int i = 1; i <= kDays; ++i) {
            days_.push_back(
                addChild(make<Day>(i, first), Vec2{step * (float(i) - 0.5f), place.size.height - kCalendar / 2}));
            days_.back()->setAnchorPoint({0.5f, 0.5f});
            days_.back()->setScale(std::min(1.f, step / 100));
        }
        button_ = addChild(ui::newRedButton("签 到", {kButton, 56}),
                           Vec2{place.size.width - kButton / 2 - 4, place.size.height - kCalendar / 2});
        button_->setName("signIn");
        button_->setCoolingTime(1);
        button_->onClick([this] {
            if (!isCheckedIn_) ProtoManager::send(m_festival_checkin_do_tos{.festival_type = kFestival});
        });
        rows_ =
            addChild(make<RewardRows>(RewardRows::Options{.size = {place.size.width, place.size.height - kCalendar - 6},
                                                          .claim = [this](const Goal& goal) { claim(goal.getClaim()); },
                                                          .missing = "签到次数不足"}),
                     Vec2{0, 0});
    }

private:
    void show(const EventRecord& record) override {
        const auto now = record.isKnown ? signin().now : m_festival_checkin_info_toc{};  // else another role's
        for (Day* day : days_) day->show(now);
        isCheckedIn_ = now.is_today_checked;
        button_->setString(now.is_today_checked ? "已签到" : "签 到");
        button_->setGrey(now.is_today_checked || !record.isKnown);
        rows_->show(record.goals);
    }
    std::vector<Day*> days_;
    UIButton* button_;
    RewardRows* rows_;
    bool isCheckedIn_ = false;
};

struct NationalSigninView : EventWindow {
    NationalSigninView()
        : EventWindow({.title = "国庆签到", .event = signin(), .tabs = [] {
                           return std::vector<EventTab>{{.type = kFestival,
                                                         .title = "每日签到",
                                                         .page = EventPage::of<Page>(),
                                                         .rules = "玩家每天签到，累计天数达成目标即可领取",
                                                         .undated = festival()}};
                       }}) {}
};

/// Whom the list doesn't name has taken his gift already, or has not come often enough.
void told(const m_festival_checkin_info_toc& m) {
    if (m.festival_type != kFestival) return;
    signin().now = m;
    EventRecord record;
    const int times = int(m.check_date.size());
    for (const auto* row : gameconfig::jieri_qiandao[kFestival])
        record.goals.push_back({.id = row->id,
                                .text = "签到" + std::to_string(row->id) + "次",
                                .rewards = row->reward,
                                .target = row->id,
                                .state = std::ranges::count(m.reward_list, row->id) ? Goal::Ready
                                         : times >= row->id                         ? Goal::Taken
                                                                                    : Goal::Ahead,
                                .progress = times});
    signin().told(kFestival, std::move(record));
    if (!m.is_today_checked && myRole().attr.level >= kLevel) signin().setReady(kFestival, true);
}

}  // namespace

MODULE(nationalSignin) {
    signin().start("nationalSignin");
    PanelManager::opens<NationalSigninView>(EventType::OPEN_CLOSE_NATIONALSIGNIN_VIEW);
    ProtoManager::addListenServer(told);
    // who was refused saw something that is no longer so
    const auto answered = [](const auto& m) {
        Helper::errorHandler(m.err_code);
        signin().ask(kFestival);
    };
    ProtoManager::addListenServer([=](const m_festival_checkin_do_toc& m) { answered(m); },
                                  ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer([=](const m_festival_checkin_fetch_toc& m) { answered(m); },
                                  ProtoManager::Refusals::Heard);
}

SHOW_VIEW(NationalSigninView) {
    told({.festival_type = kFestival, .check_date = {1, 2, 4}, .day = 5, .reward_list = {3}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_NATIONALSIGNIN_VIEW, kOpen);
}
