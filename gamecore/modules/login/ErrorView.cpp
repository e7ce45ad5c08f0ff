// 错误列表: what went wrong, for developers.
#include "gamecore/modules/login/ErrorView.h"

#include <algorithm>

#include "engine/base/Singleton.h"
#include "engine/input/Touch.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/LabelContentUtil.h"
#include "gamecore/common/rules/LoginRecords.h"
#include "gamecore/log/ErrorListener.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/login/LoginEvents.h"
#include "gamecore/platform/Sdk.h"
#include "gamecore/platform/android/qq/MsdkController.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/UIButton.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/WindowVeil.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

namespace {

constexpr Size kList{600, 520};
constexpr float kPad = 16, kHead = 66, kToggle = 44, kOff = 14;  // from the screen's edges
constexpr Size kPage{kList.width - 2 * kPad, kList.height - kPad - kHead};
constexpr int kAboveAll = 2000;

// The one view on the screen. Nothing here empties it after a close, so opening again relies on
// Ref reading as empty once the node is gone.
struct Shown {
    Ref<ErrorView> view;
};

/// What says who somebody is, or lets one in as him.
std::vector<std::string> secrets() {
    std::vector<std::string> all = MsdkController::getTokens();
    all.push_back(GameUtil::getLastLoginName());
    all.push_back(DataGlobal().reloginToken);
    if (const SdkInterface* sdk = Sdk::getCurSdk()) {
        all.push_back(sdk->getUserName());
        all.push_back(sdk->getLoginToken());
        all.insert(all.end(), sdk->getExtraParams().begin(), sdk->getExtraParams().end());
    }
    // With "abcd" masked before "abcdef", the text "abcdef" would become "***ef" and still show
    // its end, so the longest goes first.
    std::ranges::sort(all, std::greater(), &std::string::size);  // one may be a part of another
    return all;
}
/// Nothing of that stands in a picture that is sent around.
std::string masked(std::string text) {
    // Entries of up to two characters are passed over: an empty one would be found at each
    // position and the loop would not end, and a very short one would blot out ordinary text.
    // Going on by 3 skips the stars just put in.
    for (const std::string& secret : secrets())
        for (size_t at = 0; secret.size() > 2 && (at = text.find(secret, at)) != text.npos; at += 3)
            text.replace(at, secret.size(), "***");
    return text;
}

}  // namespace

ErrorView::ErrorView() : BaseLayer({.enabled = true}) {
    setContentSize({kToggle, kToggle});
    setAnchorPoint({0, 1});
    button_ = addChild(ui::newCustomButton({"#common/arrowBtn11.png"}), Vec2{kToggle / 2, kToggle / 2}, 1);
    button_->setContentSize({kToggle, kToggle});
    button_->setName("toggle");
    // Folded, the button opens the list. Unfolded, it takes the whole view away through the event,
    // and the next error brings a new one without the old lines.
    button_->onClick([this] {
        if (unfolded_) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ERROR_VIEW, kClose);
        else updateState(true);
    });
    background_ = addChild(ui::new9Spr("#common/tipsPanel.png", kList), -1);
    background_->setAnchorPoint({0, 1});
    // The panel's top left corner lies 14 to the left of and 14 above the button's, at (-14, 58)
    // from this view's lower left.
    background_->setPosition(-kOff, kToggle + kOff);  // the toggle stands in its title row
    background_->addChild(ui::newShadow(kList), -2);
    background_->addChild(ui::newCaption("错误信息", 24), {kList.width / 2, kList.height - kOff - kToggle / 2});
    auto lines = make<LabelContentUtil>();
    lines_ = lines.get();
    lines_->setSize(kPage);
    lines_->setMaxHeight(2000);
    background_->addChild(ui::newScrollview(std::move(lines), kPage), Vec2{kPad, kPad}, 3);
    // a touch beside the list folds it and goes on to what lies there
    setTouch({.began = [this](const Touch& touch) {
        if (!unfolded_) return false;
        if (background_->isHit(touch.at)) return true;
        return updateState(false), false;
    }});
    updateState(false);
}

