/*
 * Forwards the busy indicator's start and stop to Java; the forced stop does the same as the
 * ordinary one.
 */
#include "framework/ActivityIndicator.h"

#include "engine/java/Java.h"

void ActivityIndicator::startAnimating()
{
    engine::java::callJava("CallLocal", "startAnimating", "()V");
}

void ActivityIndicator::stopAnimating()
{
    engine::java::callJava("CallLocal", "stopAnimating", "()V");
}

void ActivityIndicator::forceStopAnimating()
{
    stopAnimating();
}
