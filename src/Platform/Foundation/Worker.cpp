#include "Worker.h"

namespace Foundation {

QThreadPool& Workers() {
    static auto* workers = new QThreadPool; // never destroyed: that would wait for those that never end
    return *workers;
}

} // namespace Foundation
