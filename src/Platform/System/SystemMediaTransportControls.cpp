/*
 * Presents what is playing as an MPRIS player on the D-Bus session bus, and turns calls from media
 * keys and desktop panels into events. Show stores the state, joins or leaves the bus and signals
 * the properties; introspect and handleMessage answer from that same state. Commands are replied
 * to first, then posted, and surface as events such as ButtonPressed or PositionChangeRequested.
 * SetPosition keeps the position that clients read and from which relative seeks start.
 */
#include "SystemMediaTransportControls.h"

#include "Machine.h"

#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusMetaType>
#include <QDBusObjectPath>
#include <QDBusVariant>
#include <QDBusVirtualObject>
#include <QGuiApplication>

namespace System {

namespace {
using Microseconds = std::chrono::microseconds;

constexpr auto Path = "/org/mpris/MediaPlayer2";
constexpr auto RootInterface = "org.mpris.MediaPlayer2";
constexpr auto PlayerInterface = "org.mpris.MediaPlayer2.Player";
constexpr auto PropertiesInterface = "org.freedesktop.DBus.Properties";

constexpr auto PlayerMembers = R"(
    <method name="Play"/><method name="Pause"/><method name="PlayPause"/><method name="Stop"/>
    <method name="Next"/><method name="Previous"/>
    <method name="Seek"><arg name="Offset" type="x" direction="in"/></method>
    <method name="SetPosition">
        <arg name="TrackId" type="o" direction="in"/><arg name="Position" type="x" direction="in"/>
    </method>
    <signal name="Seeked"><arg name="Position" type="x"/></signal>)";

// MPRIS counts time in microseconds: 1.5 s goes out as 1500000.
qlonglong ToWire(TimeSpan span) {
    return std::chrono::duration_cast<Microseconds>(span).count();
}

TimeSpan FromWire(const QVariant& microseconds) {
    // 1000 hours are 3600000000000 microseconds. Offsets come from other programs and are added to
    // position_, so even the largest 64-bit number is cut to this first.
    constexpr qlonglong Farthest = Microseconds(1000h).count(); // so that no sum overflows
    return Microseconds(std::clamp(microseconds.toLongLong(), -Farthest, Farthest));
}

QString DescribeInterface(const char* name, const QVariantMap& properties, const char* members = "") {
    QString xml = QString("<interface name=\"%1\">%2").arg(name, members);
    // The type of each property is derived from its present value, so the description follows the
    // maps that also answer Get and GetAll. Volume is the one property that CommandOf accepts in a
    // Set.
    for (const auto& [property, value] : properties.asKeyValueRange())
        xml += QString("<property name=\"%1\" type=\"%2\" access=\"%3\"/>")
                   .arg(
                       property,
                       QDBusMetaType::typeToSignature(value.metaType()),
                       property == "Volume" ? "readwrite" : "read"
                   );
    return xml + "</interface>";
}

class Mpris final : public QDBusVirtualObject, public Object, public ISystemMediaTransportControls {
public:
    explicit Mpris(QString applicationName) : applicationName_(std::move(applicationName)) {}
    ~Mpris() override { LeaveBus(); }

    void Show(const NowPlaying& nowPlaying) override {
        if (nowPlaying == shown_)
            return;
        // Another title or subtitle counts as another track and changes the id from, say, /title/3
        // to /title/4. A new picture, length or status keeps it, so that a client's pending
        // SetPosition stays valid.
        if (nowPlaying.Title != shown_.Title || nowPlaying.Subtitle != shown_.Subtitle)
            ++track_;
        shown_ = nowPlaying;
        // The state is stored even when disabled, so the next Show is compared with it.
        if (!shown_.IsEnabled)
            return LeaveBus();
        if (!bus_)
            JoinBus();
        QVariantMap changed = PlayerProperties();
        changed.remove("Position"); // clients ask for it
        // Sends the whole set and not just the differences. The empty list at the end would name
        // properties whose values clients have to fetch anew.
        Signal(PropertiesInterface, "PropertiesChanged", {PlayerInterface, changed, QStringList()});
    }

    void SetPosition(TimeSpan position, bool hasJumped) override {
        position_ = position;
        // Ordinary progress is only stored. Clients work it out from the rate, and need a signal
        // just for jumps.
        if (hasJumped)
            Signal(PlayerInterface, "Seeked", {ToWire(position)});
    }

