/*
 * Sends GET and POST requests through libcurl without holding up the caller. Send wraps a request
 * in a Transfer and puts it into a waiting list under a mutex; one thread takes it from there,
 * drives all transfers together and hands each reply to its NetworkAnswer. After the start, only
 * that thread touches the curl multi handle, apart from wakeups, until it has been joined.
 */
#include <curl/curl.h>

#include <csignal>
#include <map>
#include <mutex>
#include <thread>

#include "engine/data/network.h"
#include "engine/data/transport.h"

namespace {

enum class Method { Get, Post };

// One request on its way.
class Transfer {
 public:
  // The request moves into the Transfer first, since curl keeps pointers into it.
  Transfer(Method method, NetworkRequest asked, std::shared_ptr<NetworkAnswer> answer)
      : request(std::move(asked)), answer(std::move(answer)) {
    Set(CURLOPT_URL, request.address.c_str());
    Set(CURLOPT_PROTOCOLS_STR, "http,https");
    Set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    Set(CURLOPT_FOLLOWLOCATION, request.mayBeSentOn ? 1L : 0L);
    if (method == Method::Post) {
      // curl does not copy the body, so it must live as long as the connection. The size is given
      // too, because otherwise curl would stop at the first zero byte.
      Set(CURLOPT_POSTFIELDS, request.body.data());
      Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
    }
    for (const std::string& header : request.headers) headers = curl_slist_append(headers, header.c_str());
    Set(CURLOPT_HTTPHEADER, headers);
    // Seconds become milliseconds: 5 gives 5000.
    Set(CURLOPT_TIMEOUT_MS, static_cast<long>(request.timeOut * 1000));
    Set(CURLOPT_WRITEFUNCTION, &Receive);
    Set(CURLOPT_WRITEDATA, this);
    Set(CURLOPT_ERRORBUFFER, error);
    // Timeouts must not use signals in a program with several threads. curl then leaves SIGPIPE
    // alone too, which is why Run blocks it.
    Set(CURLOPT_NOSIGNAL, 1L);
    // The end of the game does not wait for a name server.
    Set(CURLOPT_QUICK_EXIT, 1L);
  }
  ~Transfer() {
    // The connection still refers to the headers, so it goes first.
    curl_easy_cleanup(connection);
    curl_slist_free_all(headers);
  }
  Transfer(const Transfer&) = delete;

  CURL* Connection() const { return connection; }

  void Finish(CURLcode result) {
    long status = 0;
    curl_easy_getinfo(connection, CURLINFO_RESPONSE_CODE, &status);
    reply.status = static_cast<int>(status);
    // An error set by Receive says more than curl's general write error, so it stays. Next comes
    // curl's detailed text, and its standard text if there is none.
    if (result != CURLE_OK && reply.error.empty()) reply.error = *error ? error : curl_easy_strerror(result);
    answer->Finish(std::move(reply));
  }

 private:
  template <class T>
  void Set(CURLoption option, T value) {
    // The call is variadic and converts nothing: number options need a real long, hence 1L and the
    // casts.
    curl_easy_setopt(connection, option, value);
  }

  static size_t Receive(char* data, size_t, size_t size, void* transfer) {
    auto& self = *static_cast<Transfer*>(transfer);
    // Checked before appending, so the body never grows beyond maxSize. The error code makes curl
    // end the transfer.
    if (self.reply.body.size() + size > self.request.maxSize) {
      self.reply.error = "the answer is too large";
      return CURL_WRITEFUNC_ERROR;
    }
    self.reply.body.append(data, size);
    return size;
  }

  NetworkRequest request;
  std::shared_ptr<NetworkAnswer> answer;
  NetworkReply reply;
  CURL* connection = curl_easy_init();
  curl_slist* headers = nullptr;
  char error[CURL_ERROR_SIZE] = "";
};

// Runs all transfers on a thread of its own, so that no frame waits for a handshake.
class TransferThread {
 public:
  TransferThread() : thread([this] { Run(); }) {}
  ~TransferThread() {
    // The flag comes before the wakeup, so that the thread sees it when its poll returns. Only
    // after the join may the handles be taken off here; they must leave the multi handle before
    // running.clear() destroys them.
    isOver = true;
    curl_multi_wakeup(connections);
    thread.join();
    for (auto& [connection, transfer] : running) curl_multi_remove_handle(connections, connection);
    running.clear();
    curl_multi_cleanup(connections);
  }

  void Add(std::unique_ptr<Transfer> transfer) {
    std::lock_guard lock(mutex);
    waiting.push_back(std::move(transfer));
    // Ends the poll in Run, so that a new request does not wait for its time to run out.
    curl_multi_wakeup(connections);
  }

 private:
  void Run() {
    // Writing to a connection that the other side has closed must not end the game.
    sigset_t signals;
    sigemptyset(&signals);
    sigaddset(&signals, SIGPIPE);
    // Holds for this thread alone; the others keep their own signal masks.
    pthread_sigmask(SIG_BLOCK, &signals, nullptr);

    while (!isOver) {
      Begin();
      int count = 0;
      curl_multi_perform(connections, &count);
      while (CURLMsg* message = curl_multi_info_read(connections, &count))
        if (message->msg == CURLMSG_DONE) End(message->easy_handle, message->data.result);
      // Sleeps until a connection has something to do, a wakeup comes or a second is over. A
      // wakeup sent before the poll is not lost: the poll then returns at once.
      curl_multi_poll(connections, nullptr, 0, 1000, nullptr);
    }
  }

  void Begin() {
    std::lock_guard lock(mutex);
    for (auto& transfer : waiting) {
      CURL* connection = transfer->Connection();
      // Done here and not in Add, because a multi handle may not be used by two threads at once.
      curl_multi_add_handle(connections, connection);
      running[connection] = std::move(transfer);
    }
    waiting.clear();
  }

  void End(CURL* connection, CURLcode result) {
    // Finish still asks the connection for its status, and erase destroys the Transfer with its
    // connection, so the handle is removed between the two.
    running[connection]->Finish(result);
    curl_multi_remove_handle(connections, connection);
    running.erase(connection);
  }

  CURLM* connections = curl_multi_init();
  std::map<CURL*, std::unique_ptr<Transfer>> running;
  std::mutex mutex;
  std::vector<std::unique_ptr<Transfer>> waiting;
  std::atomic<bool> isOver = false;
  std::thread thread;  // the last, because it uses the others
};

void Send(Method method, NetworkRequest request, std::shared_ptr<NetworkAnswer> answer) {
  // Made after curl's own statics, and so ended before them.
  static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
  static TransferThread transfers;
  // Without a working curl the answer comes at once, on the caller's thread.
  if (ready != CURLE_OK) return answer->Finish({.error = curl_easy_strerror(ready)});
  transfers.Add(std::make_unique<Transfer>(method, std::move(request), std::move(answer)));
}

}  // namespace

void SendGet(NetworkRequest request, std::shared_ptr<NetworkAnswer> answer) {
  Send(Method::Get, std::move(request), std::move(answer));
}

void SendPost(NetworkRequest request, std::shared_ptr<NetworkAnswer> answer) {
  Send(Method::Post, std::move(request), std::move(answer));
}
