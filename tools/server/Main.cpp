/*
 * Starts the server from the command line and keeps it running until SIGINT or SIGTERM. The
 * options give the folders, and the game's configuration in the content folder gives the port and
 * the signing key. The main thread then just waits, while the server's threads answer and print a
 * line for each request they report. Help and an ordinary end return 0, an exception 2.
 */
#include "base/Json.h"
#include "base/Text.h"
#include "platform/device/Device.h"
#include "platform/files/Files.h"
#include "server/GroveServer.h"
#include <csignal>
#include <cstdio>

using namespace Quillmont;

namespace {

constexpr const char* HELP = R"(grove-server     a game server on this machine, for developers
  --folder DIR   where it keeps accounts and certificates (build/server)
  --content DIR  what the game has been baked with (build/content)

The game's own configuration, in that content, tells the port and the key that both know.

It can be asked to misbehave, for one method or for *, so many times or until it is asked again; docs/server.md tells
what each mood does:
  curl --cacert DIR/authority.pem https://localhost:8443/mood/METHOD/MOOD[/TIMES]
)";

struct Options {
    std::string folder = "build/server", content = "build/content";
    bool help = false;
};

Options Parse(int count, char** words) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string word = words[i];
        // Points at the option that the next word fills, or at nothing for an unknown word. A
        // folder option in last place has no value and is refused as well. Since ++i takes the
        // next word unseen, "--folder --help" names a folder.
        std::string* value = word == "--folder" ? &options.folder : word == "--content" ? &options.content : nullptr;
        if (word == "--help" || word == "-h") options.help = true;
        else if (!value || i + 1 == count) throw Base::Error("I don't understand " + word + "; --help lists all");
        else *value = words[++i];
    }
    return options;
}

int PortOf(const std::string& host) {
    // "localhost:8443" gives 8443. Without a colon, npos + 1 wraps round to 0 and the whole text
    // is tried as a number.
    const auto port = Base::ParseInt(host.substr(host.rfind(':') + 1));
    if (!port) throw Base::Error("the configuration names no port for developers");
    return *port;
}

void Say(const std::string& method, bool isSigned, Server::EMood mood) {
    // A badly signed request gets Error4, so its line carries both remarks.
    std::printf("%s%s%s\n", method.c_str(), isSigned ? "" : ", signed badly",
                mood == Server::EMood::Good ? "" : ", not answered as usual");
    // Shows the line at once, even when the output goes to a pipe or a file.
    std::fflush(stdout);
}

} // namespace

int main(int count, char** words) {
    Platform::Device::KeepFilesPrivate();
    try {
        const Options options = Parse(count, words);
        if (options.help) {
            std::fputs(HELP, stdout);
            std::printf("Moods: %s\n", Server::Moods::List().c_str());
            return 0;
        }
        sigset_t ends; // waited for below; the server's threads inherit that they do not hear of them
        sigemptyset(&ends);
        sigaddset(&ends, SIGINT);
        sigaddset(&ends, SIGTERM);
        // Has to come before the server is made, because threads inherit the mask of the thread
        // that starts them. sigwait needs the signals blocked too; otherwise they would end the
        // process without running the destructor.
        pthread_sigmask(SIG_BLOCK, &ends, nullptr);

        const Base::Json game =
            Base::Json::Parse(Platform::Files::Read(options.content + "/GameConfiguration.json"))["server"];
        Server::GroveServer server(
            {options.folder, options.content, game["signingKey"].AsText(), PortOf(game["devHostUrl"].AsText())});
        server.SetListener(&Say);
        std::printf("https://%s, trusted with %s\n", server.Host().c_str(), server.AuthorityFile().c_str());
        std::fflush(stdout);
        int signal = 0;
        // Returning from here destroys server, which stops and joins its threads.
        sigwait(&ends, &signal);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "grove-server: %s\n", error.what());
        return 2;
    }
}