    QString introspect(const QString&) const override {
        return DescribeInterface(RootInterface, RootProperties(), "<method name=\"Raise\"/>") +
            DescribeInterface(PlayerInterface, PlayerProperties(), PlayerMembers);
    }

    bool handleMessage(const QDBusMessage& call, const QDBusConnection& bus) override {
        const std::function<void()> command = CommandOf(call);
        // No command means a question about properties or something unknown. For the unknown,
        // false makes Qt answer the caller with an error.
        if (!command)
            return call.interface() == PropertiesInterface && bus.send(AnswerAboutProperties(call));
        bus.send(call.createReply());
        // Not inside the bus's own call: a handler may end this object.
        Post([self = Ref(this), command] { Guarded("Unable to follow a media key", command)(); });
        return true;
    }

private:
    // A connection of its own, so that the name goes with it and players may overlap.
    void JoinBus() {
        constexpr uint AllowReplacementAndReplace = 1 | 2;
        // Qt finds connections by name, so a random one keeps two players in this process from
        // sharing, and closing, the same connection.
        const QString name = QUuid::createUuid().toString();
        const QString address =
            qEnvironmentVariable("DBUS_SESSION_BUS_ADDRESS"); // libdbus reads it only once
        bus_ = address.isEmpty() ? QDBusConnection::connectToBus(QDBusConnection::SessionBus, name)
                                 : QDBusConnection::connectToBus(address, name);
        // Without a bus, bus_ stays set but unconnected: Signal then sends nothing, and Show does
        // not try to join again until it has been disabled once.
        if (!bus_->isConnected())
            return;
        // Registered before the name is requested, so that a client that sees the name appear
        // finds the object behind it.
        bus_->registerVirtualObject(Path, this);
        const QString daemon = "org.freedesktop.DBus";
        auto request = QDBusMessage::createMethodCall(daemon, "/org/freedesktop/DBus", daemon, "RequestName");
        bus_->send(request << RootInterface + ('.' + applicationName_) << AllowReplacementAndReplace);
    }

    void LeaveBus() {
        if (!bus_)
            return;
        bus_->unregisterObject(Path);
        // The exchange empties bus_, so a further call, such as the destructor's after Show has
        // already left the bus, returns at once.
        QDBusConnection::disconnectFromBus(std::exchange(bus_, std::nullopt)->name());
    }

    void Signal(const char* interface, const char* name, const QVariantList& arguments) const {
        if (!bus_ || !bus_->isConnected())
            return;
        auto signal = QDBusMessage::createSignal(Path, interface, name);
        signal.setArguments(arguments);
        bus_->send(signal);
    }

    QDBusMessage AnswerAboutProperties(const QDBusMessage& call) const {
        // value() yields an invalid variant for a missing argument, so a malformed call ends up
        // with an empty name and no properties.
        const QString interface = call.arguments().value(0).toString();
        const QVariantMap properties = interface == PlayerInterface ? PlayerProperties()
            : interface == RootInterface                            ? RootProperties()
                                                                    : QVariantMap();
        if (call.member() == "GetAll")
            return call.createReply(properties);
        const QString name = call.arguments().value(1).toString();
        if (!properties.contains(name))
            return call.createErrorReply(QDBusError::UnknownProperty, name);
        // A Set of Volume has become a command before this point. What is left is a Set of some
        // other property: for "Rate" the answer is read-only, while a name that is not in the map
        // was already refused as unknown.
        if (call.member() != "Get")
            return call.createErrorReply(QDBusError::PropertyReadOnly, name);
        // The standard gives the result of Get the type variant, hence the extra wrapping;
        // GetAll's map has it built in.
        return call.createReply(QVariant::fromValue(QDBusVariant(properties[name])));
    }

