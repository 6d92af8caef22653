#include "engine/network/Http.h"

#include <dlfcn.h>
#include <ifaddrs.h>
#include <netdb.h>
#include <openssl/ssl.h>
#include <openssl/x509.h>
#include <sys/socket.h>
#include <unistd.h>

#include <array>
#include <chrono>
#include <future>

#include "Headless.h"
#include "engine/files/Files.h"
#include "engine/network/HttpRequest.h"
#include "engine/network/LocalServer.h"
#include "engine/values/Text.h"

static std::string Answer(const std::string& status, const std::string& body, const std::string& headers = "") {
    return "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n" + headers + "\r\n" +
           body;
}

static void WaitFor(const std::function<bool()>& condition) {
    for (int i = 0; i < 1000 && !condition(); ++i) Http::Poll(0.01);
    EXPECT_TRUE(condition());
}

static void Finish(HttpRequest& request) {
    request.Send();
    WaitFor([&] { return request.IsDone(); });
}

// Stands in for the system's. A name server that says nothing holds whoever asks it.
extern "C" int getaddrinfo(const char* host, const char* service, const addrinfo* hints, addrinfo** found) {
    static const auto real = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    if (!host || std::string_view(host) != "silent.test") return real(host, service, hints, found);
    sleep(2);
    return EAI_AGAIN;
}

// So does this. In each network the machine has other addresses.
static std::uint8_t networksSeen = 0;
extern "C" int getifaddrs(ifaddrs** found) {
    static const auto real = reinterpret_cast<decltype(&getifaddrs)>(dlsym(RTLD_NEXT, "getifaddrs"));
    const int result = real(found);
    for (ifaddrs* one = result == 0 ? *found : nullptr; one; one = one->ifa_next)
        if (one->ifa_addr && one->ifa_addr->sa_family == AF_INET)
            reinterpret_cast<sockaddr_in*>(one->ifa_addr)->sin_addr.s_addr += networksSeen;
    return result;
}

class HttpTest : public Headless {
protected:
    const std::string folder = Files::SaveFolder();
};

TEST_F(HttpTest, AsksAndAnswers) {
    LocalServer server([](const std::string&) {
        return Answer("200 OK", "caf\xe9 \xed\x95\x9c", "X-Custom: one\r\nx-custom: two\r\n");
    });
    HttpRequest request(server.Address("/a é?b=c"));
    request.SetHeader("X-Custom-Compress", "gzip");
    request.SetHeader("X-Split", "a\r\nX-Other: b");
    int calls = 0;
    request.OnDone([&](const HttpRequest& answer) { calls += answer.IsSuccess(); });
    request.Send();
    EXPECT_EQ(Http::OpenRequests(), 1);
    EXPECT_FALSE(request.IsDone());
    EXPECT_EQ(calls, 0);
    WaitFor([&] { return request.IsDone(); });

    EXPECT_EQ(Http::OpenRequests(), 0);
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(request.Status(), 200);
    EXPECT_EQ(request.Error(), "");
    EXPECT_EQ(request.Body(), "caf\xe9 \xed\x95\x9c");
    EXPECT_EQ(request.Text(), "caf\xef\xbf\xbd 한");
    EXPECT_EQ(request.Header("X-CUSTOM"), "one, two");
    EXPECT_EQ(request.Header("missing"), std::nullopt);
    EXPECT_EQ(request.ReceivedBytes(), 8u);
    const std::string asked = server.Requests().at(0);
    EXPECT_TRUE(Text::ToLower(asked).starts_with("get /a%20%c3%a9?b=c http/1.1\r\n"));
    EXPECT_NE(asked.find("\r\nX-Custom-Compress: gzip\r\n"), std::string::npos);
    EXPECT_EQ(asked.find("\r\nX-Other"), std::string::npos);
}

TEST_F(HttpTest, SendsForms) {
    LocalServer server([](const std::string&) { return Answer("204 No Content", ""); });
    HttpRequest request(server.Address("/"), "POST");
    request.AddField("_data", "a b/é+=");
    request.AddField("_t", "v1_0");
    request.AddField("empty", "");
    Finish(request);
    EXPECT_TRUE(request.IsSuccess());
    const std::string asked = server.Requests().at(0);
    EXPECT_EQ(asked.find("POST / "), 0u);
    EXPECT_NE(asked.find("Content-Type: application/x-www-form-urlencoded\r\n"), std::string::npos);
    EXPECT_EQ(asked.substr(asked.find("\r\n\r\n") + 4), "_data=a+b%2f%c3%a9%2b%3d&_t=v1_0&empty=");

    HttpRequest large(server.Address("/"), "PUT");
    large.SetBody(std::string(3'000'000, 'x'), "text/plain");
    Finish(large);
    EXPECT_EQ(server.Requests().at(1).size() - server.Requests().at(1).find("\r\n\r\n"), 3'000'004u);
    EXPECT_GE(large.MovedBytes(), 3'000'000u);
}

