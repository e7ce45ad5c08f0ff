/*
 * Shows the operator's announcements in a window over the login screen. onEnter fetches the text,
 * show cuts it into pages and builds a tab for each, and changeTab puts the chosen page into a
 * scroll area. Closing is left to whoever handles the event.
 */
#include "gamecore/modules/login/NoticeInfoview.h"

#include "gamecore/Version.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/login/Endpoint.h"
#include "gamecore/modules/login/LoginEvents.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

namespace {
constexpr int kTries = 4;
constexpr std::string_view kBetween = "#####";
constexpr const char* kTitles[] = {"更新公告", "活动公告"};
}  // namespace

NoticeInfoview::NoticeInfoview() {
    // Reaches far beyond the window's own box on each side, so the surroundings are dimmed too.
    addChild(ui::newLayer({4000, 3000}, ui::color::veil), Vec2{-1500, -1200}, -1);
    window_ = addChild(ui::new9Spr("#common/panel2.png", {646, 500}), getBox().center());
    Layout layout("NoticeInfoview");
    layout.add(window_, ui::new9Spr("#common/smallbj4.png", {610, 330}), "bj");
    layout.add(window_, ui::newSpr("#notice/title.png"), "title");
    auto close = ui::newBlueButton("");
    close->setBtnNameImg("#notice/queding.png");
    close->onClick([this] { onCloseClickedHandler(); });
    layout.add(window_, std::move(close), "closeBtn", {0.5f, 0.5f});
}

void NoticeInfoview::onEnter() {
    bindCloseKey();
    getNotice(1);
}

void NoticeInfoview::onCloseClickedHandler() { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_NOTICE_VIEW, kClose); }

void NoticeInfoview::getNotice(int attempt) {
    Endpoint::Values values = Endpoint::edition();
    values.insert(values.end(), {{"device", "android"}, {"version", Version().currentVersion}});
    const std::string page = "/notice" + Version().noticeVersion + ".php";
    Endpoint::fetch(Endpoint::address(page, values),
                    [view = Ref<NoticeInfoview>(this), attempt](const vuzivu::HttpResult& answer) {
                        // The window may be closed before the answer arrives.
                        if (!view) return;
                        if (answer.ok()) view->show(Endpoint::unescapedHtml(answer.body));
                        else if (attempt < kTries) view->getNotice(attempt + 1);
                    });
}

void NoticeInfoview::show(std::string text) {
    contents_.clear();
    for (size_t from = 0; from < text.size();) {
        // Without a further separator the page ends with the text. "A#####B" gives "A" from 0 to
        // 1, then continues at 6 with "B". A separator at the very end adds no empty page.
        const size_t to = std::min(text.find(kBetween, from), text.size());
        contents_.push_back(text.substr(from, to - from));
        from = to + kBetween.size();
    }
    // Pages beyond the number of titles are dropped, as there is no label for their tab.
    contents_.resize(std::min(contents_.size(), std::size(kTitles)));
    if (contents_.empty()) return;
    auto tabs = std::make_unique<UITabBar>(
        UITabBar::Options{.labels = {kTitles, kTitles + contents_.size()}, .btnSize = {150, 46}});
    tabs->onButtonSelectChanged([this](int index) { changeTab(index); });
    Layout("NoticeInfoview").add(window_, std::move(tabs), "tabbar");
}

void NoticeInfoview::changeTab(int index) {
    // Takes the former page away before the new one is laid in its place. The tab bar counts from
    // 1, contents_ from 0.
    if (page_) page_->removeSelf();
    auto label =
        std::make_unique<HtmlLabel>(contents_[size_t(index) - 1], HtmlLabel::Options{.width = 554, .fontSize = 22});
    page_ = Layout("NoticeInfoview")
                .add(window_, ui::newScrollview(std::move(label), {576, 302}, ScrollArea::Direction::Vertical, true),
                     "scrollView");
}
