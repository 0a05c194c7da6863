#pragma once

#include <string>

// A socket connection held by the platform. No screen uses it yet.
class SocketIO {
public:
    struct Message {
        std::string event; // empty for a plain message
        std::string text;
        bool isEvent = false;
    };

    class Delegate {
    public:
        virtual ~Delegate() = default;
        virtual void onOpen(SocketIO* socket) {}
        virtual void onMessage(SocketIO* socket, const Message& message) {}
        virtual void onClose(SocketIO* socket) {}
        virtual void onError(SocketIO* socket, int error) {}
    };

    static SocketIO* sharedManager();
    void setDelegate(Delegate* delegate) { m_delegate = delegate; }

    void initWithHost(const std::string& host, const std::string& parameters);
    void close();
    bool send(const std::string& text);
    bool emit(const std::string& event, const std::string& data);

    // What the platform reports.
    void opened();
    void received(Message message);
    void closed();
    void failed(int error);

private:
    Delegate* m_delegate = nullptr;
    Message m_message; // the last one
};
