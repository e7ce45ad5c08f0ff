#pragma once
#include <functional>

#include "gamecore/events/EventModel.h"
#include "gamecore/ui/BaseLayer.h"

/// What stands below the head of an event window. It asks for its answer when it comes, after a login and at midnight,
/// and shows each one:
///     struct CastlePage : EventPage {
///         explicit CastlePage(const Place& place) : EventPage(place) { addChild(…); }
///         void show(const EventRecord& now) override { button_->setGrey(…); }
///     };
class EventPage : public BaseLayer {
public:
    struct Place {
        EventModel& event;
        int type;  // of today, where its tab stands for several
        Size size;
    };
    struct Maker : std::function<Owned<Node>(const Place& place)> {
        using function::function;
        std::string banner;  // what the page is about, behind its head; its tab may have another
        Maker under(std::string picture) && {
            banner = std::move(picture);
            return std::move(*this);
        }
    };
    /// `how` is what its constructor takes beside the place.
    template <class Page, class... How>
    static Maker of(How... how) {
        return [... how = std::move(how)](const Place& place) { return make<Page>(place, how...); };
    }

    explicit EventPage(const Place& place);
    void onEnter() override;

protected:
    /// Also before the first answer: then nothing is known, and nothing can be taken yet.
    virtual void show(const EventRecord& now) = 0;
    void claim(int id) { event.claim(type, id); }
    void leave();  // its window closes: what was tapped leads elsewhere
    void refresh() override;

    EventModel& event;
    const int type;

private:
    Scope turn_;  // it begins or ends while he looks
};
