#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/Callback.h"
#include "platform/Bitmap.h"
#include "platform/Zip.h"
#include "ui/base/UIError.h"

namespace brinvale {

class UIFramework;
class UIPackage;

/// Reads the zip archive of a UI package: files every entry by its path, decodes the pictures beside the loop, and
/// turns them into textures of the back-end. Made by the framework, for one load.
class UIPackageLoader : public Object {
public:
    /// Pictures that are decoded at the same time.
    static constexpr std::size_t PARALLEL_LOADERS = 10;

    explicit UIPackageLoader(UIFramework& framework);

    /// Calls one of the two, once; at once when there are no pictures to wait for. The archive's files are added to the
    /// package, or to a new one. After dispose(), neither is called.
    void load(Bytes archive, Ref<UIPackage> package, Callback<> onSuccess, Callback<const UIError&> onFailure);
    const Ref<UIPackage>& loadedPackage() const { return _package; }

    /// The number in front of an atlas's name, "3_buttons", tells its place in the drawing order.
    static std::optional<int> atlasNumber(const std::string& name);

protected:
    // What a back-end does in its own way.

    /// A picture of an atlas, by its pixels.
    struct AtlasPart {
        std::string name;
        double x, y, width, height;
        struct Frame {
            double x, y, width, height;
        };
        /// The untrimmed picture, from the part's corner.
        std::optional<Frame> frame;
    };
    /// Files the parts of an atlas as textures. This base cuts nothing.
    virtual void parseTextureAtlas(const Ref<Bitmap>& atlas, const std::string& name,
                                   const std::vector<AtlasPart>& parts);
    /// A font that the archive holds.
    virtual void addFont(const std::string& /*path*/) {}
    /// The milliseconds to wait before textures can be made; 0 when they can be made now.
    virtual int delay() const { return 0; }
    /// All pictures have been decoded.
    virtual void createTextures();

    UIFramework& framework() const { return *_framework; }
    UIPackage& package() const { return *_package; }

    void onDispose() override;

private:
    struct PackedPicture {
        std::string path;
        Bytes bytes;
    };
    struct Picture {
        std::string path;
        Ref<Bitmap> bitmap;
    };

    void readArchive(const ZipArchive& archive);
    void countUnpacked(std::int64_t bytes, const std::string& path);
    void processFile(const std::string& path, Bytes bytes);
    std::vector<AtlasPart> readAtlas(const std::string& path, const Bitmap& atlas) const;
    void decodeNext();
    void onDecoded(const std::string& path, const Ref<Bitmap>& bitmap);
    void fail(const UIError& error);
    void finish();
    void end();

    Ref<UIFramework> _framework;
    Ref<UIPackage> _package;
    bool _ownsPackage = false;
    std::optional<ZipArchive> _archive;
    Callback<> _onSuccess;
    Callback<const UIError&> _onFailure;
    std::vector<std::string> _descriptions;  // of atlases
    std::vector<PackedPicture> _waiting;     // to be decoded
    std::int64_t _unpacked = 0;
    std::size_t _decoding = 0;
    std::vector<Picture> _decoded;
    int _timer = 0;
};

}  // namespace brinvale
