#pragma once

#include <vector>

#include "ui/lists/ListProvider.h"
#include "ui/lists/ListRenderer.h"
#include "ui/lists/Scroller.h"

namespace brinvale {

/// Shows any number of items with a few rows. Each position holds a row of one page; a list that scrolls fluently has
/// the rows of the following page as well. The rows stay on their page: when it has gone by, the content jumps back by
/// a page, and the rows get the next items.
///
///     _list->setControlSignal(_rowSignal);
///     _list->setControlClass(rowOf<FleetRow>);
///     _list->setDataProvider(ListProvider::of(ships));
class ListControl : public Scroller {
public:
    static constexpr const char* LEFT = "left";
    static constexpr const char* RIGHT = "right";
    static constexpr const char* CENTER = "center";

    using Scroller::Scroller;
    void init() override;

    // Items

    const Ref<ListProvider>& dataProvider() const { return _dataProvider; }
    /// Shows these items where the list stands now, and refreshes every row.
    void setDataProvider(const Ref<ListProvider>& provider);
    /// Shows these items from that page on; from where the list stands for a page below 0. Nothing for the same
    /// provider.
    void updateProviderPage(const Ref<ListProvider>& provider, int page = -1);
    UISignal<>& onDataProviderChanged() { return _dataProviderChanged; }
    /// Gives the rows their items. Rows whose item is the same hear of it only when forced; with an index, only the row
    /// of that item does.
    void updateData(bool force = false, int index = ListProvider::ALL);
    /// Brings the item to the near edge, the far edge or the middle. In page mode, the beginning of its page.
    void scrollToItem(int index, int ms = 0, const std::string& align = LEFT);

    // Rows

    RowClass controlClass() const { return _controlClass; }
    void setControlClass(RowClass rowClass);
    /// The view of a row.
    const std::string& modelRenderer() const { return _modelRenderer; }
    void setModelRenderer(const std::string& model);
    /// Other rows with another view, made anew.
    ListControl& updateListNew(RowClass rowClass, const std::string& model);
    /// The places of one page. Without any, one row lies in the corner.
    const std::vector<Ref<Position>>& rendererPositions() const { return _givenPositions; }
    void setRendererPositions(const std::vector<Ref<Position>>& positions);
    /// Whether a page leaves out the places that begin beyond the list's right edge, so that paging skips no item.
    bool fitPage() const { return _fitPage; }
    void setFitPage(bool fit);
    /// What rows and window tell each other. The list ends it with itself.
    const Ref<ListSignal>& controlSignal() const { return _controlSignal; }
    void setControlSignal(const Ref<ListSignal>& signal);
    /// What all rows share.
    const Value& rendererContext() const { return _rendererContext; }
    void setRendererContext(const Value& context);
    const std::vector<Ref<ListRenderer>>& rendererPool() const { return _rendererPool; }

    // Pages

    int itemsPerPage() const { return std::max(static_cast<int>(_rendererPositions.size()), 1); }
    bool doubleRenderers() const { return scrollMode() == FLUENT; }
    /// Whether the list ends with its last row and not with the end of its last page.
    bool cropLastPage() const { return _cropLastPage; }
    void setCropLastPage(bool crop);
    /// The extent of the rows on the last page, and on any one page.
    double lastPageSize() const;
    double listSize() const;

    int page() const override;
    int lastPage() const override;
    /// 0 takes the extent of the rows.
    int pageWidth() const override { return Scroller::pageWidth() ? Scroller::pageWidth() : _measuredPageWidth; }
    void setPageWidth(int width) override;
    int pageHeight() const override { return Scroller::pageHeight() ? Scroller::pageHeight() : _measuredPageHeight; }
    void setPageHeight(int height) override;
    void setScrollMode(const std::string& mode) override;
    void setOrientation(const std::string& orientation) override;
    /// Refused.
    void setMaxScrollPosition(int position) override;
    void setNativeWidth(double width) override;
    void setNativeHeight(double height) override;

    const ClassTable& type() const override { return classTable(); }
    static const ClassTable& classTable();

protected:
    void onDispose() override;
    void watchChild(IBaseControl&) override {}
    void unwatchChild(IBaseControl&) override {}
    void calculateMaxScrollPosition() override;
    int automaticWheelSteps() const override { return doubleRenderers() ? 1 : itemsPerPage(); }
    void onScrolled(bool toAnotherPage) override;
    void placeContent() override;

private:
    int neededRenderers() const { return itemsPerPage() * (doubleRenderers() ? 2 : 1); }
    void updatePositions();
    void updateNeededRenderers();
    void createRenderer();
    Ref<Position> positionOf(int slot) const;
    void calculatePageSize();
    void passListProperties();
    void bindSlot(int slot, int index, bool force);
    int firstIndex() const;
    /// The end of a cropped list in page mode: its last page begins within the one before.
    bool isAtCroppedEnd(double position) const;
    double shiftAt(double position) const;
    double extentOf(int slots, double (ListRenderer::*edge)() const) const;
    void onItemsChanged(int index) { updateData(true, index); }
    template <class Change>
    void eachRenderer(const Change& change);

    Ref<ListProvider> _dataProvider;
    UISignal0 _dataProviderChanged;
    std::vector<Ref<ListRenderer>> _rendererPool;
    std::vector<Ref<Position>> _givenPositions;
    std::vector<Ref<Position>> _rendererPositions;  ///< those that a page has
    RowClass _controlClass = nullptr;
    std::string _modelRenderer;
    Ref<ListSignal> _controlSignal;
    Value _rendererContext;
    bool _cropLastPage = false;
    bool _fitPage = false;
    int _measuredPageWidth = 1, _measuredPageHeight = 1;
    double _laidOutPageSize = 0, _pitch = 0;  // as they were when the scroll position was last fitted to them
    int _formerEnd = -1;                      // where the list stood at its end when it grew
};

}  // namespace brinvale
