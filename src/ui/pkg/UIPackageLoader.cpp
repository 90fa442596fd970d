/*
 * Turns a zip archive into a filled package, in stages: readArchive() files the entries and sets
 * pictures aside, decodeNext() and onDecoded() take turns until every picture is decoded, and
 * finish() makes the textures and reports success. A failure at any stage goes through fail().
 * Both outcomes call end(), which drops the archive and the callbacks, so an empty _archive also
 * tells late decoders that the load is over. Until then the archive must stay, because the atlas
 * descriptions are read from it only when textures are made.
 */
#include "ui/pkg/UIPackageLoader.h"

#include <algorithm>

#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "platform/Limits.h"
#include "platform/Platform.h"
#include "platform/Xml.h"
#include "ui/base/UIFramework.h"
#include "ui/pkg/UIPackage.h"
#include "ui/utils/StringUtils.h"

namespace brinvale {

using StringUtils::endsWith;

namespace {

constexpr int ARCHIVE_ERROR = 9111;

bool equalsIgnoringCase(std::string_view a, std::string_view b) { return lowerCase(a) == lowerCase(b); }

}  // namespace

UIPackageLoader::UIPackageLoader(UIFramework& framework) : _framework(refOf(&framework)) {}

void UIPackageLoader::load(Bytes archive, Ref<UIPackage> package, Callback<> onSuccess,
                           Callback<const UIError&> onFailure) {
    _onSuccess = std::move(onSuccess);
    _onFailure = std::move(onFailure);
    // Must be noted before the next line moves the package away. Only a package made here is
    // disposed of on failure; one that was passed in keeps what has been added so far.
    _ownsPackage = !package;
    _package = package ? std::move(package) : make<UIPackage>();
    try {
        _archive.emplace(std::move(archive), "UI package");
        readArchive(*_archive);
    } catch (const std::exception& error) {
        return fail(UIError(std::string("Failed to read ZIP: ") + error.what(), ARCHIVE_ERROR));
    }
    decodeNext();
}

void UIPackageLoader::readArchive(const ZipArchive& archive) {
    for (int i = 0; i < archive.count(); ++i) {
        const std::string& path = archive.name(i);
        // Of two entries with one path, the later one counts.
        if (archive.isFolder(i) || archive.find(path) != i) continue;
        // Counted by the size the archive states, before the entry is unpacked, so that an entry
        // over the limit is refused without unpacking it.
        countUnpacked(archive.size(i), path);

        const bool isTexture = path.starts_with("texture");
        if (isTexture && endsWith(path, "xml")) {
            // Only the path is kept, as the parts can't be fitted before the size of the decoded
            // picture is known.
            _descriptions.push_back(path);
        } else if (isTexture) {
            Bytes picture = archive.content(i);
            // Four bytes a pixel, on top of the file itself: a picture of 1000 by 1000 adds
            // 4,000,000.
            countUnpacked(4 * Images::pixelCount(picture), path);
            _waiting.push_back({path, std::move(picture)});
        } else {
            processFile(path, archive.content(i));
        }
    }
}

/// Files and pixels have one limit together, which is held before the first picture is decoded.
void UIPackageLoader::countUnpacked(std::int64_t bytes, const std::string& path) {
    _unpacked += bytes;
    // load() catches this and reports it as a failed archive.
    if (_unpacked > static_cast<std::int64_t>(limits::FILE_BYTES))
        throw UIError("With " + path + " it unpacks to more than " +
                      std::to_string(limits::FILE_BYTES / limits::MEBIBYTE) + " MiB");
}

// The first match wins, and what matches nothing is kept as a raw file.
void UIPackageLoader::processFile(const std::string& path, Bytes bytes) {
    const bool isText = endsWith(path, ".txt") || endsWith(path, ".xml");
    if (path.starts_with("model") && isText) return _package->addModelFile(path, std::move(bytes));
    if (path.starts_with("style") && isText) return _package->addStyles(path, std::move(bytes));
    if (path.starts_with("animation") && endsWith(path, ".xml")) return _package->addAnimation(path, std::move(bytes));
    if (path.starts_with("font") && endsWith(path, ".fnt")) {
        // Filed before addFont() is called, so that an override can already get the bytes from the
        // package by this path.
        _package->addFontData(path, std::move(bytes));
        return addFont(path);
    }
    if (path.starts_with("animation/spine/") && endsWith(path, ".json"))
        return _package->addSpineAnimation(path, bytes);
    if (equalsIgnoringCase(path, "metadata/config.xml")) return _package->addConfig(path, std::move(bytes));
    if (equalsIgnoringCase(path, "metadata/propertyMap.json")) return _package->addPropertyMap(path, std::move(bytes));
    _package->addRawFile(path, std::move(bytes));
}

void UIPackageLoader::decodeNext() {
    // Of 12 pictures, 10 start at once, and each of the first two that are done lets one more
    // start. The last one done finds nothing waiting and nothing being decoded, which leads to
    // finish().
    while (!_waiting.empty() && _decoding < PARALLEL_LOADERS) {
        auto [path, bytes] = std::move(_waiting.back());
        _waiting.pop_back();
        ++_decoding;
        auto decoded = platform().images().decode(std::move(bytes), path);
        decoded.then(on(this, path, [this, path](const Ref<Bitmap>& bitmap) { onDecoded(path, bitmap); }));
        decoded.failed(on(this, path, [this](const Error& error) {
            fail(UIError("UI Texture loading failed: " + error.message()));
        }));
    }
    if (_decoding == 0) finish();
}

void UIPackageLoader::onDecoded(const std::string& path, const Ref<Bitmap>& bitmap) {
    if (!_archive) return;  // it has failed with another picture
    --_decoding;
    _decoded.push_back({path, bitmap});
    decodeNext();
}

void UIPackageLoader::finish() {
    if (const int wait = delay()) {
        log.info("Device not ready, try later: {0}", {_decoded.size()});
        // finish() then asks for the delay again. The timer is remembered so that end() can cancel
        // it.
        _timer = platform().timers().after(wait, on<&UIPackageLoader::finish>(this));
        return;
    }
    try {
        createTextures();
    } catch (const std::exception& error) {
        return fail(UIError(std::string("UI Texture loading failed: ") + error.what()));
    }
    // Copied because end() clears the member. The load is already wound up when the callback runs,
    // and _package stays for loadedPackage().
    const Callback<> succeeded = _onSuccess;
    end();
    succeeded();
}

void UIPackageLoader::createTextures() {
    for (; !_decoded.empty(); _decoded.pop_back()) {
        const auto [path, bitmap] = _decoded.back();
        const std::string name(UIPackage::shortNameFromFile(path));
        // A picture and its description belong together when they differ only in the extension:
        // "texture/ui/3_buttons.png" and "texture/ui/3_buttons.xml" are both "ui/3_buttons".
        const auto description =
            std::find_if(_descriptions.begin(), _descriptions.end(),
                         [&](const std::string& atlas) { return UIPackage::shortNameFromFile(atlas) == name; });
        if (description == _descriptions.end()) {
            _package->addTexture(name, _framework->textureFrom(bitmap));
        } else {
            parseTextureAtlas(bitmap, name, readAtlas(*description, *bitmap));
            // Erased only after readAtlas() has used the path that the iterator points to. Each
            // description thus serves one picture.
            _descriptions.erase(description);
        }
    }
}

void UIPackageLoader::parseTextureAtlas(const Ref<Bitmap>&, const std::string&, const std::vector<AtlasPart>&) {}

std::vector<UIPackageLoader::AtlasPart> UIPackageLoader::readAtlas(const std::string& path, const Bitmap& atlas) const {
    std::vector<AtlasPart> parts;
    const XmlDocument document = XmlDocument::parse(asText(_archive->content(path)), path);
    for (const XmlNode node : document.children()) {
        const auto number = [&](const char* attribute) { return parseLeadingReal(node.attribute(attribute)); };
        AtlasPart part{std::string(node.attribute("name")),
                       number("x"),
                       number("y"),
                       number("width"),
                       number("height"),
                       std::nullopt};
        // Cut to the picture: in an atlas 256 wide, a part at 200 with a width of 100 keeps 56.
        // One at 300 gets -44 and is refused below.
        part.width = std::min(part.width, atlas.width() - part.x);
        part.height = std::min(part.height, atlas.height() - part.y);
        // Written so that not-a-number is refused, too.
        if (!(part.x >= 0 && part.y >= 0 && part.width > 0 && part.height > 0)) {
            log.warn("{0}: \"{1}\" lies outside of its picture and is left out", {path, part.name});
            continue;
        }
        const AtlasPart::Frame frame{number("frameX"), number("frameY"), number("frameWidth"), number("frameHeight")};
        // Without a usable frame size the part has no frame; not-a-number fails the comparison as
        // well.
        if (frame.width > 0 && frame.height > 0) part.frame = frame;
        parts.push_back(std::move(part));
    }
    return parts;
}

std::optional<int> UIPackageLoader::atlasNumber(const std::string& name) {
    const std::size_t underscore = name.find('_');
    // "3_buttons" gives 3, while "buttons" and "_3" give none. The cast is needed because
    // isdigit() is undefined for negative characters.
    const bool hasNumber =
        underscore != std::string::npos && underscore > 0 && std::isdigit(static_cast<unsigned char>(name[0]));
    return hasNumber ? std::optional(parseLeadingInt(name)) : std::nullopt;
}

void UIPackageLoader::fail(const UIError& error) {
    // A zip that can't be opened leaves _archive empty while _onFailure is still set, and that has
    // to be reported. After end() both are empty, so when several pictures fail, only the first is
    // reported.
    if (!_archive && !_onFailure) return;
    const Callback<const UIError&> failed = _onFailure;
    const Ref<UIPackage> package = _ownsPackage ? _package : nullptr;
    end();
    _package = nullptr;
    if (package) package->dispose();
    failed(error);
}

// Decoding that is under way isn't stopped here; onDecoded() and fail() ignore what still arrives.
void UIPackageLoader::end() {
    platform().timers().cancel(_timer);
    _archive.reset();
    _onSuccess = nullptr;
    _onFailure = nullptr;
    _waiting.clear();
    _decoded.clear();
}

void UIPackageLoader::onDispose() {
    end();
    Object::onDispose();
}

}  // namespace brinvale
