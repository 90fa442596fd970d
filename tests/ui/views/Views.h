#pragma once

#include <zip.h>

#include <string>
#include <utility>
#include <vector>

#include "ui/Headless.h"
#include "ui/UIFactory.h"
#include "ui/pkg/UIPackage.h"
#include "ui/utils/LocalizationUtil.h"

namespace brinvale::headless {

using Files = std::vector<std::pair<std::string, std::string>>;

/// A zip archive of these files.
inline Bytes archive(const Files& files) {
    zip_source_t* memory = zip_source_buffer_create(nullptr, 0, 0, nullptr);
    zip_source_keep(memory);
    zip_t* zip = zip_open_from_source(memory, ZIP_TRUNCATE, nullptr);
    for (const auto& [path, content] : files)
        zip_file_add(zip, path.c_str(), zip_source_buffer(zip, content.data(), content.size(), 0), ZIP_FL_OVERWRITE);
    zip_close(zip);
    zip_stat_t about;
    zip_source_stat(memory, &about);
    Bytes bytes(about.size);
    zip_source_open(memory);
    zip_source_read(memory, bytes.data(), bytes.size());
    zip_source_close(memory);
    zip_source_free(memory);
    return bytes;
}

/// A picture of one colour as a PNG file.
inline std::string png(int width, int height, std::uint32_t argb = 0xFFFFFFFF) {
    return std::string(asText(Images::toPng(make<Bitmap>(width, height, argb)->pixels())));
}

/// Every key's text is the key in small brackets.
struct KeysAsTexts : UIDataProvider {
    std::string getValue(const std::string& key, const std::vector<Value>& values) const override {
        return replaceSpecials("<" + key + ">", values);
    }
};

/// A screen with a view factory, and packages made of texts.
class Views {
public:
    ~Views() { factory->dispose(); }

    /// Loads the files, with the property map of all classes. Answers the error, or "".
    std::string load(Files files) {
        auto classes = screen->classMap();
        for (const char* name : {"Array", "Object"}) classes.set(name, nullptr);
        files.emplace_back("metadata/propertyMap.json", ClassPropertyMap::of(classes).serialize());
        return loadBytes(archive(files));
    }
    std::string loadBytes(Bytes package) {
        std::string result = "nothing was told";
        factory->initHandlers(unowned([&](UIFactory&) { result = ""; }),
                              unowned([&](const UIError& error) { result = error.message(); }));
        factory->initialize(std::move(package), std::make_shared<KeysAsTexts>(), screen.framework);
        for (int i = 0; i < 100 && result == "nothing was told"; ++i) screen.machine.advance(0);
        return result;
    }

    /// The view of one description.
    Ref<View> view(const std::string& description, Files files = {}) {
        files.emplace_back("model/it.txt", description);
        if (const std::string error = load(files); !error.empty()) throw UIError(error);
        factory->clearDescriptorCache();
        return factory->buildView("it");
    }

    Screen screen;
    Ref<UIFactory> factory = make<UIFactory>();
};

template <class T>
Ref<T> component(const Ref<View>& view, const char* id) {
    return view->componentsMap()->itemFor<T>(id);
}

}  // namespace brinvale::headless
