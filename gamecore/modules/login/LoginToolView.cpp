/*
 * Fills the corner of the login screen with a platform picker that has a keyword search, a button
 * for each remembered account and, in two builds, a store picker. The constructor builds them in
 * that order, with corner_ as the parent of the nodes. An account goes out through the callback
 * the owner passes in, while a platform or store goes into DataGlobal, where later code finds it.
 * The platform is also kept in Settings, so the next screen starts with it.
 */
#include "gamecore/modules/login/LoginToolView.h"

#include <pugixml.hpp>

#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/node/EditBox.h"
#include "gameconfig/loginStore.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/DropDownMenu.h"
#include "gamecore/common/rules/LoginRecords.h"
#include "gamecore/platform/Edition.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/UIButton.h"
#include "gamecore/ui/ui.h"

// What is stored under kLast is a channel's title, while kDefault is compared with its name.
static constexpr const char *kFile = "gamecore/config/platname.xml", *kLast = "lastChannelName", *kDefault = "debug";

std::vector<LoginToolView::Channel> LoginToolView::channels(std::string_view xml, std::string_view keyword) {
    std::vector<Channel> out;
    pugi::xml_document document;
    document.load_buffer(xml.data(), xml.size());
    // Without a "root" element child() gives a null node, whose children are an empty range, so
    // the result is an empty list. A missing attribute reads as "".
    for (const auto& entry : document.child("root").children()) {
        const Channel channel{entry.attribute("name").value(), entry.attribute("ch").value()};
        // An empty keyword is found at position 0 of any title, so it keeps the whole list. The
        // match is case-sensitive.
        if (channel.name == kDefault || channel.title.find(keyword) != std::string::npos) out.push_back(channel);
    }
    return out;
}

LoginToolView::LoginToolView(Size screen, std::function<void(const std::string&)> login)
    : BaseLayer({.enabled = false}), layout_("LoginToolView") {
    setContentSize(screen);
    // The origin is the screen's top left corner, so what lies further down has a more negative y.
    // addAccounts counts on this.
    corner_ = addChild(ui::newNode({0, 0}), Vec2{0, screen.height});
    channel_ = layout_.add(corner_, ui::newCommonButton("", {250, 44}), "channelBtn", {0, 0.5f});
    channel_->onClick([this] { openList(); });
    keyword_ = layout_.add(corner_, ui::newEditBox({.size = {150, 40}, .placeholder = "平台名称", .fontSize = 18}),
                           "keyEditBox", {0, 0.5f});
    layout_.add(corner_, ui::newBlueButtonSmall("搜 索", {90, 40}), "btnsearch", {0, 0.5f})->onClick([this] {
        // Has to come before openList, which shows whatever channels_ holds by then.
        initChannelInfor(keyword_->getString());
        openList();
    });
    // Writes the title on channel_, so the button must exist already.
    initChannelInfor("");
    addAccounts(login);
    addStores();
}

// Settles on the stored title, or on that of the "debug" row if none is stored. The platform is
// set only if that title is among the filtered rows: a search that leaves it out changes neither
// the button's text nor DataGlobal.
void LoginToolView::initChannelInfor(const std::string& keyword) {
    channels_ = channels(Files::readText(kFile), keyword);
    std::string title = Settings::getText(kLast);
    for (const Channel& one : channels_)
        if (title.empty() && one.name == kDefault) title = one.title;
    channel_->setString("平台：" + title);
    for (const Channel& one : channels_)
        if (one.title == title) DataGlobal().setManulSelectPlatform(one.name);
}

void LoginToolView::openList() {
    DropDownMenu::Options menu;
    for (const Channel& one : channels_) menu.names.push_back(one.title);
    if (menu.names.empty()) return;
    // The menu counts from 1. It gets its own copy of the rows, because a search made while it is
    // open replaces channels_ and the number would then point at another row.
    menu.listener = [view = Ref<LoginToolView>(this), shown = channels_](int picked) {
        Settings::setText(kLast, shown[size_t(picked) - 1].title);
        // The empty keyword brings the whole list back after a search, so the picked title is
        // found and its platform set.
        if (view) view->initChannelInfor("");
    };
    auto list = make<DropDownMenu>(std::move(menu));
    // Measured before the list is moved away in the next statement.
    const float height = list->getContentSize().height;
    corner_->addChild(std::move(list), channel_->getPosition() - Vec2{0, height + 24}, 10);
}

