/*
 * Passes a press on the banner to its delegate, and shows or hides the banner through its parent.
 */
#include "ccb/obj/quest/CCBGuerrillaInfo.h"

#include "ccb/LayoutClass.h"

using namespace engine;

LAYOUT_CLASS(CCBGuerrillaInfo);

void CCBGuerrillaInfo::bindLayout(LayoutBindings& layout)
{
    layout.control("pressedGuerrilla:", &CCBGuerrillaInfo::pressedGuerrilla);
}

void CCBGuerrillaInfo::setAlive(bool alive)
{
    // Without a parent the call has no effect, so the banner has to be added first.
    if (parent())
        parent()->setVisible(alive);
}

void CCBGuerrillaInfo::pressedGuerrilla(Object*, unsigned)
{
    if (m_delegate)
        m_delegate->pressedGuerrilla(this);
}