TEST_F(HttpTest, AFailedAnswerKeepsItsBody) {
    LocalServer server([](const std::string&) { return Answer("404 Not Found", "<Error>gone</Error>"); });
    HttpRequest request(server.Address("/missing"));
    Finish(request);
    EXPECT_FALSE(request.IsSuccess());
    EXPECT_EQ(request.Status(), 404);
    EXPECT_NE(request.Error().find("404"), std::string::npos);
    EXPECT_EQ(request.Body(), "<Error>gone</Error>");

    HttpRequest head(server.Address("/missing"), "HEAD");
    Finish(head);
    EXPECT_EQ(head.ExpectedBytes(), 19u);
    EXPECT_EQ(head.Body(), "");
}

TEST_F(HttpTest, ShowsWhatHasCome) {
    std::promise<void> goOn;
    LocalServer server([&](const std::string&, const LocalServer::Send& send) {
        send("HTTP/1.1 200 OK\r\nContent-Length: 6\r\n\r\nabc");
        goOn.get_future().wait();
        send("def");
    });
    HttpRequest request(server.Address("/"));
    request.Send();
    WaitFor([&] { return request.ReceivedBytes() == 3; });
    EXPECT_EQ(request.Header("Content-Length"), "6");
    EXPECT_FALSE(request.IsDone());
    const auto moved = request.MovedBytes();
    goOn.set_value();
    WaitFor([&] { return request.IsDone(); });
    EXPECT_GT(request.MovedBytes(), moved);
    EXPECT_EQ(request.Body(), "abcdef");
}

