// The server speaks at any moment, also while a finger is down. In every view that registered itself the press is still
// for what was pressed.
#include <gtest/gtest.h>

#include "engine/app/Screen.h"
#include "engine/drive/Look.h"
#include "engine/input/Touch.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Observers.h"
#include "gamecore/ui/ViewRegistry.h"
#include "tests/harness/TestClient.h"
#include "tests/windows/Inspect.h"

namespace {

std::string textsOf(const Node& from) {
    std::string all = from.getText() + "\n";
    for (auto& child : from.getChildren())
        if (child->isVisible()) all += textsOf(*child);
    return all;
}

/// What every view does when news concerns it.
struct Refreshing : BaseLayer {
    static void all(Node& from) {
        if (!from.isVisible()) return;
        const Ref<> alive(&from);
        if (auto* layer = dynamic_cast<BaseLayer*>(&from)) (layer->*(&Refreshing::refresh))();
        if (!alive) return;
        std::vector<Ref<>> children;
        for (auto& child : from.getChildren()) children.emplace_back(child.get());
        for (auto& child : children)
            if (child) all(*child);
    }
};

class Presses : public testing::TestWithParam<std::string_view> {
protected:
    TestClient client{{.width = 1280, .height = 720}};

    /// Nothing of it is new.
    void serverSpeaks() {
        tellObserversAnew();
        Refreshing::all(Screen::root());
        client.frames(2);
    }
};

TEST_P(Presses, StayWithWhatWasPressed) {
    ViewRegistry::show(GetParam());
    client.seconds(0.7);
    std::vector<Ref<>> buttons = buttonsIn(Screen::root());
    for (size_t i = 0; i < buttons.size(); ++i) {
        if (!buttons[i]) {  // drawn anew since
            const size_t count = buttons.size();
            buttons = buttonsIn(Screen::root());
            if (buttons.size() != count) return;
        }
        const Vec2 at = Drive::visibleBox(*buttons[i]).center();
        if (Touches::topAt(at) != buttons[i]) continue;
        const std::string name = Drive::nameOf(*buttons[i]);
        const std::string texts = textsOf(Screen::root());
        Touches::down(0, at);
        if (Touches::holder(0) != buttons[i]) {  // it takes none
            Touches::cancelAll();
            continue;
        }
        serverSpeaks();
        Touches::move(0, {at.x + 1, at.y});
        const Node* now = Touches::holder(0);
        // where a view's sample data lie in no model, it is another one now
        if (textsOf(Screen::root()) == texts)
            EXPECT_TRUE(now && Drive::nameOf(*now) == name)
                << name << " was pressed, " << (now ? Drive::nameOf(*now) : "nothing") << " would answer";
        Touches::cancelAll();
    }
}

/// A faulty server may say so. Whatever is found by his class is not there then.
TEST_P(Presses, AHeroOfAnUnknownClassEndsNothing) {
    const auto change = [] { myRole().attr.category = DataGlobal().myCategory = 9; };
    change();
    ViewRegistry::show(GetParam());
    change();  // its sample may be about another one
    serverSpeaks();
    client.seconds(0.7);
}

INSTANTIATE_TEST_SUITE_P(Views, Presses, testing::ValuesIn(allViews()),
                         [](auto& info) { return std::string(info.param); });

}  // namespace
