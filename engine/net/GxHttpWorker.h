#pragma once

#include "net/GxHttpTransfer.h"

#include <atomic>
#include <map>
#include <memory>
#include <mutex>
#include <thread>

/// The thread that runs all transfers side by side. It sleeps while there are none.
class GxHttpWorker {
public:
    using Transfers = std::vector<std::unique_ptr<GxHttpTransfer>>;

    GxHttpWorker();
    ~GxHttpWorker();

    void add(std::unique_ptr<GxHttpTransfer> transfer);
    /// In the order they ended.
    Transfers takeFinished();
    /// Breaks off what is running. Later transfers fail.
    void stop();

private:
    void run();
    void startWaiting();
    void collectEnded();
    void end(CURL* handle, CURLcode code);
    void deliver(std::unique_ptr<GxHttpTransfer> transfer);

    CURLM* multi_;
    std::map<CURL*, std::unique_ptr<GxHttpTransfer>> running_; // The thread's own.
    std::mutex mutex_;
    Transfers waiting_;
    Transfers finished_;
    std::atomic<bool> stopping_{false};
    std::thread thread_;
};
