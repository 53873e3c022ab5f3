#include "baker/Tray.h"
#include "baker/Files.h"
#include "baker/Parallel.h"
#include "base/Error.h"
#include "platform/assets/BundleFile.h"
#include <vector>

namespace Quillmont::Bake {

void Tray::Put(const std::string& bundle, const std::string& name, std::string_view bytes) {
    if (bundle.empty()) throw Base::Error(name + " belongs to no bundle");
    {
        const std::lock_guard guard(_lock);
        if (!_names[bundle].insert(name).second) throw Base::Error("two things are called " + name + " in " + bundle);
    }
    WriteFile(_output / "loose" / bundle / name, bytes);
}

void Tray::Pack() {
    std::vector<std::string> changed;
    for (const auto& [bundle, names] : _names) {
        const std::filesystem::path folder = _output / "loose" / bundle, file = FileOf(bundle);
        // A newer program may pack them in another way.
        bool isStale = !std::filesystem::exists(file) ||
                       std::filesystem::last_write_time("/proc/self/exe") > std::filesystem::last_write_time(file);
        for (const auto& entry : std::filesystem::directory_iterator(folder)) {
            if (!names.contains(entry.path().filename().string())) {
                std::filesystem::remove(entry.path());
                isStale = true;
            } else if (!isStale) {
                isStale = entry.last_write_time() > std::filesystem::last_write_time(file);
            }
        }
        if (isStale) changed.push_back(bundle);
    }
    std::filesystem::create_directories(_output / "bundles");
    Parallel(changed.size(), [&](std::size_t index) {
        const std::string& bundle = changed[index];
        Platform::BundleWriter writer;
        for (const std::string& name : _names.at(bundle)) {
            const std::string bytes = ReadFile(_output / "loose" / bundle / name);
            writer.Add(name, {reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()});
        }
        writer.Write(FileOf(bundle));
    });
}

} // namespace Quillmont::Bake
