/*
 * Turns a notice, which is a plain value, into a dialog for the delegate. The items go in from top
 * to bottom, and empty parts add none.
 */
#include "ccb/scene/base/ScreenNotice.h"

#include "ccb/CCBEdgeToEdge.h"
#include "ccb/dialog/DialogObj.h"
#include "engine/core/Text.h"

using namespace engine;

std::vector<DialogBtnSeting> ScreenNotice::ok(std::string name)
{
    return {{"OK", std::move(name), DIALOG_BUTTON_STRONG}};
}

std::vector<DialogBtnSeting> ScreenNotice::yesOrNo(std::string yes, std::string no)
{
    return {{"はい", std::move(yes), DIALOG_BUTTON_STRONG}, {"いいえ", std::move(no), DIALOG_BUTTON_BLUE}};
}

ScreenNotice ScreenNotice::leftAligned() const
{
    // Works on a copy, so a notice that stands in a table keeps its own alignment.
    ScreenNotice notice = *this;
    for (Text& text : notice.texts)
        text.align = Align::left;
    return notice;
}

ScreenNotice ScreenNotice::sliding() const
{
    ScreenNotice notice = *this;
    notice.animation = DialogAnimeType::slide;
    return notice;
}

DialogObj* ScreenNotice::build(DialogObjDelegate* delegate) const
{
    const Point middle = CCBEdgeToEdge::getEtoEResolutionCenterPostion();
    DialogObj* const dialog = DialogObj::dialogWithFrameNode(nullptr, DialogObj::FrameType::sharp, animation);
    dialog->setDelegate(delegate);
    // Only a top above 0 is converted for the screen's height; 0 and below give the middle.
    dialog->setPosition(top > 0 ? CCBEdgeToEdge::getEtoEResolutionPostion(1, {middle.x, top}) : middle);

    if (!title.empty())
        dialog->addItemTitleString(title, "title");
    int number = 0;
    // Texts and footnote share one count: two texts and a footnote become info_1, info_2 and
    // info_3. Adding a text therefore changes the footnote's id.
    for (const auto& [text, colour, align] : texts)
        dialog->addItemString(text, align, DialogItemAlignment::centre, colour, format("info_%d", ++number));
    if (!footnote.empty())
        dialog->addItemInfoString(footnote, format("info_%d", ++number));
    if (!buttons.empty())
        dialog->addItemButtonGroupSetings(buttons, "button");
    return dialog;
}