void LoginToolView::addAccounts(const std::function<void(const std::string&)>& login) {
    constexpr Vec2 kStep{132, 42};
    constexpr float kFoot = 60;
    const auto names = GameUtil::getLoginNames();
    const Vec2 first = layout_.at("accounts");  // at the screen's edge: the logo is for everybody to see
    Vec2 at = first;
    if (!names.empty()) {  // what is painted behind them is bright
        // Covers the first column with 4 to spare above and below, and stops where the column
        // does. With room enough, 10 names give 42 * 10 + 8 = 428.
        const Size plate{kStep.x + 6,
                         std::min(kStep.y * float(names.size()), getContentSize().height - kFoot + first.y) + 8};
        corner_->addChild(ui::new9Spr("#common/mainuichatbj.png", plate),
                          first + Vec2{0, (kStep.y - plate.height) / 2 + 4}, -1);
    }
    // Runs from the back of the list, so the last name stands on top and its button is called
    // "account1".
    for (auto name = names.rbegin(); name != names.rend(); ++name, at.y -= kStep.y) {
        // Starts a new column when a row would come nearer than kFoot to the lower edge. On a
        // screen 640 high the limit is -580: from -100 the twelfth row at -562 still fits, the
        // next would be at -604.
        if (at.y < kFoot - getContentSize().height) at = {at.x + kStep.x, first.y};
        UIButton* button = corner_->addChild(ui::newBlueButtonSmall(*name, {126, 38}), at);
        button->setName("account" + std::to_string(name - names.rbegin() + 1));
        // Both are captured by copy: names ends with this method, and login is a reference to the
        // constructor's parameter.
        button->onClick([login, account = *name] { login(account); });
    }
}

/// Which platform and channel number the server reads; the rows of `loginStore` are those of the release.
void LoginToolView::addStores() {
    const std::string_view build = edition().id;  // what it passes for already may be another one
    const bool isIos = build == "debugiosany";
    if (!isIos && build != "all") return;
    // The layout's x is added to the full width, so it counts from the right edge.
    const Vec2 at = Vec2{getContentSize().width, 0} + layout_.at("storeBtn");
    UIButton* button = corner_->addChild(ui::newBlueButtonSmall(isIos ? "苹果渠道" : "安卓渠道", {150, 44}), at);
    button->setName("store");
    store_ = corner_->addChild(ui::newLabel("", {.size = 24, .stroke = 2}), at - Vec2{0, 42});
    DataGlobalState& data = DataGlobal();
    // "all" names no single store, so the first Android row stands in for it. front() needs that
    // table to have a row.
    if (data.gamePlatForm == "all") data.gamePlatForm = gameconfig::loginStoresOf["android"].front()->platform;
    // Both platform and channel number must match; otherwise the label stays empty until a store
    // is picked.
    for (const auto* row : gameconfig::loginStoresOf[isIos ? "ios" : "android"])
        if (row->platform == data.gamePlatForm && row->channel == data.ChannelNumber)
            store_->setString(std::string(row->title));
    button->onClick([this, isIos, top = at - Vec2{0, 62}] {
        isIos ? initIOSPlatDropBtnView(top) : initAndroidPlatDropBtnView(top);
    });
}

void LoginToolView::initIOSPlatDropBtnView(Vec2 top) { openStores(top, "ios", {279, 35}); }
void LoginToolView::initAndroidPlatDropBtnView(Vec2 top) { openStores(top, "android", {250, 44}); }

// The view is as high as its rows together: 5 rows of 44 make 220. A pick, counted from 1, sets
// platform and channel number together, since they identify a store only as a pair.
void LoginToolView::openStores(Vec2 top, std::string_view phone, Size row) {
    const auto stores = gameconfig::loginStoresOf[phone];
    DropDownMenu::Options menu{.style = 3, .itemSize = row, .itemBgPath = "#login/inputBj.png"};
    menu.viewSize = {row.width, row.height * float(stores.size())};
    for (const auto* store : stores) menu.names.emplace_back(store->title);
    menu.listener = [this, stores](int picked) {
        const auto& store = *stores[size_t(picked) - 1];
        DataGlobal().gamePlatForm = store.platform;
        DataGlobal().ChannelNumber = store.channel;
        store_->setString(std::string(store.title));
    };
    // Taken from viewSize before menu is moved. Half the width to the left and the full height
    // down puts the menu centred beneath top.
    const Vec2 foot = top - Vec2{row.width / 2, menu.viewSize.height};
    corner_->addChild(make<DropDownMenu>(std::move(menu)), foot, 10);
}
