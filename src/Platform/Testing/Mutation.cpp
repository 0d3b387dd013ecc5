#include "Mutation.h"

#include <QRandomGenerator>

namespace Testing {

static QByteArray Mutate(QByteArray input, QRandomGenerator& random) {
    const QByteArray numbers[] = {"-1", "0", "99999999999999999999", "1e308", "nan", "9223372036854775807"};
    auto place = [&] { return qsizetype(random.bounded(quint64(input.size() + 1))); };
    for (int changes = random.bounded(1, 6); changes > 0; --changes) {
        const qsizetype at = place();
        const qsizetype length = random.bounded(1, 40);
        switch (random.bounded(7)) {
        case 0: input.insert(at, char(random.bounded(256))); break;
        case 1: input.replace(at, 1, QByteArray(1, char(random.bounded(256)))); break;
        case 2: input.remove(at, length); break;
        case 3: input.insert(at, input.mid(place(), length)); break;
        case 4: input.insert(at, numbers[random.bounded(int(std::size(numbers)))]); break;
        case 5: input.truncate(at); break;
        default: { // a number becomes another
            qsizetype start = at;
            while (start < input.size() && !std::isdigit(uchar(input[start])))
                ++start;
            qsizetype end = start;
            while (end < input.size() && std::isdigit(uchar(input[end])))
                ++end;
            input.replace(start, end - start, numbers[random.bounded(int(std::size(numbers)))]);
            break;
        }
        }
    }
    return input;
}

void ForEachMutation(const QByteArray& sound, const std::function<void(const QByteArray& damaged)>& read) {
    constexpr int Few = 200;
    const int count =
        qEnvironmentVariableIsSet("MUTATIONS") ? qEnvironmentVariableIntValue("MUTATIONS") : Few;
    QRandomGenerator random(4711);
    for (int i = 0; i < count; ++i)
        read(Mutate(sound, random));
}

} // namespace Testing
