using Vantor.Scout;

namespace Vantor;

/// <summary>Panel of a map pin whose auctions contain items of one collection. This includes the collections of seasons and special auctions.</summary>
public partial class CollectionPreAuctionView : BasePreAuctionView
{
    public Text description = null!, auctionType = null!;
    public PreAuctionCollectionItemView[] itemsIcons = [];
    public RarityContent? rarityContent;

    /// <summary>The text with the collection's name, which is also the title of the panel.</summary>
    public Text collectionName => pinTitle;

    bool IsSeason => selectedPinData.mapPinType == MapPinType.SEASON;

    public override void Fill()
    {
        base.Fill();
        FillCollection();
    }

    protected override ScoutItemsBase GetScout() => ScoutFactory.CreateScout(ScoutType.COLLECTION, selectedPinData.trackingId);

    protected override string GetScoutLocation() => ScoutFactory.COLLECTION_PRE_AUCTION;

    protected override void RefreshInfo()
    {
        base.RefreshInfo();
        FillCollection();
    }

    protected override string GetPinTitle() => selectedPinData.GetCollectionName();

    // does nothing, because FillCollection already updates the bar with the discovered items
    protected override void FillAllItemsCollected() { }

    void FillCollection()
    {
        description.Content = GetText(IsSeason ? "pre_auction_season_description" : "pre_auction_collections_description", collectionName.Content);
        var collection = selectedPinData.GetCollection();
        var slots = collection?.slotsData ?? [];
        var foundItems = selectedPinData.GetFoundCollectionItemFlags();
        var count = foundItems.Count(static one => one);
        ShowDiscoveredItems(count, slots.Length, GetText("pre_auction_collections_discovery", count, $"{slots.Length} {collectionName.Content}"));
        for (var index = 0; index < itemsIcons.Length; index++)
        {
            itemsIcons[index].Object.SetActive(index < slots.Length);
            if (index < slots.Length)
                itemsIcons[index].ConfigureItem(CreateDisplayItem(slots[index].itemConfigId), foundItems[index], increaseDrop: isScout);
        }

        rarityContent?.Object.SetActive(!IsSeason && collection is not null);
        if (!IsSeason && collection is not null)
            rarityContent?.Fill((int)collection.rarity);
        auctionType.Content = GetText(IsSeason ? "season_collection"
            : collection?.collectionType == CollectionType.SPECIAL ? "gameplay_type_special" : "gameplay_type_collection");
    }

    public static BasePreAuctionView Build(SceneObject parent) => BuildPanel<CollectionPreAuctionView>(parent, static (body, view) =>
    {
        body.AddRow(row =>
        {
            view.auctionType = row.AddEmptyText(Theme.Heading);
            view.auctionType.Object.SetSize(grow: 1);
            view.rarityContent = RarityTagFactory.AddRarityTag(row);
        }, name: "collection").CentreChildrenVertically();
        view.description = body.AddEmptyText(Theme.Body with { FontSize = 16 });
        var items = body.AddRow(spacing: Theme.SpacingXS, name: "pieces").SetSize(height: 82).AlignChildren(Anchor.Centre);
        view.itemsIcons = [.. Enumerable.Range(0, 5).Select(_ => PreAuctionCollectionItemView.Build(items, 80))];
        view.allItemsCollectedBar = AddProgressBar(body);
        view.requirementsView = ComponentPreAuctionUnlockRequirements.Build(body);
        CollectionItemView.Build(view.Object);
    });
}
