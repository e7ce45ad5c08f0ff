#pragma once
#include <functional>
#include <string>

#include "engine/node/Label.h"
#include "engine/node/Shapes.h"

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
    };
    EditBox(Size size, Options options);
    std::function<void(Event)> onEvent;

    const std::string& getString() const { return text_; }
    void setString(std::string text);  // cut to its length; no event
    void setPlaceHolder(const std::string& text);
    void setMaxLength(int characters) { options_.maxLength = characters; }
    void startEditing();
    bool isEditing() const { return editing_; }
    std::string getText() const override { return options_.secret ? std::string() : text_; }
    void onExit() override;
    void draw(Painter&) override;

private:
    void show();
    void tell(Event event);

    Options options_;
    std::string text_, composing_;
    Label *label_, *placeholder_;
    bool editing_ = false;
};
