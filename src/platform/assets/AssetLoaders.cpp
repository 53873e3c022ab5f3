/*
 * Turns the bytes of an asset into the asset, by a table with one row for each kind that can be
 * loaded. Prepare either decodes them into a finished asset or parses them as JSON; Finish hands
 * on the former and builds from the latter, with other assets at hand. Both look at the same row,
 * so Finish must get the kind that Prepare got.
 */
#include "platform/assets/AssetLoaders.h"
#include "base/Error.h"
#include "platform/animation/Animator.h"
#include "platform/animation/Timeline.h"
#include "platform/assets/DataAsset.h"
#include "platform/assets/PixelBytes.h"
#include "platform/audio/AudioClip.h"
#include "platform/draw/Material.h"
#include "platform/draw/RenderTexture.h"
#include "platform/draw/StoredTexture.h"
#include "platform/scene/EnumNames.h"
#include "platform/scene/Template.h"
#include "platform/text/Font.h"

namespace Quillmont::Platform {
namespace {

using Bytes = std::vector<std::uint8_t>;

// A row has at most one of the two functions: decode finishes the work in Prepare, build leaves it
// to Finish.
struct Loader {
    EAssetKind kind;
    /// Without one, the bytes are JSON.
    std::shared_ptr<Asset> (*decode)(const std::string& name, Bytes bytes);
    // Runs in Finish, so it may ask for other assets; decode gets no source to ask.
    std::shared_ptr<Asset> (*build)(const std::string& name, const Base::Json& json, IAssetSource& assets);
};

std::shared_ptr<Asset> DecodeTexture(const std::string& name, Bytes bytes) {
    return std::make_shared<StoredTexture>(name, PixelBytes::Unpack(std::move(bytes)));
}
std::shared_ptr<Asset> DecodeFont(const std::string& name, Bytes bytes) {
    return std::make_shared<Font>(name, std::move(bytes));
}

std::shared_ptr<Asset> DecodeAudio(const std::string& name, Bytes bytes) {
    return AudioClip::Parse(name, std::string(bytes.begin(), bytes.end()));
}

std::shared_ptr<Asset> BuildData(const std::string& name, const Base::Json& json, IAssetSource&) {
    return std::make_shared<DataAsset>(name, json);
}
// Gives each T a plain function that fits the table. T needs a static Parse whose result converts
// to a shared Asset.
template<class T>
std::shared_ptr<Asset> Build(const std::string& name, const Base::Json& json, IAssetSource& assets) {
    return T::Parse(name, json, assets);
}

constexpr Loader LOADERS[] = {
    {EAssetKind::Template, nullptr, Build<Template>},
    {EAssetKind::Atlas, nullptr, nullptr}, // its bundle does, since pages come later
    {EAssetKind::Texture, DecodeTexture, nullptr},
    {EAssetKind::Material, nullptr, Build<Material>},
    {EAssetKind::RenderTexture, nullptr, Build<RenderTexture>},
    {EAssetKind::Font, DecodeFont, nullptr},
    {EAssetKind::Clip, nullptr, Build<Clip>},
    {EAssetKind::AnimatorController, nullptr, Build<AnimatorController>},
    {EAssetKind::Timeline, nullptr, Build<Timeline>},
    {EAssetKind::AudioClip, DecodeAudio, nullptr},
    {EAssetKind::AudioDatabase, nullptr, Build<AudioDatabase>},
    {EAssetKind::Data, nullptr, BuildData},
};

const Loader& LoaderOf(EAssetKind kind) {
    for (const Loader& loader : LOADERS)
        if (loader.kind == kind) return loader;
    // Sprites, shaders and videos have no row and end here, in Prepare already, before their bytes
    // are touched.
    throw Base::Error("bundles cannot load a " + std::string(NameOf(kind)));
}

} // namespace

AssetLoaders::Prepared AssetLoaders::Prepare(EAssetKind kind, const std::string& name, Bytes bytes) {
    if (const auto decode = LoaderOf(kind).decode) return decode(name, std::move(bytes));
    // The length is passed along because the bytes have no closing zero.
    return Base::Json::Parse({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

std::shared_ptr<Asset> AssetLoaders::Finish(EAssetKind kind, const std::string& name, Prepared prepared,
                                            IAssetSource& assets) {
    // What was decoded is moved out as it is; neither the table nor the other assets are needed.
    if (auto* asset = std::get_if<std::shared_ptr<Asset>>(&prepared)) return std::move(*asset);
    // Needs JSON and a row with a build: an empty Prepared throws std::bad_variant_access, and an
    // atlas must not get here.
    return LoaderOf(kind).build(name, std::get<Base::Json>(prepared), assets);
}

} // namespace Quillmont::Platform
