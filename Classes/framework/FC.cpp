/*
 * Passes each kind of deletion to its own Java method, with no result coming back to the caller.
 */
#include "framework/FC.h"

#include "engine/java/Java.h"

void FC::fileClean()
{
    engine::java::callJava("CallLocal", "deleteFiles", "()V");
}

void FC::divisionClean()
{
    engine::java::callJava("CallLocal", "deleteDivision", "()V");
}

void FC::dirDelete(const std::string& path)
{
    engine::java::callJava("CallLocal", "deleteDir", "(S)V", path);
}
