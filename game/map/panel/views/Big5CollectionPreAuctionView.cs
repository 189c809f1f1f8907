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

    public override void Fill()
    {
        base.Fill();
        FillCollection();
        CityAuctionInvitationSystem.MarkInvitationRead();
    }

    protected override ScoutItemsBase GetScout() => ScoutFactory.CreateScout(ScoutType.COLLECTION, selectedPinData.trackingId);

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
        if (GameData.Player.playerGameplayData.GetAuctionInviteEndDate() is not { } end)
        {
            Close();
            return;
        }

        currentTimer.SetTimer(end, () => CloseWhenOfferEnds(end));
        var collectionId = selectedPinData.trackingId;
        collectionName.Content = HelperCore.GetLocalizedCollection(collectionId);
        description.Content = GetText("pre_auction_collections_description", collectionName.Content);

        var collection = GameData.CollectionSettings.GetCollectionDataById(collectionId);
        if (collection is null)
            return;

        var netWorth = HelperConvertAndFormat.FormatNumber(collection.GetMaxPossibleNetworth());
        collectionNW.Content = HelperConvertAndFormat.GetTextIcon(EnumIcons.NET_WORTH) + netWorth;
        CollectionItemRowFactory.FillItemViews(itemsIcons, collection);
        LoadStatueIcon(collectionId).Forget();
    }

    async Task LoadStatueIcon(string collectionId)
    {
        ReleaseIcon();
        statueAsset = await HelperCity.LoadStatueIcon(collectionId, statueIcon, StatuesLevel.GOLD, CollectionType.BIG_5, isBase: false);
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

    /// <summary>Shows the items of the collection, and marks those that the player has placed in it.</summary>
    /// <param name="areItemsFound">Says for each item whether to mark it. If null, the items that the player has placed in the collection are marked.</param>
    public static void FillItemViews(PreAuctionCollectionItemView[] itemViews, CollectionData? collection, bool[]? areItemsFound = null)
    {
        // the player's own collections, even while another player's city is shown
        var ownCollections = GameData.Get<RuntimeCollectionsScriptable>().PlayerData;
        var record = collection is null ? null : ownCollections.GetCollectionSaveByCollectionId(collection.collectionId);
        for (var index = 0; index < itemViews.Length; index++)
        {
            var slot = collection?.slotsData.ElementAtOrDefault(index);
            itemViews[index].Object.SetActive(slot is not null);
            if (slot is null)
                continue;

            var isMarked = areItemsFound is null ? IsItemPlaced(slotNumber: index + 1) : areItemsFound[index];
            itemViews[index].ConfigureItem(BasePreAuctionView.CreateDisplayItem(slot.itemConfigId), isMarked, increaseDrop: false);
        }

        bool IsItemPlaced(int slotNumber) => record is not null && (record.HasCompletedAtLeastOnceTime() || record.SlotItemHasPlaced(slotNumber));
    }
}
