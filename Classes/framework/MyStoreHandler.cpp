/*
 * Links the game's purchases to the Java class CallLocal. A purchase goes out through callJava,
 * and its result comes back as a number to the platform handler, which passes it to the one screen
 * held in a static pointer. Waiting notifications are read from the Java side by index, and
 * nothing of them is kept here.
 */
#include "framework/MyStoreHandler.h"

#include "common/QNCommon.h"
#include "engine/core/Object.h"
#include "engine/java/Java.h"

#include <cstdio>

using engine::java::callJava;

static MyStoreHandler_android platformHandler;
MyStoreHandler_android* MyStoreHandler_android::myInstance = &platformHandler;
MyStoreHandler* MyStoreHandler_android::handler = nullptr;

MyStoreHandler::~MyStoreHandler()
{
    // A screen that goes away after another has registered must not clear the newer one's
    // registration.
    if (MyStoreHandler_android::handler == this)
        setCallback(nullptr);
}

void MyStoreHandler::setCallback(MyStoreHandler* receiver)
{
    MyStoreHandler_android::handler = receiver;
}

void MyStoreHandler::productRequestStart(const std::string& productId)
{
    // S in a signature stands for a string, so (SS)V has to match the two strings passed here.
    callJava("CallLocal", "purchaseItem", "(SS)V", productId, QNCommon::getUUID());
}

int MyStoreHandler::getNotificationCount()
{
    return callJava<int>("CallLocal", "getNotificationCount", "()I");
}

std::string MyStoreHandler::getNotification(int index)
{
    return callJava<std::string>("CallLocal", "getNotification", "(I)S", index);
}

std::string MyStoreHandler::getNotificationTransactionReciept(int index)
{
    return callJava<std::string>("CallLocal", "getTransactionNotification", "(I)S", index);
}

void MyStoreHandler::removeNotification(int index)
{
    callJava("CallLocal", "removeNotification", "(I)V", index);
}

std::string MyStoreHandler::urlEncode(const std::string& text)
{
    return callJava<std::string>("CallLocal", "urlEncode", "(S)S", text);
}

std::string MyStoreHandler::urlDecode(const std::string& text)
{
    return callJava<std::string>("CallLocal", "urlDecode", "(S)S", text);
}

void MyStoreHandler::nslog(const std::string& text)
{
    std::puts(text.c_str());
}

MyStoreHandler_android* MyStoreHandler_android::getInstance()
{
    return myInstance;
}

void MyStoreHandler_android::callbackFunc(int result)
{
    if (!handler)
        return;
    // MyStoreHandler is no engine object itself, so the reference is taken on the screen's Object
    // side and held until the callback has returned.
    const engine::Ref<engine::Object> hold(engine::as<engine::Object>(handler)); // the screen may close itself
    handler->callbackFunc(result);
}

void MyStoreHandler_android::queryInventoryAsync()
{
    callJava("CallLocal", "queryInventoryAsync", "()V");
}
