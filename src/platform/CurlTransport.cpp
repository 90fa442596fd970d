#include "platform/CurlTransport.h"

#include <curl/curl.h>

#include <atomic>
#include <map>
#include <mutex>
#include <thread>

#include "base/Turn.h"
#include "platform/Background.h"
#include "platform/Limits.h"

namespace brinvale {

namespace {

/// What of an address may stand in a message: sessions and tokens travel in the query.
std::string publicPart(const std::string& url) {
    const auto host = url.find("://") + 3;
    const auto path = url.find('/', host);
    const auto user = url.find_last_of('@', path);
    const auto begin = user != url.npos && user >= host ? user + 1 : host;
    return url.substr(0, host) + url.substr(begin, url.find_first_of("?#", begin) - begin);
}

/// Whether nobody between here and the server can read along: the way is encrypted, or doesn't leave this machine.
bool isPrivateWay(const std::string& url) {
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parsed(curl_url(), curl_url_cleanup);
    if (curl_url_set(parsed.get(), CURLUPART_URL, url.c_str(), 0) != CURLUE_OK) return true;  // it leads nowhere
    const auto part = [&](CURLUPart which) {
        char* text = nullptr;
        curl_url_get(parsed.get(), which, &text, 0);
        const std::string copy = text ? text : "";
        curl_free(text);
        return copy;
    };
    const std::string host = part(CURLUPART_HOST);
    const bool isNumber = host.find_first_not_of("0123456789.") == host.npos;
    return part(CURLUPART_SCHEME) == "https" || host == "localhost" || host == "[::1]" ||
           (isNumber && host.starts_with("127."));
}

}  // namespace

struct CurlTransport::Network {
    using Line = Background::Line;

    /// One request on its way. The network thread's alone.
    struct Transfer {
        Transfer(Network& network, Line line, HttpRequest request)
            : network(network), line(line), request(std::move(request)), easy(curl_easy_init()) {
            curl_easy_setopt(easy, CURLOPT_PRIVATE, this);
            curl_easy_setopt(easy, CURLOPT_URL, this->request.url.c_str());
            curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
            curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR,
                             this->request.url.starts_with("http:") ? "http,https" : "https");
            curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
            curl_easy_setopt(easy, CURLOPT_MAXREDIRS, static_cast<long>(limits::HTTP_REDIRECTS));
            curl_easy_setopt(easy, CURLOPT_CONNECTTIMEOUT, static_cast<long>(limits::HTTP_CONNECT_SECONDS));
            curl_easy_setopt(easy, CURLOPT_LOW_SPEED_LIMIT, 1L);
            curl_easy_setopt(easy, CURLOPT_LOW_SPEED_TIME, static_cast<long>(limits::HTTP_SILENT_SECONDS));
            curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
            curl_easy_setopt(easy, CURLOPT_ACCEPT_ENCODING, "");
            curl_easy_setopt(easy, CURLOPT_USERAGENT, "Brinvale");
            curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, &Transfer::onData);
            curl_easy_setopt(easy, CURLOPT_WRITEDATA, this);
            curl_easy_setopt(easy, CURLOPT_NOPROGRESS, 0L);
            curl_easy_setopt(easy, CURLOPT_XFERINFOFUNCTION, &Transfer::onProgress);
            curl_easy_setopt(easy, CURLOPT_XFERINFODATA, this);

            for (const auto& [name, value] : this->request.headers)
                headers = curl_slist_append(headers, (value.empty() ? name + ";" : name + ": " + value).c_str());
            headers = curl_slist_append(headers, "Expect:");
            curl_easy_setopt(easy, CURLOPT_HTTPHEADER, headers);

