#pragma once

#include <optional>
#include <string>

#include "client/service/app/IAppService.h"
#include "client/ui/BaseViewController.h"
#include "platform/WebView.h"

namespace brinvale {

class UIControl;

/// The server's page of news, in a web view over the window, or in the browser where the device has none. The page
/// speaks by the addresses that it goes to: one with "updateNewsCount" tells how many news are unread, one with "close"
/// closes the window, and any other is for the browser.
class NewsWindow : public ViewController<NewsWindowData> {
public:
    /// The count that an address tells; nothing for one that isn't about it.
    static std::optional<int> newsCountIn(std::string_view address);

    void init() override;
    void stop() override;

private:
    void setData(const NewsWindowData& data) override;
    void openPage(const std::string& address);
    void onComplete();
    void onLocationChanging(WebView::Navigation& navigation);
    void onError(const Error& error);
    void closeWebView();

    Component<UIControl> _grpNewsPlaceholder;
    Ref<WebView> _webView;
};

}  // namespace brinvale
