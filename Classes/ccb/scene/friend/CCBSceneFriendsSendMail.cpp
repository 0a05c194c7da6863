#include "ccb/scene/friend/CCBSceneFriendsSendMail.h"

#include "ccb/LayoutClass.h"

LAYOUT_CLASS(CCBSceneFriendsSendMail);

CCBSceneFriendsSendMail* CCBSceneFriendsSendMail::create()
{
    return engine::create<CCBSceneFriendsSendMail>();
}

void CCBSceneFriendsSendMail::onLetterSent()
{
    tell({"", {"手紙を送りました"}, SocialDialog::ok("_button_sendmail_ok")});
}
