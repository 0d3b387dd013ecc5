/*
 * Keeps a title's pictures as one flat list, where each entry is known by its purpose, its shape
 * in hundredths and the number of its source. Read flattens the JSON tree of purpose, shape and
 * source into that list, and Write builds the tree again. The Find methods search it with Seek and
 * fall back from one shape or source to another. Source numbers point into UsualSources and then
 * into otherSources_, so entries and names must be cleared and filled together.
 */
#include "KavoImages.h"

#include "Branches.h"

#include <cmath>

namespace Pryx::Logic {

namespace {
// In the order in which they stand in for each other.
const QString UsualSources[] = {"avatar", "collection", "default", "program", "season", "series"};
// There are 6 usual sources, numbered 0 to 5; the first name in otherSources_ is number 6.
constexpr int UsualSourceCount = int(std::size(UsualSources));
// Must differ from -1, which SourceOf gives for an unknown name. Otherwise an unknown source would
// match every picture.
constexpr int AnySource = -2;

// The only shapes tried when the caller accepts any, in this order.
constexpr int UsualShapes[] = {71, 100, 120, 133, 178, 200, 300, 391};
constexpr int LargestShape = 10'000;

constexpr char ShapeFlaw[] = "Exception deserializing image for unsupported aspect ratio ";
constexpr char SourceFlaw[] = "Exception deserializing image for unsupported source entity ";

// 1.778 becomes 178, so ratios that differ only slightly share a shape. 0 means unusable: it
// covers text that is no number, negative values and anything from 100.0 up. The upper limit also
// keeps the result within a short.
int HundredthsOf(double aspectRatio) {
    const double hundredths = std::round(aspectRatio * 100);
    return hundredths > 0 && hundredths < LargestShape ? int(hundredths) : 0;
}
} // namespace

bool AspectRatios::AreEqual(double left, double right) {
    return std::abs(left - right) < 0.001;
}

// Nothing is reset first, so a nested "default" object fills the same image, and later members
// overwrite earlier ones. A width of 0 or less counts as missing, and an unknown purpose leaves
// the old one.
void AssetImage::Read(const Json& json) {
    for (const Json& member : json.Members())
        if (IsNamed(member, u"default") && member.GetKind() == Json::Kind::Object)
            Read(member);
        else if (IsNamed(member, u"url") && member.IsText())
            Url = member.ToText();
        else if (IsNamed(member, u"masterWidth"))
            MasterWidth = member.ToInteger().value_or(0) > 0 ? member.ToInteger() : std::nullopt;
        else if (IsNamed(member, u"aspectRatio"))
            AspectRatio = member.ToDouble();
        else if (IsNamed(member, u"purpose"))
            if (const auto purpose = InfoOf<ImagePurpose>().Parse(member.ToText()))
                Purpose = ImagePurpose(*purpose);
}

Json AssetImage::Write() const {
    Json image = Json::Object();
    image.Add("url", Url);
    if (MasterWidth)
        image.Add("masterWidth", *MasterWidth);
    if (Purpose)
        image.Add("purpose", InfoOf<ImagePurpose>().Find(int(*Purpose))->Wire);
    if (AspectRatio > 0)
        image.Add("aspectRatio", AspectRatio);
    return image;
}

// ---- Looking up

int KavoImages::SourceOf(const QString& name) const {
    // Compares exactly, so ReadShape puts the usual names in lower case before it asks.
    const auto usual = std::ranges::find(UsualSources, name);
    if (usual != std::end(UsualSources))
        return int(usual - UsualSources);
    const qsizetype other = otherSources_.indexOf(name);
    return other < 0 ? -1 : UsualSourceCount + int(other);
}

// For any source the lowest number wins: "default" (2) comes before "series" (5), and both come
// before other names. A given source has at most one match, as ReadShape keeps no duplicates.
const KavoImages::Image* KavoImages::Seek(int purpose, int hundredths, int source) const {
    const Image* found = nullptr;
    for (const Image& image : images_)
        if (image.Purpose == purpose && image.Hundredths == hundredths)
            if (image.Source == source || (source == AnySource && (!found || image.Source < found->Source)))
                found = &image;
    return found;
}

std::optional<AssetImage> KavoImages::Find(const ImagePath& path) const {
    return Find(path.Purpose, path.AspectRatio, QString::fromLatin1(path.Source));
}

std::optional<AssetImage> KavoImages::Find(ImagePurpose purpose, double aspectRatio, const QString& source)
    const {
    // A name that was never read becomes -1 and finds nothing.
    const int wanted = source.isEmpty() ? AnySource : SourceOf(source);
    const Image* found = nullptr;
    if (aspectRatio != AspectRatios::Any)
        found = Seek(int(purpose), HundredthsOf(aspectRatio), wanted);
    else
        for (const int shape : UsualShapes)
            if (Seek(int(purpose), shape, AnySource)) {
                // The shape is settled first, by the first usual one that has a picture from any
                // source. The wanted source is then sought in that shape alone, and the search
                // ends either way.
                found = Seek(int(purpose), shape, wanted);
                break;
            }
    if (!found)
        return {};
    const auto width = found->MasterWidth ? std::optional(found->MasterWidth) : std::nullopt;
    // Gives the stored ratio, not the one asked for: a request for 1.778 returns 1.78.
    return AssetImage{found->Url, width, purpose, found->Hundredths / 100.0};
}

std::optional<AssetImage> KavoImages::Find(const ImageSearch& search) const {
    // Here "default" means any source, not just the one of that name.
    const QString source = search.SourceEntity == u"default" ? QString() : search.SourceEntity;
    for (const QString& name : search.Purposes) {
        const std::optional<int> purpose = InfoOf<ImagePurpose>().Parse(name);
        if (!purpose)
            continue;
        // A purpose is used up before the next is tried. With 1.78 and a fallback of 1.33, the
        // order is 1.78 from the source, 1.78 from the fallback source, then 1.33 from each. A
        // missing fallback becomes 0 and is skipped.
        for (const double shape : {search.AspectRatio, search.FallbackAspectRatio.value_or(0)}) {
            if (shape <= 0)
                continue;
            if (auto image = Find(ImagePurpose(*purpose), shape, source))
                return image;
            // Needed because Find takes an empty source to mean any.
            if (search.FallbackSourceEntity.isEmpty())
                continue;
            if (auto image = Find(ImagePurpose(*purpose), shape, search.FallbackSourceEntity))
                return image;
        }
    }
    return {};
}

// ---- Reading and writing

void KavoImages::Read(const Json& json) {
    images_.clear();
    // Goes together with the images, whose source numbers would otherwise point to the wrong
    // names.
    otherSources_.clear();
    if (!IsBranch(json))
        return;
    for (const Json& shapes : json.Members()) {
        const std::optional<int> purpose = InfoOf<ImagePurpose>().Parse(shapes.Name);
        if (!purpose || !IsBranch(shapes))
            continue;
        for (const Json& shape : shapes.Members())
            if (const int hundredths = HundredthsOf(shape.Name.toDouble());
                hundredths && IsBranch(shape, ShapeFlaw))
                ReadShape(shape, *purpose, hundredths);
    }
    images_.shrink_to_fit();
}

void KavoImages::ReadShape(const Json& shape, int purpose, int hundredths) {
    // With the 6 usual ones the highest number is 105, which fits in a qint8.
    constexpr int MostSources = 100; // they are counted in one byte
    for (const Json& entry : shape.Members()) {
        AssetImage image;
        if (!IsBranch(entry, SourceFlaw))
            continue;
        image.Read(entry);
        // The usual sources come in any spelling; others are known by their exact key.
        const bool isUsual = std::ranges::find(UsualSources, entry.Name.toLower()) != std::end(UsualSources);
        const QString name = isUsual ? entry.Name.toLower() : entry.Name;
        // Once 100 other names are known, a new one is not added; SourceOf then gives -1 and the
        // picture is left out below.
        if (SourceOf(name) < 0 && otherSources_.size() < MostSources)
            otherSources_ += name;
        const int source = SourceOf(name);
        // The first picture wins, for instance when "Default" and "default" both occur in one
        // shape.
        if (image.Url.isEmpty() || source < 0 || Seek(purpose, hundredths, source))
            continue;
        images_.push_back(
            {image.Url, image.MasterWidth.value_or(0), short(hundredths), qint8(purpose), qint8(source)}
        );
    }
}

Json KavoImages::Write() const {
    Json purposes = Json::Object();
    for (const auto& purpose : InfoOf<ImagePurpose>().Entries()) {
        // Sorted by number, so the shapes are written from the narrowest to the widest.
        std::map<int, Json> shapes;
        for (const Image& image : images_) {
            if (image.Purpose != purpose.Value)
                continue;
            const bool isUsual = image.Source < UsualSourceCount;
            const QString source =
                isUsual ? UsualSources[image.Source] : otherSources_[image.Source - UsualSourceCount];
            // Creates the shape at its first picture and returns the same object for later ones.
            Json& shape = shapes.try_emplace(image.Hundredths, Json::Object()).first->second;
            Json& written = shape.Add(source, Json::Object());
            written.Add("url", image.Url);
            if (image.MasterWidth)
                written.Add("masterWidth", image.MasterWidth);
        }
        if (shapes.empty())
            continue;
        Json& written = purposes.Add(purpose.Wire, Json::Object());
        // Two decimals keep the key exact: 178 becomes "1.78" and 200 becomes "2.00", which Read
        // turns back into the same numbers.
        for (auto& [hundredths, shape] : shapes)
            written.Add(QString::number(hundredths / 100.0, 'f', 2), std::move(shape));
    }
    return purposes;
}

} // namespace Pryx::Logic
