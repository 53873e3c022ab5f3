/*
 * Checks the storages from the outside: texts and encrypted texts kept in the preferences, whole
 * files, and the cloud with its waiting handlers. Results arrive through callbacks, which the
 * fixture turns into short texts to compare. Errors that are only logged are counted as faults,
 * and taking them clears the list for the end of the test.
 */
#include "core/CoreFixture.h"
#include "core/storage/Aes.h"
#include "core/storage/Cloud.h"
#include "core/storage/PlayerPrefsStorage.h"
#include "core/storage/UniversalFile.h"
#include "platform/files/Preferences.h"
#include "platform/files/TemporaryFolder.h"

using namespace Quillmont;
using namespace Quillmont::Core;
using Platform::Preferences;

namespace {

const Aes::AesConfig CONFIG{"0123456789ABCDEF0123456789ABCDEF", std::string("\1\2\3\4\5\6\7\x08", 8), 4};

struct Record final : ISerializableData {
    std::string Serialize() const override { return "{\"coins\":5}"; }
};

} // namespace

class StorageTest : public CoreTest {
protected:
    // Keeps an empty text, "data ", apart from a missing one, "data none".
    std::string Describe(const ReadResult& result) {
        return result.IsSuccess ? "data " + result.Data.value_or("none") : "error " + result.Error;
    }
    // The callback writes to a local variable, so this only suits storages that answer before the
    // load returns. Otherwise the result stays "nothing".
    std::string Load(IStorage& storage, const std::string& key, bool secure, const std::string& user = {}) {
        std::string heard = "nothing";
        const OnRead note = [&](const ReadResult& result) { heard = Describe(result); };
        if (secure) storage.LoadSecure(key, note, user);
        else storage.Load(key, note, user);
        return heard;
    }
    Platform::TemporaryFolder folder;
    PlayerPrefsStorage storage{std::make_unique<Aes>(CONFIG)};
};

TEST_F(StorageTest, TextsGoUnderTheKeyOfTheirUser) {
    storage.Save("Settings", "a", "42");
    storage.Save("Settings", Record());
    // The user is put behind the key, so "Settings" of user "42" lies apart from the plain
    // "Settings" saved after it.
    EXPECT_EQ(Preferences::GetText("Settings42"), "a");
    EXPECT_EQ(Load(storage, "Settings", false), "data {\"coins\":5}");
    EXPECT_EQ(Load(storage, "Missing", false), "data none");
    // A plain read of a missing key succeeds without a value, but a secure read has nothing to
    // decrypt and fails.
    EXPECT_EQ(Load(storage, "Missing", true), "error PlayerPrefsStorage -> LoadSecure: can't decrypt: null");
}

TEST_F(StorageTest, SecureTextsComeBackOnlyWithTheirPassword) {
    storage.SaveSecure("PlayerData", Record());
    const std::string stored = Preferences::GetText("PlayerData");
    EXPECT_EQ(stored.find("coins"), std::string::npos);
    // A second Aes with the same configuration must give the very same text, so nothing random may
    // enter the encryption.
    EXPECT_EQ(Aes(CONFIG).Encrypt("{\"coins\":5}"), stored);
    // 16 bytes fill one block, so the padding adds a whole second one. 32 bytes written as Base64
    // take 44 characters.
    EXPECT_EQ(Aes(CONFIG).Encrypt(std::string(16, 'x')).size(), 44u);
    EXPECT_EQ(Load(storage, "PlayerData", true), "data {\"coins\":5}");

    PlayerPrefsStorage other(std::make_unique<Aes>(Aes::AesConfig{"another", CONFIG.salt, 4}));
    EXPECT_EQ(Load(other, "PlayerData", true), "error PlayerPrefsStorage -> LoadSecure: can't decrypt: " + stored);
    storage.Remove("PlayerData");
    // After Remove the message ends in an empty text, while a key that was never saved is reported
    // as null.
    EXPECT_EQ(Load(storage, "PlayerData", true), "error PlayerPrefsStorage -> LoadSecure: can't decrypt: ");

    PlayerPrefsStorage open(nullptr);
    // Without a crypter nothing may be stored, not even the plain text.
    open.SaveSecure("x", "secret");
    EXPECT_FALSE(Preferences::Has("x"));
    EXPECT_EQ(Load(open, "x", true), "error Can't load secure, ICrypter is null");
    EXPECT_EQ(TakeFaults().size(), 2u);
}

TEST_F(StorageTest, FailedSavesAreLogged) {
    Preferences::SetText("a", "b");
    // This turns preferences.json into a folder with something in it, so no file can be written
    // under that name.
    Platform::Files::CreateFolder(folder.Path() + "/preferences.json/in the way");
    storage.Save("a", "b");
    // The fault does not come with the call to Save, so frames are run until it shows, with a
    // limit that ends the test if it never does.
    for (int i = 0; i < 1000 && FaultCount() == 0; ++i) {
        Frames(1);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(TakeFaults().size(), 1u);
}

TEST_F(StorageTest, WholeFilesAndTheirFaults) {
    const std::string path = folder.Path() + "/cache/level.json";
    EXPECT_TRUE(UniversalFile::Save(path, "old"));
    EXPECT_EQ(UniversalFile::LoadText(path), "old");
    EXPECT_EQ(UniversalFile::LoadText(path + "x"), "");
    // The path names a file, so no folder can be made there. Reading the missing file above and
    // this save log one fault together.
    EXPECT_FALSE(UniversalFile::Save(path + "/below a file", "x"));
    EXPECT_EQ(TakeFaults().size(), 1u);
    int full = 0;
    const auto listening = UniversalFile::OnDiskFull().Subscribe([&] { ++full; });
    UniversalFile::NotifyDiskFull();
    EXPECT_EQ(full, 1);
}

TEST_F(StorageTest, TheCloudStandInAnswersAtOnce) {
    EditorCloud cloud;
    std::string heard;
    cloud.Load("save", [&](const ReadResult& result) { heard += Describe(result); });
    EXPECT_EQ(heard, "data ");

    // Answers only when the test says so, which leaves a handler waiting in between.
    struct Slow final : BaseCloud {
        void Save(const std::string&, const std::string&) override {}
        void Load(const std::string& name, const OnRead& onDone) override { AddHandler(name, onDone); }
        void Remove(const std::string&) override {}
        void Answer(const std::string& key) { NotifySuccess(key, "late"); }
    } slow;
    heard.clear();
    // The second load finds the key taken and gets its error at once, while the first keeps
    // waiting and receives the answer. That uses up the handler, so the second answer is only
    // logged.
    for (int i = 0; i < 2; ++i) slow.Load("save", [&](const ReadResult& result) { heard += Describe(result) + "; "; });
    slow.Answer("save");
    slow.Answer("save");
    EXPECT_EQ(heard, "error BaseCloud -> AddHandler: key save already exists!; data late; ");
    EXPECT_EQ(TakeFaults(), std::vector<std::string>{"BaseCloud -> NotifySuccess: handler not found for key: save"});
}
