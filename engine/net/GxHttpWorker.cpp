#include "net/GxHttpWorker.h"

#include <csignal>
#include <system_error>

GxHttpWorker::GxHttpWorker() : multi_(curl_multi_init()) {
    try {
        thread_ = std::thread(&GxHttpWorker::run, this);
    } catch (const std::system_error& error) {
        gxLogError("GxHttpClient: cannot start a thread (%s)", error.what());
        stopping_ = true;
    }
}

GxHttpWorker::~GxHttpWorker() {
    stop();
    curl_multi_cleanup(multi_);
}

void GxHttpWorker::stop() {
    if (stopping_.exchange(true))
        return;
    curl_multi_wakeup(multi_);
    thread_.join();
}

void GxHttpWorker::add(std::unique_ptr<GxHttpTransfer> transfer) {
    if (stopping_)
        transfer->finish(CURLE_FAILED_INIT);
    if (stopping_ || !transfer->getHandle())
        return deliver(std::move(transfer));
    const std::lock_guard lock(mutex_);
    waiting_.push_back(std::move(transfer));
    curl_multi_wakeup(multi_);
}

GxHttpWorker::Transfers GxHttpWorker::takeFinished() {
    const std::lock_guard lock(mutex_);
    return std::exchange(finished_, {});
}

void GxHttpWorker::run() {
    constexpr int kBusyMilliseconds = 100; // How exact the time-outs are.
    constexpr int kIdleMilliseconds = 3600 * 1000;

    // Writing to a connection that the server has closed must not end the program.
    sigset_t brokenPipe;
    sigemptyset(&brokenPipe);
    sigaddset(&brokenPipe, SIGPIPE);
    pthread_sigmask(SIG_BLOCK, &brokenPipe, nullptr);

    while (!stopping_) {
        startWaiting();
        int stillRunning = 0;
        curl_multi_perform(multi_, &stillRunning);
        collectEnded();
        curl_multi_poll(multi_, nullptr, 0, running_.empty() ? kIdleMilliseconds : kBusyMilliseconds, nullptr);
    }
    while (!running_.empty())
        end(running_.begin()->first, CURLE_ABORTED_BY_CALLBACK);
}

void GxHttpWorker::startWaiting() {
    Transfers transfers;
    {
        const std::lock_guard lock(mutex_);
        transfers.swap(waiting_);
    }
    for (auto& transfer : transfers) {
        CURL* handle = transfer->getHandle();
        running_[handle] = std::move(transfer);
        if (curl_multi_add_handle(multi_, handle) != CURLM_OK)
            end(handle, CURLE_FAILED_INIT);
    }
}

void GxHttpWorker::collectEnded() {
    int moreMessages = 0;
    while (const CURLMsg* message = curl_multi_info_read(multi_, &moreMessages))
        if (message->msg == CURLMSG_DONE)
            end(message->easy_handle, message->data.result);

    for (auto next = running_.begin(); next != running_.end();) {
        const auto& [handle, transfer] = *next++;
        if (transfer->hasStalled())
            end(handle, CURLE_OPERATION_TIMEDOUT);
    }
}

void GxHttpWorker::end(CURL* handle, CURLcode code) {
    auto transfer = std::move(running_.extract(handle).mapped());
    transfer->finish(code);
    curl_multi_remove_handle(multi_, handle);
    deliver(std::move(transfer));
}

void GxHttpWorker::deliver(std::unique_ptr<GxHttpTransfer> transfer) {
    const std::lock_guard lock(mutex_);
    finished_.push_back(std::move(transfer));
}
