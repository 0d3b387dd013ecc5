#pragma once
// ContentAssetContainer: a row of a page with its titles, of whatever kind. In QML:
//     Row { required property ContentAssetContainer row; ItemsPanel { items: row.assets } }

#include "ContentAsset.h"
#include "PagedList.h"
#include "Pryx/Logic/Content/Model/LayoutSets.h"
#include "RowStyles.h"

namespace Pryx::Logic {

class ContentAssetContainer : public Ui::ViewModel, public ITileContainer {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    Q_PROPERTY(Pryx::Logic::RowKind::Kind kind READ Kind CONSTANT FINAL)
    Q_PROPERTY(QString id READ Id CONSTANT FINAL)
    Q_PROPERTY(QString title READ Title NOTIFY titleChanged FINAL)
    Q_PROPERTY(QString style READ Style CONSTANT FINAL)
    Q_PROPERTY(QString contentClass READ ContentClass CONSTANT FINAL)
    Q_PROPERTY(Ui::ItemsSource* assets READ assetsInQml CONSTANT FINAL)
    Q_PROPERTY(int itemsBeforeMore READ ItemsBeforeMore CONSTANT FINAL)
    Q_PROPERTY(bool shouldRenderTitle READ ShouldRenderTitle NOTIFY titleChanged FINAL)
    Q_PROPERTY(int autoRotateMilliseconds READ AutoRotateMilliseconds CONSTANT FINAL) // of heroes
    Q_PROPERTY(bool isBackgroundVideoAllowed READ IsBackgroundVideoAllowed CONSTANT FINAL)
    PROPERTY(QUrl, BackgroundImageUri, backgroundImageUri)                // behind its tiles
    OBJECT(Pryx::Logic::ContentAsset, LinkedCollection, linkedCollection) // of an inline hero

public:
    struct Options {
        RowKind::Kind Kind = RowKind::Shelf;
        QString Id;
        QString Title;
        Ref<LayoutContainer> Layout;     // may be absent, as the next two
        Ref<Logic::LayoutSet> LayoutSet; // the one shown, for a reference the one it refers to
        Ref<Logic::CollectionGroup> CollectionGroup;
        Ref<TilePresenter> Presenter;
        Ref<Config::ContentConfiguration> Configuration;
        bool IsBackgroundVideoAllowed = false;
    };
    explicit ContentAssetContainer(Options options);

    RowKind::Kind Kind() const { return options_.Kind; }
    QString TypeKey() const;
    bool IsHero() const;
    bool ManagesInitialFocus() const; // has the focus when its page opens, unless the page says otherwise

    QString Id() const override { return options_.Id; }
    QString Title() const override { return options_.Title; }
    QString Style() const { return MemberOf(options_.Layout, &LayoutContainer::Style); }
    QString ContentClass() const {
        return MemberOf(options_.CollectionGroup, &CollectionGroup::ContentClass);
    }
    const Ref<Logic::LayoutSet>& LayoutSet() const { return options_.LayoutSet; }
    const Ref<Logic::CollectionGroup>& CollectionGroup() const { return options_.CollectionGroup; }
    const Config::ContentConfiguration& Configuration() const { return *options_.Configuration; }

    const Ref<PagedList<ContentAsset>>& Assets() const { return assets_; }
    const Ref<TileContext>& Context() const { return context_; } // its commands are the row's
    bool ContainsAsset(const KavoAsset& asset) const;

    // Takes over a newer state of its set. Titles that stay keep their tiles, and with them the focus.
    void Refresh(const ContentAssetContainer& fresh, PagedList<ContentAsset>::Source furtherPages);
    Q_SIGNAL void titleChanged();

    bool ShouldRender() const; // with an alert when its style is not supported
    bool ShouldRenderTitle() const;
    void SuppressTitle(bool isSuppressed);
    int NumberOfColumns() const override { return numberOfColumns_; }
    void SetNumberOfColumns(int columns); // by the view that lays it out
    int ItemsBeforeMore() const;
    int AutoRotateMilliseconds() const;
    bool IsBackgroundVideoAllowed() const { return options_.IsBackgroundVideoAllowed; }

    // At this width of the window; empty where the layout document says nothing.
    Q_INVOKABLE int columnsAt(double windowWidth) const;
    Q_INVOKABLE double aspectRatioAt(double windowWidth) const;
    Q_INVOKABLE bool isAnimatedAt(double windowWidth) const;

    QString ParentContentClass;                   // of the page around this one
    Ref<LayoutContainer> OriginalLayoutContainer; // that referred to the row's set
    Values State;                                 // where its view stood

private:
    Ui::ItemsSource* assetsInQml() const { return assets_.Get(); }
    Ref<TileLayout> LayoutAt(double windowWidth) const;
    QString LayoutStyle() const;

    Options options_;
    Ref<TileContext> context_;
    Ref<PagedList<ContentAsset>> assets_ = New<PagedList<ContentAsset>>();
    int numberOfColumns_ = 0;
    bool isTitleSuppressed_ = false;
};

} // namespace Pryx::Logic
