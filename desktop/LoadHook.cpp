#include "engine/java/Java.h"

// A library without a game still loads. The game's own hook takes the place of this one.
extern "C" JNIEXPORT [[gnu::weak]] jint JNICALL JNI_OnLoad(JavaVM* machine, void*)
{
    return engine::java::load(machine);
}
