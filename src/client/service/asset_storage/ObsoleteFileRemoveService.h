#pragma once

#include <string>
#include <vector>

#include "base/Object.h"

namespace brinvale {

/// Deletes the saved downloads that the file list no longer names: a while after the start, one a second, and not while
/// the game is in the background. The folder is listed once a process; after a restart the next service goes on.
class ObsoleteFileRemoveService : public Object {
public:
    static constexpr int OBSOLETE_FILES_REMOVE_DELAY = 180;  ///< seconds
    static constexpr int FILE_DELETE_DELAY = 1000;           ///< milliseconds

    void init() override;

protected:
    void onDispose() override;

private:
    void start();
    void listFolder();
    void onListed(const std::vector<std::string>& names, double seconds);
    void scheduleDeletion();
    void deleteNext();

    int _timer = 0;
};

}  // namespace brinvale
