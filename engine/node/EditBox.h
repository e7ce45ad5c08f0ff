#pragma once
#include <functional>
#include <string>

#include "engine/node/Label.h"
#include "engine/node/Shapes.h"

namespace TextInput {
enum class Edit : uint8_t;
}

/// A field to type into. Its frame is whatever the toolkit puts behind it.
class EditBox : public ClipNode {
public:
    enum class Event : uint8_t { Began, Changed, Ended, Return };  // Return follows Ended, whenever editing ends
    struct Options {
        TextStyle style;
        std::string text, placeholder;
        Color placeholderColor{255, 255, 255, 110};
        int maxLength = 0;  // characters; 0: any
        bool multiLine = false;
        bool secret = false;  // shows dots
        bool centered = false;
    };
    EditBox(Size size, Options options);
    /// Nothing more comes when the field leaves the screen while it is edited.
    std::function<void(Event)> onEvent;

    const std::string& getString() const { return text_; }
    void setString(std::string text);  // cut to its length; no event
    void setPlaceHolder(const std::string& text);
    void startEditing();
    bool isEditing() const;
    std::string getText() const override { return options_.secret ? std::string() : text_; }
    void draw(Painter&) override;

private:
    void insert(const std::string& typed);
    void edit(TextInput::Edit what);
    void change(std::string text, size_t caret);
    std::string veiled(std::string_view text) const;
    size_t caretNear(Vec2 screenPoint) const;
    void show();
    void tell(Event event);

    Options options_;
    std::string text_, composing_;
    size_t caret_ = 0, shownCaret_ = 0;  // bytes before it: in the text, in what is shown of it
    double touched_ = 0;                 // when the caret last moved: it shows at once, then blinks
    Label *label_, *placeholder_;
};
