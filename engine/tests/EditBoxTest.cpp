/*
 * Checks the text field through the same ways a user has: touches, typed text, editing commands
 * and keys. The fixture puts fields on the screen and writes their events as letters into one
 * string, so that a test can compare a whole course of events at once. A tap starts the editing,
 * TextInput then feeds the field that is edited, and keys, a touch elsewhere or the field's
 * removal end it.
 */
#include "engine/node/EditBox.h"

#include <gtest/gtest.h>

#include "engine/app/Screen.h"
#include "engine/input/Keys.h"
#include "tests/harness/TestApp.h"

using TextInput::Edit;

class EditBoxTest : public testing::Test {
protected:
    TestApp app;
    std::string events;

    EditBox* show(EditBox::Options options, const std::string& name = "field", Vec2 at = {200, 300}) {
        EditBox* box = Screen::root().addChild(std::make_unique<EditBox>(Size{200, 80}, std::move(options)), at);
        box->setName(name);
        // The event's number picks its letter: b on beginning, c on a change of the text, e on the
        // end and r last. The order of the letters has to follow the order of the enum.
        box->onEvent = [this](EditBox::Event e) { events += "bcer"[int(e)]; };
        return box;
    }
};

TEST_F(EditBoxTest, CountsCharactersAndEditsAtTheCaret) {
    EditBox* box = show({.maxLength = 6});
    app.tap("field");
    // The line break is dropped in a field of one line. Left and Backspace then take away 三, which
    // gives 一二ab四.
    TextInput::insert("一二三\n四");
    TextInput::edit(Edit::Left);
    TextInput::edit(Edit::Backspace);
    TextInput::insert("ab");
    EXPECT_EQ(box->getString(), "一二ab四");
    TextInput::edit(Edit::Home);
    TextInput::edit(Edit::Delete);
    // At the start there is nothing to delete and nowhere to go, so this and the next command
    // change nothing.
    TextInput::edit(Edit::Backspace);
    TextInput::edit(Edit::Left);
    EXPECT_EQ(box->getString(), "二ab四");
    TextInput::edit(Edit::End);
    TextInput::edit(Edit::Right);
    // Four characters are there and six are allowed, so only 五六 fit. Characters are counted, not
    // bytes.
    TextInput::insert("五六七八");
    EXPECT_EQ(box->getString(), "二ab四五六");
    box->setString("七个字也太长了吧");
    EXPECT_EQ(box->getString(), "七个字也太长");
}

TEST_F(EditBoxTest, TellsItsEventsInOrder) {
    show({});
    app.tap("field");
    TextInput::insert("a");
    TextInput::insert("\x01");  // nothing changes
    Keys::release(kKeyEnter);
    EXPECT_EQ(events, "bcer");
    events.clear();
    show({}, "other", {600, 300});
    for (const auto& end :
         std::vector<std::function<void()>>{[] { Keys::release(kKeyBack); },
                                            [&] {
                                                Touches::down(0, {900, 10}), Touches::up(0, {900, 10});
                                            },
                                            [&] { app.tap("other"); }}) {
        events.clear();
        app.tap("field");
        end();
        // Only three letters are compared, because tapping the other field adds its own b to the
        // same string.
        EXPECT_EQ(events.substr(0, 3), "ber");
        TextInput::stop();
    }
}

TEST_F(EditBoxTest, KeysBelongToTheFieldWhileOneTypes) {
    std::vector<int> keys;
    Keys::released().connect([&](int code) { keys.push_back(code); }).keep();
    EditBox* box = show({.multiLine = true});
    app.tap("field");
    TextInput::insert("一");
    // A proposed word is not yet part of the text, so getString() still gives only what was
    // inserted.
    TextInput::compose("er");
    EXPECT_EQ(box->getString(), "一");
    Keys::release(kKeyEnter);  // takes the proposed word
    TextInput::insert("二");
    // With no proposal open, Enter makes a new line in a field of several lines.
    Keys::release(kKeyEnter);
    Keys::release(kKeyC);
    TextInput::insert("三");
    EXPECT_EQ(box->getString(), "一二\n三");
    Keys::release(kKeyBack);
    EXPECT_FALSE(box->isEditing());
    Keys::release(kKeyBack);
    // The first Back only ended the editing. The second is the only key that got past the field,
    // neither Enter nor C did.
    EXPECT_EQ(keys, std::vector<int>{kKeyBack});
}

TEST_F(EditBoxTest, MayGoWhileItIsEdited) {
    EditBox* box = show({});
    app.tap("field");
    box->removeSelf();
    EXPECT_FALSE(TextInput::isActive());
    TextInput::insert("x");
    // A removed field tells nothing more, not even its end.
    EXPECT_EQ(events, "b");
    // in its own event
    box = show({}, "next");
    // The tap already fires this, so the field goes while its own handler runs. The input and the
    // stop after it must not reach it any more.
    box->onEvent = [&](EditBox::Event) { box->removeSelf(); };
    app.tap("next");
    TextInput::insert("x");
    TextInput::stop();
    app.frames();
}

TEST_F(EditBoxTest, ASecretIsNotRead) {
    show({.secret = true});
    app.type("field", "剑在鞘中");
    EXPECT_EQ(app.tree().find("剑"), std::string::npos);
    // One dot stands for each of the four characters, though each takes three bytes.
    EXPECT_NE(app.tree().find("\"••••\""), std::string::npos);
}
