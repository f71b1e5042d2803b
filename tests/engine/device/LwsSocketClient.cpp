/*
 * Puts LwsSocketClient through real connections on this machine and compares the events it
 * reports. EchoServer answers from its own service thread, while the tests call Poll on theirs and
 * gather the events in a list through the handler given to Open. One test also writes
 * certificates, to see which of them the client accepts for a host name.
 */
#include <gtest/gtest.h>
#include <libwebsockets.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>
#include <sanitizer/lsan_interface.h>

#include <atomic>
#include <chrono>
#include <thread>

#include "engine/base/Files.h"
#include "engine/device/WebSocket.h"

using namespace Engine;
using namespace std::chrono_literals;
using Kind = SocketEvent::Kind;

namespace {

// Gives back what it hears. "close" closes, "pieces" answers in three fragments, "long" with more than is allowed.
class EchoServer {
 public:
  explicit EchoServer(const Path& certificate = {}, const Path& key = {}) {
    // The entry of nulls ends the list. The one with the empty name serves the callers.
    static constexpr lws_protocols protocols[] = {{"", &OnEvent, 0, 4096, 0, nullptr, 0},
                                                  {nullptr, nullptr, 0, 0, 0, nullptr, 0}};
    lws_set_log_level(0, nullptr);
    // The port stays 0, so the library takes a free one, which is read back below.
    lws_context_creation_info info{};
    info.iface = "127.0.0.1";
    info.protocols = protocols;
    info.user = this;
    // -1 keeps the process's own user and group.
    info.gid = info.uid = static_cast<unsigned int>(-1);
    if (!key.empty()) {
      info.options |= LWS_SERVER_OPTION_DO_SSL_GLOBAL_INIT;
      info.ssl_cert_filepath = certificate.c_str();
      info.ssl_private_key_filepath = key.c_str();
    }
    // While this lives, the leak checker ignores what this thread allocates.
    const __lsan::ScopedDisabler libraryKeepsItsCertificates;
    _context = lws_create_context(&info);
    port = lws_get_vhost_listen_port(lws_get_vhost_by_name(_context, "default"));
    _thread = std::thread([this] {
      while (!_isEnding) lws_service(_context, 0);
    });
  }
  // The flag must be set before the wake-up, or the thread could go back to waiting in
  // lws_service. The context is destroyed only after the join, since the thread works on it until
  // then.
  ~EchoServer() {
    _isEnding = true;
    lws_cancel_service(_context);
    _thread.join();
    lws_context_destroy(_context);
  }

  int port = 0;
  std::atomic<int> guests = 0;  // so far

 private:
  static void Write(lws* connection, std::string text, int how) {
    const std::size_t length = text.size();
    // lws_write puts the frame's header into the LWS_PRE bytes before the text, so they must exist
    // and be writable. The length was taken before they were added.
    text.insert(0, LWS_PRE, '\0');
    lws_write(connection, reinterpret_cast<unsigned char*>(text.data()) + LWS_PRE, length,
              static_cast<lws_write_protocol>(how));
  }

  static int OnEvent(lws* connection, lws_callback_reasons reason, void*, void* bytes, std::size_t length) {
    if (reason == LWS_CALLBACK_ESTABLISHED) {
      ++static_cast<EchoServer*>(lws_context_user(lws_get_context(connection)))->guests;
    }
    if (reason != LWS_CALLBACK_RECEIVE) return 0;
    const std::string text(static_cast<const char*>(bytes), length);
    // A negative result makes the library close this connection.
    if (text == "close") return -1;
    if (text == "pieces") {
      // NO_FIN marks a message that goes on. The client has to join the three into one "one two
      // three".
      Write(connection, "one ", LWS_WRITE_TEXT | LWS_WRITE_NO_FIN);
      Write(connection, "two ", LWS_WRITE_CONTINUATION | LWS_WRITE_NO_FIN);
      Write(connection, "three", LWS_WRITE_CONTINUATION);
    } else {
      Write(connection, text == "long" ? std::string(WebSocketClient::LongestMessage + 1'000'000, 'x') : text,
            LWS_WRITE_TEXT);
    }
    return 0;
  }