// A folded view just collects its texts; labels are built on unfolding, or on arrival while the
// list is open.
void ErrorView::updateState(bool unfolded) {
    unfolded_ = unfolded;
    if (unfolded) createContent();
    background_->setVisible(unfolded);
    button_->setOpacity(unfolded ? 255 : 160);
}

void ErrorView::onErrorMsg(const std::string& text) {
    // Masked on arrival and not on unfolding, since another login may have replaced the secrets by
    // then.
    waiting_.push_back(masked(text));
    if (unfolded_) createContent();
}

void ErrorView::createContent() {
    // The exchange empties the queue before the loop, so a text becomes a line once, however often
    // the list is folded, and one that arrives meanwhile waits for the next call.
    for (const std::string& text : std::exchange(waiting_, {})) {
        constexpr float kSign = 26, kEdge = 9;
        auto label = ui::newLabel(text, {.size = 18, .color = ui::color::plain});
        // The text gets 568 - 26 - 18 = 524. The width has to be set before the height is read,
        // because the wrapped text decides how high its line becomes.
        label->setDimensions(kPage.width - kSign - 2 * kEdge);
        const float high = label->getContentSize().height + 2 * kEdge;
        auto line = ui::newNode({kPage.width, high + 4});
        line->addChild(ui::new9Spr("#common/smallBj.png", {kPage.width, high}), line->getBox().center(), -1);
        line->addChild(ui::newLabel("!", {.size = 22, .color = ui::color::red, .face = Face::Title, .stroke = 1}),
                       {kEdge + kSign / 2, line->getBox().center().y});
        line->addChild(std::move(label), {kEdge + kSign, line->getBox().center().y})->setAnchorPoint({0, 0.5f});
        lines_->addNode(std::move(line));
    }
}

MODULE(errorView) {
    if (!GameGlobal().isDebug) return;
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_ERROR_VIEW, [](const OpenClose& how) {
        auto& shown = singleton<Shown>().view;
        if (how.close && shown) shown->removeSelf();
        if (how.close || shown || !LayerManager().alertLayer) return;
        Node* layer = LayerManager().alertLayer;
        // 28 from the corner, less the 14 by which the panel juts out, leaves the unfolded list 14
        // from both edges when the layer is not scaled.
        shown = layer->addChild(make<ErrorView>(),
                                layer->fromScreen(VisibleRect::leftTop() + Vec2{2 * kOff, -2 * kOff}), kAboveAll);
    });
    Dispatcher::addEventListener(EventType::ON_ERROR_MSG, [](const std::string& text) {
        if (text.empty()) return;
        // Opened first, so that there is a view to take the text. Before the alert layer exists
        // none is made, and the text is not listed.
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ERROR_VIEW, kOpen);
        if (auto& shown = singleton<Shown>().view) shown->onErrorMsg(text);
    });
    Log::onError([](const std::string& text) { Dispatcher::dispatchEvent(EventType::ON_ERROR_MSG, text); });
}

SHOW_VIEW(ErrorView) {
    for (const char* text :
         {"bag_goods_update: vector::_M_range_check: __n (which is 60) >= this->size() (which is 60)",
          "事件：OPEN_CLOSE_BAG_VIEW: bad optional access", "m_mission_list_toc: unreadable",
          "GoodsTip: no row 1011099", "scene: no map 99", "net: 104",
          "事件：CHANGED_MAP: map::at: no such key, while the panel of map 12004 was made anew"})
        Dispatcher::dispatchEvent(EventType::ON_ERROR_MSG, std::string(text));
    // Needs the view that the messages above opened, so debugging has to be on. A new view starts
    // folded, and the click unfolds it.
    static_cast<UIButton*>(singleton<Shown>().view->getChildByName("toggle"))->simulateClick();
}
