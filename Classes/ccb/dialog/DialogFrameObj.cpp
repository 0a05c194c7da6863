/*
 * Reads a dialog's frame from the layout of its type; a layout without the nine-slice counts as
 * missing.
 */
#include "ccb/dialog/DialogFrameObj.h"

#include "ccb/LayoutClass.h"

using namespace engine;

// The type's value is the index, so the order must follow the enum.
static constexpr const char* FrameTypeFileName[] = { // by FrameType
    "interface/dialog/CCBDialogSharpScrollObj.ccbi", "interface/dialog/CCBDialogSharpObj.ccbi"};

LAYOUT_CLASS(DialogFrameObj);

DialogFrameObj* DialogFrameObj::readFrameType(FrameType type)
{
    auto* frame = as<DialogFrameObj>(LayoutReader::read(FrameTypeFileName[static_cast<int>(type)]));
    return frame && frame->m_ccbFrame ? frame : nullptr;
}

void DialogFrameObj::bindLayout(LayoutBindings& layout)
{
    layout.member("m_ccbFrame", m_ccbFrame);
}
