/*
 * Joins the game to a socket that lives on the Java side. Outgoing calls go to CallLocal; the
 * platform's reports come in through opened, received, closed and failed, which pass them to the
 * delegate if one is set.
 */
#include "framework/SocketIO.h"

#include "engine/java/Java.h"

#include <utility>

using engine::java::callJava;

SocketIO* SocketIO::sharedManager()
{
    static SocketIO socket;
    return &socket;
}

void SocketIO::initWithHost(const std::string& host, const std::string& parameters)
{
    callJava("CallLocal", "SocketIOConnect", "(SS)V", host, parameters);
}

void SocketIO::close()
{
    callJava("CallLocal", "SocketIOClose", "()V");
}

bool SocketIO::send(const std::string& text)
{
    return callJava<bool>("CallLocal", "SocketIOsend", "(S)Z", text);
}

bool SocketIO::emit(const std::string& event, const std::string& data)
{
    return callJava<bool>("CallLocal", "SocketIOemit", "(SS)Z", event, data);
}

void SocketIO::opened()
{
    if (m_delegate)
        m_delegate->onOpen(this);
}

void SocketIO::received(Message message)
{
    // Kept even without a delegate. The delegate gets a reference to this copy, which the next
    // message overwrites.
    m_message = std::move(message);
    if (m_delegate)
        m_delegate->onMessage(this, m_message);
}

void SocketIO::closed()
{
    if (m_delegate)
        m_delegate->onClose(this);
}

void SocketIO::failed(int error)
{
    if (m_delegate)
        m_delegate->onError(this, error);
}