    std::function<void()> CommandOf(const QDBusMessage& call) {
        const QVariantList arguments = call.arguments();
        if (call.member() == "Raise")
            return [] { Machine::Current().LifeCycle->Activated.Raise({.IsFirst = false}); };
        // The signature proves that arguments[0] exists and is a 64-bit number. position_ is read
        // when the command runs: at 30 s, an offset of 10000000 asks for 40 s.
        if (call.member() == "Seek" && call.signature() == "x")
            return [=, this] { RequestPosition(position_ + FromWire(arguments[0])); };
        if (call.member() == "SetPosition" && call.signature() == "ox")
            return [=, this] {
                if (arguments[0].value<QDBusObjectPath>() == TrackId()) // else it comes too late
                    RequestPosition(FromWire(arguments[1]));
            };
        // The arguments of Set are interface, property and value. The value arrives wrapped in a
        // variant, and is limited to 0 to 1: 1.3 becomes 1.
        if (call.member() == "Set" && arguments.value(1) == "Volume")
            return [=, this] {
                const double asked = arguments.value(2).value<QDBusVariant>().variant().toDouble();
                double volume = std::clamp(asked, 0.0, 1.0);
                VolumeChangeRequested.Raise(volume);
            };
        // Comes last, for the members without arguments, which are looked up by name among the
        // media buttons. What matches none gives an empty function, by which handleMessage knows
        // that there is no command.
        if (const auto button = InfoOf<MediaButton>().Parse(call.member()))
            return [=, this] { ButtonPressed.Raise(MediaButton(*button)); };
        return {};
    }

    void RequestPosition(TimeSpan position) {
        // From 60 s, a request for 90 s needs fast forward to be enabled; one for 30 s, or for 60
        // s itself, needs rewind. Otherwise it is dropped silently, though the caller has had its
        // reply.
        if (position > position_ ? shown_.IsFastForwardEnabled : shown_.IsRewindEnabled)
            PositionChangeRequested.Raise(position);
    }

    QDBusObjectPath TrackId() const { return QDBusObjectPath(QString("/title/%1").arg(track_)); }

    QVariantMap RootProperties() const {
        return {
            {"Identity", Machine::Current().Package.DisplayName},
            {"DesktopEntry", QGuiApplication::desktopFileName()}, // by which the icon is found
            {"CanQuit", false},
            {"CanRaise", true},
            {"HasTrackList", false},
            {"SupportedUriSchemes", QStringList()},
            {"SupportedMimeTypes", QStringList()},
        };
    }

    QVariantMap PlayerProperties() const {
        QVariantMap metadata{
            {"mpris:trackid", QVariant::fromValue(TrackId())}, {"xesam:title", shown_.Title}
        };
        if (!shown_.Subtitle.isEmpty())
            metadata["xesam:artist"] = QStringList(shown_.Subtitle); // the second line of every desktop
        if (!shown_.Picture.isEmpty())
            metadata["mpris:artUrl"] = shown_.Picture.toString(QUrl::FullyEncoded);
        // An unknown length is left out, so that clients do not take it for zero.
        if (shown_.Length)
            metadata["mpris:length"] = ToWire(*shown_.Length);
        const bool isOpen =
            shown_.Status == MediaPlaybackStatus::Playing || shown_.Status == MediaPlaybackStatus::Paused;
        // CanSeek is a single flag for both directions, so it is true when either is possible;
        // RequestPosition then refuses the one that is not. Every status other than playing and
        // paused is reported as "Stopped", since MPRIS knows only these three.
        return {
            {"PlaybackStatus", isOpen ? NameOf(shown_.Status) : QString("Stopped")},
            {"Metadata", metadata},
            {"Position", ToWire(position_)},
            {"Volume", shown_.Volume},
            {"Rate", 1.0},
            {"MinimumRate", 1.0},
            {"MaximumRate", 1.0},
            {"CanControl", true},
            {"CanPlay", true},
            {"CanPause", true},
            {"CanSeek", shown_.IsFastForwardEnabled || shown_.IsRewindEnabled},
            {"CanGoNext", shown_.IsNextEnabled},
            {"CanGoPrevious", shown_.IsPreviousEnabled},
        };
    }

    QString applicationName_;
    std::optional<QDBusConnection> bus_; // while enabled
    NowPlaying shown_;
    // As last reported through SetPosition; it does not advance by itself in between.
    TimeSpan position_{};
    int track_ = 0;
};
} // namespace

Ref<ISystemMediaTransportControls> MakeSystemMediaTransportControls(const QString& applicationName) {
    return New<Mpris>(applicationName);
}

} // namespace System
