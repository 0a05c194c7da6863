/*
 * Confirms a sent letter in a dialog with one ok button.
 */
#include "ccb/scene/friend/CCBSceneFriendsSendMail.h"

#include "ccb/LayoutClass.h"

LAYOUT_CLASS(CCBSceneFriendsSendMail);

void CCBSceneFriendsSendMail::onLetterSent()
{
    tell({"", {"手紙を送りました"}, ScreenNotice::ok("_button_sendmail_ok")});
}