TEST_F(HttpTest, AServerThatNeverEndsIsLeft) {
    LocalServer server([](const std::string&, const LocalServer::Send& send) {
        send("HTTP/1.1 200 OK\r\n\r\n");
        for (int i = 0; i < 100; ++i) send(std::string(100'000, 'x'));  // more than a text may have
    });
    HttpRequest request(server.Address("/"));
    Finish(request);
    EXPECT_FALSE(request.IsSuccess());
    EXPECT_EQ(request.Error(), "The answer is too long");
    EXPECT_LE(request.Body().size(), HttpRequest::LARGEST_TEXT);
}

TEST_F(HttpTest, AServerThatNeverAnswersHoldsNobody) {
    std::promise<void> end;
    const auto ended = end.get_future().share();
    LocalServer server([&](const std::string&, const LocalServer::Send&) { ended.wait(); });
    int calls = 0;
    const auto count = [&](const HttpRequest&) { ++calls; };

    HttpRequest limited(server.Address("/"));
    limited.SetTimeLimit(0.05);
    limited.OnDone(count);
    Finish(limited);
    EXPECT_FALSE(limited.IsSuccess());
    EXPECT_EQ(limited.Status(), 0);
    EXPECT_NE(limited.Error(), "");
    EXPECT_EQ(calls, 1);

    HttpRequest abandoned(server.Address("/"));
    abandoned.OnDone(count);
    abandoned.Send();
    {
        HttpRequest destroyed(server.Address("/"));
        destroyed.OnDone(count);
        destroyed.Send();
        EXPECT_EQ(Http::OpenRequests(), 2);
    }
    abandoned.Abandon();
    EXPECT_EQ(Http::OpenRequests(), 0);
    for (int i = 0; i < 5; ++i) Http::Poll();
    EXPECT_FALSE(abandoned.IsDone());
    EXPECT_EQ(calls, 1);
    end.set_value();
}

TEST_F(HttpTest, NobodyWaitsForASilentNameServer) {
    const auto begun = std::chrono::steady_clock::now();
    {
        HttpRequest request("https://silent.test/");
        request.Send();
        for (int i = 0; i < 5; ++i) Http::Poll(0.01);
        EXPECT_FALSE(request.IsDone());
    }
    EXPECT_LT(std::chrono::steady_clock::now() - begun, std::chrono::seconds(1));
}

// Each connection answers once, and is silent from then on, as all are that were open when the network went.
struct AnswersOnce {
    struct Open : std::vector<int> {
        ~Open() {
            for (const int connection : *this) close(connection);
        }
    } connections;
    LocalServer server{[this](int connection) {
        char asked[4096];
        const std::string answer = Answer("200 OK", "a");
        if (recv(connection, asked, sizeof asked, 0) > 0) send(connection, answer.data(), answer.size(), MSG_NOSIGNAL);
        connections.push_back(dup(connection));
    }};
};

TEST_F(HttpTest, OneLostAnswerIsEnoughToLeaveAllOldConnections) {
    AnswersOnce old;
    std::vector<HttpRequest> together;
    for (int i = 0; i < 3; ++i) together.emplace_back(old.server.Address("/")).Send();
    for (const HttpRequest& request : together) WaitFor([&] { return request.IsDone(); });

    for (const bool isFound : {false, true}) {
        HttpRequest request(old.server.Address("/"));
        if (!isFound) request.SetTimeLimit(1.1);  // how long the others were idle is counted in whole seconds
        Finish(request);
        EXPECT_EQ(request.IsSuccess(), isFound);
    }
}

TEST_F(HttpTest, LeavesOldConnectionsInAnotherNetwork) {
    AnswersOnce old;
    HttpRequest before(old.server.Address("/"));
    Finish(before);
    ++networksSeen;
    HttpRequest after(old.server.Address("/"));
    after.SetTimeLimit(1);
    Finish(after);
    EXPECT_TRUE(after.IsSuccess());
}

// With HTTP/2 they would share a connection, and none could leave it when it is dead.
TEST_F(HttpTest, RequestsShareNoConnection) {
    std::promise<std::string> greeting;
    LocalServer server([&](int connection) {
        char bytes[4096];
        const ssize_t count = recv(connection, bytes, sizeof bytes, 0);
        greeting.set_value(std::string(bytes, count > 0 ? static_cast<std::size_t>(count) : 0));
    });
    HttpRequest request("https://localhost:" + std::to_string(server.Port()) + "/");
    Finish(request);
    const std::string onlyOffer("\0\x09\x08http/1.1", 11);  // the lengths of the list and of its entry come first
    EXPECT_NE(greeting.get_future().get().find(onlyOffer), std::string::npos);
}

// Whoever has a proxy may have hosts that it doesn't reach. It never reaches this machine.
TEST_F(HttpTest, AsksWithoutTheProxyWhereThePlayerWantsIt) {
    LocalServer server([](const std::string& request) {
        return Answer("200 OK", request.starts_with("GET http://") ? "by the proxy" : "directly");
    });
    Http::AllowPlainAddresses(true);
    setenv("http_proxy", server.Address("").c_str(), 1);
    const std::string elsewhere = "0.0.0.0";  // no name of this machine
    for (const auto& [withoutProxy, host, way] : std::vector<std::array<std::string, 3>>{
             {"example.com", elsewhere, "by the proxy"},
             {"example.com," + elsewhere, elsewhere, "directly"},
             {"example.com", "127.0.0.1", "directly"},
         }) {
        setenv("no_proxy", withoutProxy.c_str(), 1);
        HttpRequest request("http://" + host + ":" + std::to_string(server.Port()) + "/");
        Finish(request);
        EXPECT_EQ(request.Body(), way) << host << " with no_proxy=" << withoutProxy;
    }
    unsetenv("http_proxy");
    unsetenv("no_proxy");
}

TEST_F(HttpTest, RequestsMayEndInsideAnAnswer) {
    LocalServer server([](const std::string&) { return Answer("200 OK", "a"); });
    int calls = 0;
    HttpRequest again;
    auto first = std::make_unique<HttpRequest>(server.Address("/first"));
    auto second = std::make_unique<HttpRequest>("https://");
    auto third = std::make_unique<HttpRequest>("https://");
    const auto endAll = [&](const HttpRequest&) {
        ++calls;
        second.reset();
        third.reset();
        again = HttpRequest(server.Address("/again"));
        again.Send();
        throw std::runtime_error("a mistake of the game");
    };
    second->OnDone(endAll);
    third->OnDone(endAll);
    second->Send();
    third->Send();
    first->Send();
    WaitFor([&] { return first->IsDone() && again.IsDone(); });
    EXPECT_EQ(calls, 1);
    ExpectLog(ELog::EXCEPTION, "a mistake of the game");

    Http::Send(HttpRequest(server.Address("/nobody")));
    HttpRequest kept(server.Address("/callback"));
    kept.OnDone([&](const HttpRequest& answer) { calls += answer.Body() == "a"; });
    Http::Send(std::move(kept));
    WaitFor([&] { return Http::OpenRequests() == 0; });
    EXPECT_EQ(calls, 2);
    EXPECT_EQ(server.Requests().size(), 4u);
}

TEST_F(HttpTest, FollowsOnlyTheSameHost) {
    LocalServer server([&](const std::string& request) {
        const std::string path = request.substr(0, request.find(" HTTP"));
        if (path == "POST /here") return Answer("302 Found", "moved", "Location: /there\r\n");
        if (path == "GET /there") return Answer("200 OK", "found");
        if (path == "GET /circle") return Answer("302 Found", "", "Location: /circle\r\n");
        const std::string host = request.substr(request.find("Host: ") + 6);
        return Answer("302 Found", "elsewhere",
                      "Location: http://localhost" + host.substr(host.find(':'), host.find('\r') - host.find(':')) +
                          "/there\r\n");
    });
    HttpRequest near(server.Address("/here"), "POST");
    near.SetBody("secret");
    Finish(near);
    EXPECT_EQ(near.Body(), "found");
    EXPECT_EQ(near.ReceivedBytes(), 5u);

    HttpRequest far(server.Address("/away"));
    Finish(far);
    EXPECT_FALSE(far.IsSuccess());
    EXPECT_EQ(far.Status(), 302);
    EXPECT_EQ(far.Body(), "elsewhere");

    HttpRequest circle(server.Address("/circle"));
    Finish(circle);
    EXPECT_FALSE(circle.IsSuccess());
}

TEST_F(HttpTest, RefusesWhatIsNotSecure) {
    for (const char* address :
         {"http://example.com/", "http://127.example.com/", "http://10.0.0.1/", "ftp://127.0.0.1/",
          "file:///etc/passwd", "", "nonsense", "http://user@example.com:80@127.0.0.1.example.com/"}) {
        HttpRequest request(address);
        request.Send();
        EXPECT_FALSE(request.IsDone());
        Http::Poll();
        EXPECT_TRUE(request.IsDone()) << address;
        EXPECT_FALSE(request.IsSuccess()) << address;
        EXPECT_NE(request.Error(), "") << address;
    }
}

TEST_F(HttpTest, DevelopmentBuildsTalkToOtherMachines) {
    LocalServer server([](const std::string&) { return Answer("200 OK", "hello"); });
    for (const bool allowed : {true, false}) {
        Http::AllowPlainAddresses(allowed);
        HttpRequest request("http://0.0.0.0:" + std::to_string(server.Port()) + "/");  // no name of this machine
        Finish(request);
        EXPECT_EQ(request.IsSuccess(), allowed);
    }
}

// A server whose certificate nobody has signed.
TEST_F(HttpTest, VerifiesCertificates) {
    const std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)> context(SSL_CTX_new(TLS_server_method()), SSL_CTX_free);
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(EVP_EC_gen("P-256"), EVP_PKEY_free);
    const std::unique_ptr<X509, decltype(&X509_free)> certificate(X509_new(), X509_free);
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -1000);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 1000);
    X509_set_pubkey(certificate.get(), key.get());
    X509_NAME* name = X509_get_subject_name(certificate.get());
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("localhost"), -1, -1,
                               0);
    X509_set_issuer_name(certificate.get(), name);
    X509_sign(certificate.get(), key.get(), EVP_sha256());
    SSL_CTX_use_certificate(context.get(), certificate.get());
    SSL_CTX_use_PrivateKey(context.get(), key.get());

    std::string greeting;
    LocalServer server([&](int connection) {
        const std::unique_ptr<SSL, decltype(&SSL_free)> secure(SSL_new(context.get()), SSL_free);
        SSL_set_fd(secure.get(), connection);
        char byte;
        if (SSL_accept(secure.get()) == 1 && SSL_read(secure.get(), &byte, 1) == 1) greeting = byte;
    });
    HttpRequest request("https://localhost:" + std::to_string(server.Port()) + "/");
    Finish(request);
    EXPECT_FALSE(request.IsSuccess());
    EXPECT_NE(request.Error().find("ertificate"), std::string::npos) << request.Error();
    EXPECT_EQ(greeting, "");
}

TEST_F(HttpTest, BuiltInContent) {
    Files::Write(folder + "/content/AssetBundles/aos/a.v1", "bundle");
    Files::Write(folder + "/secret", "secret");
    Files::UseContentFolders({folder + "/content"});
    const std::string base = "file://" + Files::ContentFolder();

    HttpRequest bundle(base + "/AssetBundles/aos/a.v1");
    Finish(bundle);
    EXPECT_TRUE(bundle.IsSuccess());
    EXPECT_EQ(bundle.Body(), "bundle");
    EXPECT_EQ(bundle.ExpectedBytes(), 6u);
    for (const std::string& address :
         {base + "/missing", base + "/../secret", base + "/AssetBundles", "file://" + folder + "/secret"}) {
        HttpRequest request(address);
        Finish(request);
        EXPECT_FALSE(request.IsSuccess()) << address;
        EXPECT_EQ(request.Body(), "");
    }
    Files::UseContentFolders({});
}
