using Vantor.Scout;

namespace Vantor;

/// <summary>Panel of the auction to which the player is invited. For a few hours it offers items of a great collection.</summary>
public partial class Big5CollectionPreAuctionView : BasePreAuctionView
{
    public TimerUI currentTimer = null!;
    public Text collectionName = null!, description = null!, collectionNW = null!;
    public PreAuctionCollectionItemView[] itemsIcons = [];
    public Image statueIcon = null!;

    AddressableAsset<Picture>? statue;

    public override void Fill()
    {
        base.Fill();
        FillCollection();
        CityAuctionInvitationSystem.MarkRead();
    }

    protected override ScoutItemsBase GetScout() => ScoutFactory.CreateScout(ScoutType.COLLECTION, selectedPinData.trackingId);

    protected override string GetScoutLocation() => ScoutFactory.COLLECTION_PRE_AUCTION;

    protected override void RefreshInfo()
    {
        base.RefreshInfo();
        FillCollection();
    }

    protected override string GetPinTitle() => HelperCore.GetLocalizedMapPinTypeName(selectedPinData.mapPinType);

    void FillCollection()
    {
        if (Player.playerGameplayData.GetAuctionInviteEndDate() is not { } end)
        {
            Close();
            return;
        }
        currentTimer.SetTimer(end, () => CloseAtEnd(end));
        var id = selectedPinData.trackingId;
        collectionName.Content = HelperCore.GetLocalizedCollection(id);
        description.Content = GetText("pre_auction_collections_description", collectionName.Content);
        if (DataContainers.Get<SettingsCollectionsScriptable>().Data.GetCollectionDataById(id) is not { } collection)
            return;
        collectionNW.Content = HelperConvertAndFormat.GetTextIcon(EnumIcons.NET_WORTH)
            + HelperConvertAndFormat.FormatNumber(collection.GetMaxPossibleNetworth());
        GreatCollectionRow.Fill(itemsIcons, collection);
        LoadStatueIcon(id).Forget();
    }

    async Task LoadStatueIcon(string collectionId)
    {
        ReleaseIcon();
        statue = await HelperCity.LoadStatueIcon(collectionId, statueIcon, StatuesLevel.GOLD, CollectionType.BIG_5, isBase: false);
    }

    void ReleaseIcon() => statue = HelperCity.ReleaseIcon(statue);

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

    public static BasePreAuctionView Build(SceneObject page) => Build<Big5CollectionPreAuctionView>(page, static (body, view) =>
    {
        body.Row(row =>
        {
            view.statueIcon = row.Picture(null, 104);
            row.Column(column =>
            {
                view.collectionName = column.Text("", Theme.Heading);
                view.collectionNW = column.Text("", Theme.CardName with { Size = 18, Align = TextAlign.Left });
                view.currentTimer = column.Timer();
            }, 6, name: "about").SetSize(grow: 1);
        }, Theme.SpacingM, name: "collection").CentreChildren();
        view.description = body.Text("", Theme.Label with { Size = 16 });
        view.itemsIcons = GreatCollectionRow.Build(body, 80);
        view.requirementsView = ComponentPreAuctionUnlockRequirements.Build(body);
        CollectionItemView.Build(view.Object);
    });
}

/// <summary>Row with the items of a great collection.</summary>
static class GreatCollectionRow
{
    const int Slots = 5;

    public static PreAuctionCollectionItemView[] Build(SceneObject body, float size)
    {
        var row = body.Row(null, Theme.SpacingXS, name: "finds").SetSize(height: size + 2).CentreChildren();
        row.Get<RowLayout>()!.Alignment = new(0.5f);
        return [.. Enumerable.Range(0, Slots).Select(_ => PreAuctionCollectionItemView.Build(row, size))];
    }

    /// <summary>Shows the items and marks those that the player has placed in the collection.</summary>
    /// <param name="found">Which items to mark instead; null uses the player's record.</param>
    public static void Fill(PreAuctionCollectionItemView[] cells, CollectionData? collection, bool[]? found = null)
    {
        var record = collection is null ? null
            : DataContainers.Get<RuntimeCollectionsScriptable>().PlayerData.GetCollectionSaveByCollectionId(collection.collectionId);
        for (var index = 0; index < cells.Length; index++)
        {
            var slot = collection?.slotsData.ElementAtOrDefault(index);
            cells[index].Object.SetActive(slot is not null);
            if (slot is not null)
                cells[index].ConfigureItem(BasePreAuctionView.CreateItem(slot.itemConfigId),
                    found?[index] ?? record is not null && (record.HasCompletedAtLeastOnceTime() || record.SlotItemHasPlaced(index + 1)), increaseDrop: false);
        }
    }
}