  lws_context* _context;
  std::atomic<bool> _isEnding = false;
  std::thread _thread;
};

// For that host name, signed by itself. Beside it lies a copy with the name by which it is looked up.
void WriteCertificate(const std::string& host, const Path& certificate, const Path& key) {
  EVP_PKEY* const pair = EVP_RSA_gen(2048);
  X509* const made = X509_new();
  // Versions count from zero, so 2 means version 3, the first that has extensions such as the host
  // name below.
  X509_set_version(made, 2);
  ASN1_INTEGER_set(X509_get_serialNumber(made), 1);
  // Valid from an hour ago until an hour from now, in seconds.
  X509_gmtime_adj(X509_getm_notBefore(made), -3600);
  X509_gmtime_adj(X509_getm_notAfter(made), 3600);
  X509_set_pubkey(made, pair);
  X509_NAME_add_entry_by_txt(X509_get_subject_name(made), "CN", MBSTRING_ASC,
                             reinterpret_cast<const unsigned char*>(host.c_str()), -1, -1, 0);
  // Issuer and subject are the same, as in any certificate that signs itself.
  X509_set_issuer_name(made, X509_get_subject_name(made));
  X509_EXTENSION* const names = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, ("DNS:" + host).c_str());
  X509_add_ext(made, names, -1);
  // Signed last, since the signature covers all the fields set above.
  X509_sign(made, pair, EVP_sha256());
  FILE* file = std::fopen(certificate.c_str(), "w");
  PEM_write_X509(file, made);
  std::fclose(file);
  char lookedUp[16];
  // OpenSSL finds a certificate in a folder by the hash of its subject: eight hex digits and ".0",
  // 11 bytes with the closing zero.
  std::snprintf(lookedUp, sizeof lookedUp, "%08lx.0", X509_subject_name_hash(made));
  std::filesystem::copy_file(certificate, certificate.parent_path() / lookedUp,
                             std::filesystem::copy_options::overwrite_existing);
  file = std::fopen(key.c_str(), "w");
  PEM_write_PrivateKey(file, pair, nullptr, nullptr, 0, nullptr, nullptr);
  std::fclose(file);
  X509_EXTENSION_free(names);
  X509_free(made);
  EVP_PKEY_free(pair);
}

}  // namespace

struct LwsSocketClientTest : testing::Test {
  std::unique_ptr<WebSocket> Open(int port, const char* scheme = "ws", const char* host = "127.0.0.1",
                                  double timeout = 10) {
    return client.Open({std::string(scheme) + "://" + host + ":" + std::to_string(port) + "/chat", timeout},
                       [this](const SocketEvent& event) { heard.push_back(event); });
  }
  // Frames until that many events have come, none of which may wait for the network.
  void Hear(std::size_t count) {
    // The limit turns an event that doesn't come into a failure instead of an endless wait.
    const auto end = std::chrono::steady_clock::now() + 10s;
    while (heard.size() < count && std::chrono::steady_clock::now() < end) {
      client.Poll();
      std::this_thread::sleep_for(1ms);
    }
    ASSERT_GE(heard.size(), count);
  }

  // Declared before the client and so destroyed after it: the handlers write into this list.
  std::vector<SocketEvent> heard;
  LwsSocketClient client;
};

TEST_F(LwsSocketClientTest, SpeaksInOrderAndClosesOnce) {
  EchoServer server;
  const auto socket = Open(server.port);
  // The connection is still being made here. The text has to be kept and sent after the opening,
  // which gives the two events awaited next.
  socket->Send("before it has opened");
  Hear(2);
  socket->Send("pieces");
  Hear(3);
  socket->Send("é ✈");
  socket->Send("close");
  Hear(5);
  socket->Send("too late");
  socket->Close();
  // Leaves time for a second Closed or an echo of "too late" to arrive, which the exact list below
  // would show.
  std::this_thread::sleep_for(50ms);
  client.Poll();
  EXPECT_EQ(heard, (std::vector<SocketEvent>{{Kind::Opened, ""},
                                             {Kind::Text, "before it has opened"},
                                             {Kind::Text, "one two three"},
                                             {Kind::Text, "é ✈"},
                                             {Kind::Closed, ""}}));
}

