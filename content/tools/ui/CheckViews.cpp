/*
 * Tries out a package of views without a screen and writes the list of classes and properties that
 * views may use. checkViews loads the package with a real factory on a headless stage, then builds
 * each view and walks it through its states, once for each language it tries. Faults come in three
 * ways, all into one list: the error handler, exceptions from building, and log entries caught by
 * Remarks. The classes at the top stand in for what a running game would supply.
 */
#include "CheckViews.h"

#include <set>

#include "base/Log.h"
#include "ui/Headless.h"
#include "ui/UIFactory.h"
#include "ui/controls/Button.h"
#include "ui/pkg/UIPackage.h"
#include "ui/pkg/UIPackageLoader.h"

namespace brinvale::tools {

namespace {

/// Knows the names and sizes of an atlas's pictures; nobody will see them.
class NamesLoader : public UIPackageLoader {
public:
    using UIPackageLoader::UIPackageLoader;

protected:
    // The bitmap is left aside: a texture is registered for each part with just its name and size.
    void parseTextureAtlas(const Ref<Bitmap>&, const std::string&, const std::vector<AtlasPart>& parts) override {
        for (const AtlasPart& part : parts)
            package().addTexture(part.name, make<headless::Texture>(part.name, part.width, part.height));
    }
};

class Framework : public headless::Framework {
public:
    using headless::Framework::Framework;
    // This is how NamesLoader gets into the factory, which is handed only the framework.
    Ref<UIPackageLoader> newPackageLoader() override { return make<NamesLoader>(*this); }
};

/// The game's own control of that name, as far as a view can tell.
class Lighthouse : public Button {
public:
    using Button::Button;
    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable() {
        static const ClassTable table = ClassTable::of<Lighthouse>("Lighthouse", Button::classTable())
                                            .writeOnly("lighthouse", "UITexture", &Lighthouse::take)
                                            .writeOnly("lightPending", "UITexture", &Lighthouse::take)
                                            .writeOnly("lightArriving", "UITexture", &Lighthouse::take)
                                            .creatable(madeWithFactory<Lighthouse>);
        return table;
    }

private:
    // Three properties share this setter, which drops the value. A view may set them and the type
    // is still declared, but nothing is kept.
    void take(const Ref<UITexture>&) {}
};

// Keeps a reference to the caller's map, so the map has to outlive the factory that holds this
// provider. A missing key throws instead of giving an empty text, so that it becomes a fault.
class Texts : public UIDataProvider {
public:
    explicit Texts(const std::map<std::string, std::string>& texts) : _texts(texts) {}
    std::string getValue(const std::string& key, const std::vector<Value>&) const override {
        const auto text = _texts.find(key);
        if (text == _texts.end()) throw UIError("There is no text for " + key);
        return text->second;
    }

private:
    const std::map<std::string, std::string>& _texts;
};

/// What those who read descriptions remark on is a fault in our own views, however small it is to them.
class Remarks : public LogTarget {
public:
    explicit Remarks(std::vector<std::string>& faults) : _faults(faults) {}
    void log(const LogEntry& entry) override {
        // Entries from these three count at any level, those from others only at WARN and the
        // levels whose value is below it.
        static const std::set<std::string_view> READERS = {"ParsingContext", "UISerializer", "InstantiateContext"};
        if (entry.level <= LogLevel::WARN || READERS.contains(entry.shortName)) _faults.push_back(entry.text());
    }

private:
    std::vector<std::string>& _faults;
};

}  // namespace

std::string propertyMap() {
    TestPlatform machine;
    const auto framework = make<Framework>(make<headless::Stage>(1440, 1080));
    auto classes = framework->classMap();
    // These two names are added by hand, with no class table behind them, before the map is
    // written.
    for (const char* name : {"Array", "Object"}) classes.set(name, nullptr);
    framework->dispose();
    return ClassPropertyMap::of(classes).serialize();
}

std::vector<std::string> checkViews(const std::string& package, const std::map<std::string, std::string>& texts) {
    std::vector<std::string> faults;
    TestPlatform machine;
    // From here on log entries land in the same list as the errors. Remarks holds a reference to
    // it, so the targets are emptied again before the list is returned.
    Logging::setTargets({std::make_shared<Remarks>(faults)});
    const auto factory = make<UIFactory>();
    bool isDone = false;
    // The handlers are in place before initialize() starts. Both have to set isDone, since the
    // loop that waits for the factory ends in no other way.
    factory->initHandlers(unowned([&](UIFactory&) { isDone = true; }), unowned([&](const UIError& error) {
                              isDone = true;
                              faults.push_back(error.message());
                          }));
    factory->initialize(toBytes(package), std::make_shared<Texts>(texts),
                        make<Framework>(make<headless::Stage>(1440, 1080)));
    while (!isDone) machine.advance(0);
    if (factory->isReady()) factory->replaceClass("Lighthouse", Lighthouse::classTable());

    // German has style sheets of its own.
    for (const char* language : {"EN", "DE"}) {
        // A fault from loading, or from the language before, ends the checks here, so the same
        // fault isn't told once for each language.
        if (!factory->isReady() || !faults.empty()) break;
        factory->setVariable("loca", language);
        // Descriptors made under the previous language mustn't serve for this one, so the cache is
        // emptied after the variable has changed.
        factory->clearDescriptorCache();
        for (const std::string& name : factory->uiPackage()->models()) {
            try {
                const auto view = factory->buildView(name);
                for (const std::string& state : view->states()) view->setCurrentState(state);
                view->dispose();
            } catch (const Error& error) {
                // An exception ends the turn of this view only; the others are still built, so one
                // run can tell of several broken views.
                faults.push_back(error.message());
            }
        }
    }
    // The targets are still set at this point, so remarks made while disposing count too.
    factory->dispose();
    Logging::setTargets({});
    return faults;
}

}  // namespace brinvale::tools
