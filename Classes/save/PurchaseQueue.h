#pragma once

#include <string>
#include <vector>

// A transaction that the player has paid for and the game server has not confirmed yet.
struct QueuedPurchase {
    std::string product;            // id in the store
    std::string receipt, signature; // URL-encoded

    friend bool operator==(const QueuedPurchase&, const QueuedPurchase&) = default;
};

// They wait in the settings of the device, in order of arrival, and survive its restarts.
namespace purchaseQueue {

std::vector<QueuedPurchase> load();                   // drops what is incomplete
bool store(const std::vector<QueuedPurchase>& queue); // all or nothing
void remove(const QueuedPurchase& purchase);

// Moves what the platform's store has sold since into the queue. Nothing leaves the store before it is safe here.
void takeOverFromStore();

}
