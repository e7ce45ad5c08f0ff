/*
 * Lets the player give silver to the guild or turn contribution into bound silver. Each dialog
 * only gathers an amount; its button puts a question through FamilyDialogs::ask, and the
 * confirming action sends the request through FamilyController and then closes the dialog. The
 * figures come from PlayerFacts and FamilyModel, and a change in them schedules a refresh.
 */
#include "gamecore/modules/family/FamilyDonateView.h"

#include "gamecore/common/MenuAt.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/rules/Measures.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/modules/family/FamilyController.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/ui.h"

// Units count tens of thousands of coins: "50万金币" is 50 units or 500,000 coins. The menu lists the
// rows in this order and row_ is an index into them, so words and units of a row must agree.
static constexpr struct {
    const char* words;
    int64_t units;
} kAmounts[] = {{"1万金币", 1},     {"5万金币", 5},       {"10万金币", 10},  {"50万金币", 50},
                {"100万金币", 100}, {"1000万金币", 1000}, {"1亿金币", 10000}};

FamilyDonateView::FamilyDonateView()
    : FamilyDialog({.style = 3, .size = {520, 330}, .title = "捐 献", .isQuestion = true}) {
    Layout layout("FamilyDonateView");
    layout.add(this, ui::newPage({500, 194}), "back", -1);
    layout.add(this, ui::newInLight("#asked/coins.png"), "picture");
    layout.add(this, ui::newLabel("捐献金币：", {.size = 22, .color = ui::color::def}), "caption", {1, 0.5f});
    auto* choice =
        layout.add(this, ui::newCustomButton({"#common/inputBj.png"}, "", 22, {220, 46}), "choice", {0, 0.5f});
    choice->onClick([this] { openChoice(); });
    chosen_ = layout.add(this, ui::newLabel(kAmounts[0].words, {.size = 22}), "chosen");
    layout.add(this, ui::newSpr("#common/arrowBtn11.png"), "arrow");
    layout.add(this, make<MoneyBar>(MoneyBar::Options{.show = {Money::Silver}, .step = 170}), "money", {0, 0.5f});
    layout.add(this, ui::newLabel("每捐献1万金币=10点贡献度=1万行会资金", {.size = 19, .color = ui::color::plain}),
               "rate");
    donate_ = layout.add(this, ui::newRedButton("捐 献"), "donate");
    donate_->onClick([this] { donate(); });
}

// Sets the button's state at once, without waiting for the silver to change.
void FamilyDonateView::onEnter() {
    FamilyDialog::onEnter();
    PlayerFacts::getInstance().registerModelChanged(scope, &PlayerFacts::silver, [this] { refreshSoon(); });
    refresh();
}
/// Grey without the coins; a tap still says how to get more.
void FamilyDonateView::refresh() {
    // Units become coins here: row 2 has 10 units, so the button is grey below 100,000 silver.
    donate_->setGrey(PlayerFacts::getInstance().silver < kAmounts[row_].units * int64_t(10000));
}

void FamilyDonateView::openChoice() {
    DropDownMenu::Options menu;
    for (const auto& amount : kAmounts) menu.names.push_back(amount.words);
    // The menu may outlive the dialog, so a pick is dropped once the Ref is empty.
    menu.listener = [self = Ref<FamilyDonateView>(this)](int picked) {
        if (!self) return;
        // Picks count from 1, rows from 0: the third entry gives row_ 2, which is 10 units.
        self->row_ = picked - 1;
        self->chosen_->setString(kAmounts[self->row_].words);
        self->refresh();
    };
    ui::showMenuAt(std::move(menu), toScreen()(chosen_->getPosition() + Vec2{-90, -24}));
}

void FamilyDonateView::donate() {
    // Copied before the question is put, so what gets confirmed is the amount named in the text,
    // even if row_ changes meanwhile.
    const int64_t units = kAmounts[row_].units;
    FamilyDialogs::ask({.btns = {{},
                                 {.action =
                                      [units, self = Ref<FamilyDonateView>(this)] {
                                          // The request goes out even if the dialog is gone by
                                          // now; only closing it needs the Ref.
                                          FamilyController::donate(units);
                                          if (self) self->onCloseClickedHandler();
                                      }}},
                        .text = "您是否捐献" + std::to_string(units) + "万金币获取行会贡献度？",
                        .alertTag = "donatemoney",
                        .silence = AlertView::Silence::Offer});
}

FamilyExchangeView::FamilyExchangeView()
    : FamilyDialog({.style = 3, .size = {620, 330}, .title = "贡献换金币", .isQuestion = true}) {
    Layout layout("FamilyExchangeView");
    layout.add(this, ui::newPage({600, 194}), "back", -1);
    layout.add(this, ui::newInLight("#asked/merit.png"), "picture");
    layout.add(this, ui::newLabel("需要兑换贡献值：", {.size = 22, .color = ui::color::def}), "caption", {1, 0.5f});
    box_ = layout.add(this, ui::newEditBox({.size = {170, 46}, .maxLength = 12}), "box", {0, 0.5f});
    box_->setPlaceHolder("请输入数字");
    // Checked when editing ends, not at each key: text that is no number is wiped and the player
    // is told.
    box_->onEvent = [this](EditBox::Event e) {
        if (e != EditBox::Event::Ended || GameUtil::isStrNum(box_->getString())) return;
        box_->setString("");
        NotifyOnScreen::add("请输入数字");
    };
    // Fills in the whole contribution as it stands at the tap; a later change doesn't alter the
    // box.
    layout.add(this, ui::newBlueButtonSmall("MAX", {76, 44}), "most")->onClick([this] {
        box_->setString(std::to_string(FamilyModel::getMySelfFamilyContribution()));
    });
    have_ = layout.add(this, ui::newLabel("", {.size = 20, .color = ui::color::green}), "have");
    layout.add(this, ui::newLabel("每10点贡献可兑换9000绑定金币", {.size = 19, .color = ui::color::plain}), "rate");
    layout.add(this, ui::newRedButton("兑 换"), "exchange")->onClick([this] { exchange(); });
    refresh();
}
void FamilyExchangeView::onEnter() {
    FamilyDialog::onEnter();
    // The constructor has already filled the label, so entering only has to listen for changes.
    Dispatcher::addEventListener(scope, EventType::ROLE_FAMILY_CONTRIBUTE_CHANGE_A, [this] { refreshSoon(); });
}
void FamilyExchangeView::refresh() {
    have_->setString("当前贡献值：" + std::to_string(FamilyModel::getMySelfFamilyContribution()));
}

void FamilyExchangeView::exchange() {
    const std::string& typed = box_->getString();
    // Tested here too, since the box may never have been edited and then no Ended event has
    // checked it.
    if (!GameUtil::isStrNum(typed)) return NotifyOnScreen::add("请输入需要兑换的捐献度！");
    // Number and text are both taken from the box now, so later typing can't make them differ.
    // Twelve digits go beyond int, hence atoll.
    FamilyDialogs::ask({.btns = {{},
                                 {.action =
                                      [points = std::atoll(typed.c_str()), self = Ref<FamilyExchangeView>(this)] {
                                          FamilyController::exchange(points);
                                          if (self) self->onCloseClickedHandler();
                                      }}},
                        .text = "您是否要兑换" + typed + "点贡献度？",
                        .alertTag = "exchangedonate",
                        .silence = AlertView::Silence::Offer});
}
