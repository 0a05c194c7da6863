/*
 * Connects a screen to its layout by name and logs what reaches it. `bindLayout` ties names to
 * fields and handlers; the handlers then pass a short word to `note`, which stores and shows it.
 * Between `enter` and `exit` the screen also listens to its own timelines, and their finished
 * sequences land in the same log.
 */
#include "content/gallery/GalleryScreen.h"

#include "ccb/LayoutClass.h"
#include "engine/layout/Timelines.h"

using namespace engine;

LAYOUT_CLASS(GalleryScreen);

void GalleryScreen::registerClass()
{
    LoaderLibrary::shared().add("GalleryScreen", layoutLoader<GalleryScreen>());
}

void GalleryScreen::bindLayout(LayoutBindings& layout)
{
    layout.member("_log", m_log);
    layout.member("_number", m_number);
    layout.member("_button", m_button);
    layout.member("_slider", m_slider);
    layout.member("_list", m_list);
    layout.member("_card", m_card);
    layout.member("_sparks", m_sparks);
    layout.control("pressedButton:", &GalleryScreen::pressedButton);
    layout.control("movedSlider:", &GalleryScreen::movedSlider);
    layout.menu("pressedItem:", &GalleryScreen::pressedItem);
    layout.callback("ring:", &GalleryScreen::ring);
    layout.property("greeting", m_greeting);
    layout.timeline("SceneIn");
    layout.timeline("SceneIdle");
}

void GalleryScreen::enter()
{
    Layer::enter();
    if (Timelines* timelines = Timelines::of(this))
        timelines->setListener(this);
    // Runs on each entry, so a screen that is entered twice logs its greeting twice.
    note(m_greeting);
}

void GalleryScreen::exit()
{
    // Undoes what `enter` did, so that the timelines keep no pointer to a screen that has left and
    // may be deleted.
    if (Timelines* timelines = Timelines::of(this))
        timelines->setListener(nullptr);
    Layer::exit();
}

void GalleryScreen::completedAnimationSequenceNamed(std::string_view timeline)
{
    note(std::string(timeline));
}

void GalleryScreen::pressedButton(Object*, unsigned)
{
    note("button");
    // These are the timelines of the card, not those of the screen. The press is logged even when
    // the card has none.
    if (Timelines* timelines = Timelines::of(m_card))
        timelines->run("Turn");
}

void GalleryScreen::movedSlider(Object*, unsigned)
{
    // Shows the value rounded to a whole number, 2.7 as "3". Moving the slider adds no event to
    // the log.
    m_number->setText(format("%.0f", m_slider->value()));
}

void GalleryScreen::pressedItem(Object*)
{
    note("item");
}

void GalleryScreen::ring(Node*)
{
    note("ring");
}

void GalleryScreen::note(const std::string& event)
{
    // The event is stored first and regardless of the label, which may be missing and shows the
    // latest event only.
    m_events.push_back(event);
    if (m_log)
        m_log->setText(event);
}
