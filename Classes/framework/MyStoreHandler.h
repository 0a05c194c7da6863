#pragma once

#include <string>

// What the platform store answers to a purchase.
enum PurchaseResult { PURCHASED = 1, CANCELLED_BY_STORE = 2, CANCELLED_BY_PLAYER = 3, PURCHASE_FAILED = 4 };

// The base of the screens that sell: starts a purchase in the platform store, receives its result, and reaches the
// completed purchases that wait until the game server has confirmed them.
class MyStoreHandler {
public:
    virtual ~MyStoreHandler(); // a registered receiver unregisters itself
    virtual void callbackFunc(int result) {}

    static void setCallback(MyStoreHandler* receiver); // of the next result; null for none
    static void productRequestStart(const std::string& productId);
    static bool canMakePayments() { return true; }

    static int getNotificationCount();
    static std::string getNotification(int index); // the product id
    static std::string getNotificationTransactionReciept(int index);
    static void removeNotification(int index);

    static std::string urlEncode(const std::string& text);
    static std::string urlDecode(const std::string& text);

    // Other platforms need these.
    static void finishLastTransaction() {}
    static void finishNotificationTransaction(int index) {}
    static std::string getTransactionReciept() { return {}; }
    static void setStartingUp(bool startingUp) {}
    static void applicationDidEnterBackground() {}
    static void applicationWillEnterForeground() {}

    static void nslog(const std::string& text); // to the standard output
};

// Receives the store's results first and forwards them to the registered screen.
class MyStoreHandler_android : public MyStoreHandler {
public:
    static MyStoreHandler_android* getInstance();
    void callbackFunc(int result) override;
    void queryInventoryAsync();

    static MyStoreHandler_android* myInstance;
    static MyStoreHandler* handler; // the registered screen, or null
};