            const Bytes& body = this->request.body;
            if (this->request.method == "POST" || !body.empty()) {
                curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(body.size()));
                curl_easy_setopt(easy, CURLOPT_POSTFIELDS,
                                 body.empty() ? "" : reinterpret_cast<const char*>(body.data()));
            }
            if (this->request.method == "HEAD")
                curl_easy_setopt(easy, CURLOPT_NOBODY, 1L);
            else if (this->request.method != "GET" && this->request.method != "POST")
                curl_easy_setopt(easy, CURLOPT_CUSTOMREQUEST, this->request.method.c_str());
        }
        ~Transfer() {
            curl_easy_cleanup(easy);
            curl_slist_free_all(headers);
        }
        Transfer(const Transfer&) = delete;
        Transfer& operator=(const Transfer&) = delete;

        static std::size_t onData(char* data, std::size_t size, std::size_t count, void* self) {
            auto& transfer = *static_cast<Transfer*>(self);
            transfer.tellStatus();
            transfer.tooLarge = transfer.body.size() + size * count > limits::HTTP_BYTES;
            if (transfer.tooLarge) return 0;
            transfer.body.insert(transfer.body.end(), data, data + size * count);
            return size * count;
        }

        static int onProgress(void* self, curl_off_t total, curl_off_t loaded, curl_off_t, curl_off_t) {
            auto& transfer = *static_cast<Transfer*>(self);
            if (loaded > transfer.progress->loaded) {
                transfer.progress->loaded = loaded;
                transfer.progress->total = total;
                transfer.tellProgress();
            }
            return 0;
        }

        void tellStatus() {
            if (status) return;
            curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
            network.tell(line,
                         [status = static_cast<int>(status)](const HttpAnswer& answer) { answer.status(status); });
        }

        /// One report at a time is on its way, however many pieces arrive meanwhile.
        void tellProgress() {
            if (!status || progress->isTold.exchange(true)) return;
            network.tell(line, [progress = progress](const HttpAnswer& answer) {
                progress->isTold = false;
                answer.progress(progress->loaded, progress->total);
            });
        }

        void end(CURLcode result) {
            if (result == CURLE_OK) {
                tellStatus();
                progress->loaded = progress->total = std::ssize(body);
                if (!body.empty()) tellProgress();
                network.tell(
                    line, [body = std::move(body)](const HttpAnswer& answer) { answer.complete(body); }, true);
                return;
            }
            const std::string reason = tooLarge ? "the answer is too large" : curl_easy_strerror(result);
            network.tell(
                line,
                [message = publicPart(request.url) + ": " + reason](const HttpAnswer& answer) { answer.fail(message); },
                true);
        }

        struct Progress {
            std::atomic<bool> isTold = false;
            std::atomic<std::int64_t> loaded = 0, total = 0;
        };

        Network& network;
        const Line line;
        const HttpRequest request;
        CURL* const easy;
        curl_slist* headers = nullptr;
        Bytes body;
        long status = 0;
        bool tooLarge = false;
        std::shared_ptr<Progress> progress = std::make_shared<Progress>();
    };

    explicit Network(Background& background) : background(background) {
        static const CURLcode started = curl_global_init(CURL_GLOBAL_DEFAULT);
        multi = started == CURLE_OK ? curl_multi_init() : nullptr;
        if (!multi) throw Error("The network can't be used");
        curl_multi_setopt(multi, CURLMOPT_MAX_HOST_CONNECTIONS, static_cast<long>(limits::HTTP_CONNECTIONS));
        thread = std::thread([this] { work(); });
    }
    ~Network() {
        for (const auto& [line, answer] : answers) background.closeLine(line);
        stops = true;
        curl_multi_wakeup(multi);
        thread.join();
        curl_multi_cleanup(multi);
    }

    /// From the network thread to the main one.
    void tell(Line line, std::function<void(const HttpAnswer&)> call, bool last = false) {
        background.report(
            line,
            [this, line, call = std::move(call), last] {
                const auto found = answers.find(line);
                if (found == answers.end()) return;
                const HttpAnswer answer = found->second;
                if (last) answers.erase(found);
                call(answer);
            },
            last);
    }

    void work() {
        std::map<Line, std::unique_ptr<Transfer>> transfers;
        const auto drop = [&](Line line) {
            const auto found = transfers.find(line);
            if (found == transfers.end()) return;
            curl_multi_remove_handle(multi, found->second->easy);
            transfers.erase(found);
        };
        while (!stops) {
            takeOrders(transfers, drop);
            int running = 0, messages = 0;
            curl_multi_perform(multi, &running);
            while (const CURLMsg* message = curl_multi_info_read(multi, &messages)) {
                if (message->msg != CURLMSG_DONE) continue;
                Transfer* transfer = nullptr;
                const CURLcode result = message->data.result;
                curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
                transfer->end(result);
                drop(transfer->line);
            }
            constexpr int UNTIL_WOKEN = 60'000;
            curl_multi_poll(multi, nullptr, 0, UNTIL_WOKEN, nullptr);
        }
        while (!transfers.empty()) drop(transfers.begin()->first);
    }

    void takeOrders(std::map<Line, std::unique_ptr<Transfer>>& transfers, const std::function<void(Line)>& drop) {
        std::vector<std::pair<Line, HttpRequest>> added;
        std::vector<Line> dropped;
        {
            std::lock_guard lock(mutex);
            added.swap(toAdd);
            dropped.swap(toDrop);
        }
        for (auto& [line, request] : added) {
            auto& transfer = transfers[line] = std::make_unique<Transfer>(*this, line, std::move(request));
            curl_multi_add_handle(multi, transfer->easy);
        }
        for (const Line line : dropped) drop(line);
    }

    Background& background;
    std::map<Line, HttpAnswer> answers;  // the main thread's

    CURLM* multi = nullptr;
    std::atomic<bool> stops = false;
    std::mutex mutex;
    std::vector<std::pair<Line, HttpRequest>> toAdd;
    std::vector<Line> toDrop;
    std::thread thread;
};

CurlTransport::CurlTransport(Background& background) : _background(background) {}

CurlTransport::~CurlTransport() = default;

void CurlTransport::send(HttpRequest request, HttpAnswer answer) {
    if (!isPrivateWay(request.url)) {
        const std::string refusal =
            "The request was refused: " + publicPart(request.url) + " is on another machine, and needs https";
        return Turn::later([answer, refusal] { answer.fail(refusal, 0); });
    }
    if (!_network) _network = std::make_shared<Network>(_background);
    const auto line = _background.openLine();
    _network->answers.emplace(line, answer);
    answer.onClose([line, weak = std::weak_ptr(_network)] {
        const auto network = weak.lock();
        if (!network) return;
        network->answers.erase(line);
        network->background.closeLine(line);
        {
            std::lock_guard lock(network->mutex);
            network->toDrop.push_back(line);
        }
        curl_multi_wakeup(network->multi);
    });
    {
        std::lock_guard lock(_network->mutex);
        _network->toAdd.emplace_back(line, std::move(request));
    }
    curl_multi_wakeup(_network->multi);
}

}  // namespace brinvale