TEST_F(LwsSocketClientTest, TellsWhyItCantOpen) {
  // A server that has just ended leaves a port where nobody listens.
  int port = 0;
  { port = EchoServer().port; }
  const auto toNobody = Open(port);
  Hear(2);
  EXPECT_EQ(heard[0].kind, Kind::Error);
  EXPECT_EQ(heard[1].kind, Kind::Closed);

  // Somebody who takes the call and says nothing.
  const int silent = ::socket(AF_INET, SOCK_STREAM, 0);
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t length = sizeof address;
  ::bind(silent, reinterpret_cast<sockaddr*>(&address), length);
  ::listen(silent, 1);
  ::getsockname(silent, reinterpret_cast<sockaddr*>(&address), &length);
  heard.clear();
  // The system itself completes the connection for a listening socket, even if nobody accepts it.
  // Only the WebSocket answer is lacking, so the 0.2 seconds have to end the attempt.
  const auto toSilence = Open(ntohs(address.sin_port), "ws", "127.0.0.1", 0.2);
  EXPECT_EQ(client.InProgress(), 1);
  Hear(2);
  EXPECT_EQ(client.InProgress(), 0);
  std::this_thread::sleep_for(50ms);
  client.Poll();
  EXPECT_EQ(heard, (std::vector<SocketEvent>{{Kind::Error, "The server doesn't answer"}, {Kind::Closed, ""}}));
  ::close(silent);
}

TEST_F(LwsSocketClientTest, TooLongAMessageClosesIt) {
  EchoServer server;
  const auto socket = Open(server.port);
  socket->Send("long");
  Hear(3);
  EXPECT_EQ(heard[1].kind, Kind::Error);
  EXPECT_EQ(heard[2].kind, Kind::Closed);
}

TEST_F(LwsSocketClientTest, NothingIsHeardOfADestroyedOne) {
  EchoServer server;
  auto socket = Open(server.port);
  Hear(1);
  // The echo may be on its way when the socket is destroyed. Poll must not hand it on, so only the
  // Opened from before remains.
  socket->Send("hello");
  socket.reset();
  std::this_thread::sleep_for(50ms);
  client.Poll();
  EXPECT_EQ(heard.size(), 1U);
  EXPECT_EQ(client.InProgress(), 0);
}

TEST_F(LwsSocketClientTest, StaysClosedWhateverIsSentBeforeItsOwnerKnows) {
  EchoServer server;
  const auto socket = Open(server.port);
  Hear(1);
  socket->Send("close");
  // The server hangs up while nobody polls, so the owner hasn't heard of it yet. Sending in this
  // state must not connect anew, which the count of guests would show as 2.
  std::this_thread::sleep_for(50ms);
  for (int i = 0; i < 3; ++i) {
    socket->Send("anybody there?");
    std::this_thread::sleep_for(20ms);
  }
  Hear(2);
  EXPECT_EQ(heard.back().kind, Kind::Closed);
  EXPECT_EQ(server.guests, 1);
}

TEST_F(LwsSocketClientTest, ChecksCertificateAndHostName) {
  const TemporaryFolder folder;
  // Serves a certificate made for the host, always under the address localhost, and returns the
  // kind of the first event.
  const auto endsOf = [&](const std::string& host, bool isTrusted) {
    const Path certificate = folder / (host + ".pem"), key = folder / (host + ".key");
    WriteCertificate(host, certificate, key);
    ::setenv("SSL_CERT_DIR", isTrusted ? folder.Path().c_str() : "", 1);
    EchoServer server(certificate, key);
    LwsSocketClient own;  // it reads what is trusted when it begins
    std::vector<SocketEvent> events;
    const auto socket = own.Open({"wss://localhost:" + std::to_string(server.port) + "/", 10},
                                 [&](const SocketEvent& event) { events.push_back(event); });
    const auto end = std::chrono::steady_clock::now() + 10s;
    while (events.empty() && std::chrono::steady_clock::now() < end) {
      own.Poll();
      std::this_thread::sleep_for(1ms);
    }
    ::unsetenv("SSL_CERT_DIR");
    // Text stands for "nothing came in 10 seconds" and matches none of the expectations.
    return events.empty() ? Kind::Text : events[0].kind;
  };
  EXPECT_EQ(endsOf("localhost", true), Kind::Opened);
  EXPECT_EQ(endsOf("localhost", false), Kind::Error);
  // Trusted, but made out to another name than the localhost in the address.
  EXPECT_EQ(endsOf("elsewhere.example", true), Kind::Error);
}
