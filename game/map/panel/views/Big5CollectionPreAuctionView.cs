using Vantor.Scout;

namespace Vantor;

/// <summary>Panel of an auction that the player can enter only for a limited time, after an invitation. The auction contains items of one collection.</summary>
public partial class Big5CollectionPreAuctionView : BasePreAuctionView
{
    public TimerUI currentTimer = null!;
    public Text collectionName = null!, description = null!, collectionNW = null!;
    public PreAuctionCollectionItemView[] itemsIcons = [];
    public Image statueIcon = null!;

    AddressableAsset<Picture>? statueAsset;

    /// <summary>The ID of the collection whose items the auction contains. The settings store it as the pin's tracking ID.</summary>
    string CollectionId => selectedPinData.trackingId;

    public override void Fill()
    {
        base.Fill();
        FillCollection();
        CityAuctionInvitationSystem.MarkInvitationRead();
    }

    protected override ScoutItemsBase GetScout() => ScoutFactory.CreateScout(ScoutType.COLLECTION, CollectionId);

    protected override string GetScoutLocation() => ScoutFactory.COLLECTION_PRE_AUCTION;

    protected override void RefreshInfo()
    {
        base.RefreshInfo();
        FillCollection();
    }

    protected override string GetPinTitle() => HelperCore.GetLocalizedMapPinTypeName(selectedPinData.mapPinType);

    /// <summary>Shows the collection to which the player is invited, and the time left. Closes the panel if there is no invitation.</summary>
    void FillCollection()
    {
        var invitationEnd = GameData.Player.playerGameplayData.GetAuctionInviteEndDate();
        if (invitationEnd is null)
        {
            Close();
            return;
        }

        currentTimer.SetTimer(invitationEnd, () => CloseAfterGracePeriod(invitationEnd.Value));

        collectionName.Content = HelperCore.GetLocalizedCollection(CollectionId);
        description.Content = GetText("pre_auction_collections_description", collectionName.Content);

        var collection = GameData.CollectionSettings.GetCollectionDataById(CollectionId);
        if (collection is not null)
            FillItems(collection);
    }

    /// <summary>Shows the collection's items, its net worth and its statue.</summary>
    void FillItems(CollectionData collection)
    {
        var netWorth = HelperConvertAndFormat.FormatNumber(collection.GetMaxPossibleNetworth());
        collectionNW.Content = HelperConvertAndFormat.GetTextIcon(EnumIcons.NET_WORTH) + netWorth;
        CollectionItemRowFactory.FillItemViews(itemsIcons, collection);
        ShowCollectionStatue().Forget();
    }

    /// <summary>Shows the golden statue that stands for the collection.</summary>
    async Task ShowCollectionStatue()
    {
        ReleaseIcon();
        statueAsset = await HelperCity.LoadStatueIcon(CollectionId, statueIcon, StatuesLevel.GOLD, CollectionType.BIG_5, isBase: false);
    }

    void ReleaseIcon() => statueAsset = HelperCity.ReleaseIcon(statueAsset);

    public override void Close()
    {
        base.Close();
        ReleaseIcon();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ReleaseIcon();
    }

    public static BasePreAuctionView Build(SceneObject parent) => BuildPanel<Big5CollectionPreAuctionView>(parent, static (body, view) =>
    {
        var collectionRow = body.AddRow(spacing: Theme.SpacingM, name: "collection").CentreChildrenVertically();
        view.statueIcon = collectionRow.AddEmptyPicture(104);
        var textColumn = collectionRow.AddColumn(spacing: 6, name: "about").SetSize(grow: 1);
        view.collectionName = textColumn.AddEmptyText(Theme.Heading);
        view.collectionNW = textColumn.AddEmptyText(Theme.CardName with { FontSize = 18, Align = TextAlign.Left });
        view.currentTimer = textColumn.AddTimer();

        view.description = body.AddEmptyText(Theme.Label with { FontSize = 16 });
        view.itemsIcons = CollectionItemRowFactory.AddItemRow(body, 80);
        view.requirementsView = ComponentPreAuctionUnlockRequirements.Build(body);
        CollectionItemView.Build(view.Object);
    });
}

/// <summary>Creates and fills rows that show the five items of a Big 5 collection.</summary>
static class CollectionItemRowFactory
{
    const int ItemsPerCollection = 5;

    public static PreAuctionCollectionItemView[] AddItemRow(SceneObject parent, float size)
    {
        var row = parent.AddRow(spacing: Theme.SpacingXS, name: "finds").SetSize(height: size + 2).AlignChildren(Anchor.Centre);
        return [.. Enumerable.Range(0, ItemsPerCollection).Select(_ => PreAuctionCollectionItemView.Build(row, size))];
    }

    /// <summary>Shows the items of a collection, and marks those that the player has placed in it.</summary>
    public static void FillItemViews(PreAuctionCollectionItemView[] itemViews, CollectionData? collection)
    {
        bool[] arePlaced = collection is null ? [] : GetPlacedItemFlags(collection);
        FillItemViews(itemViews, collection, areFound: arePlaced);
    }

    /// <summary>Returns for each item of a collection whether the player has placed it there.</summary>
    static bool[] GetPlacedItemFlags(CollectionData collection)
    {
        // the player's own collections, even while another player's city is shown
        var ownCollections = GameData.Get<RuntimeCollectionsScriptable>().PlayerData;
        var record = ownCollections.GetCollectionSaveByCollectionId(collection.collectionId);
        if (record is null)
            return new bool[collection.slotsData.Length];

        // when a collection is completed, its slots become empty, but its items still count as placed
        var wasCompleted = record.HasCompletedAtLeastOnceTime();
        return [.. collection.slotsData.Select((_, index) => wasCompleted || record.IsSlotFilled(slotNumber: index + 1))];
    }

    /// <summary>Shows the items of a collection. Hides all views if there is no collection.</summary>
    /// <param name="areFound">Says for each item whether the player has found it.</param>
    public static void FillItemViews(PreAuctionCollectionItemView[] itemViews, CollectionData? collection, bool[] areFound)
    {
        for (var index = 0; index < itemViews.Length; index++)
        {
            var slot = collection?.slotsData.ElementAtOrDefault(index);
            itemViews[index].Object.SetActive(slot is not null);
            if (slot is not null)
                itemViews[index].ShowItem(slot.itemConfigId, isFound: areFound[index]);
        }
    }
}
