using Vantor.Scout;

namespace Vantor;

/// <summary>Panel of a map pin whose auctions contain items of one collection. This includes the collections of seasons and special auctions.</summary>
public partial class CollectionPreAuctionView : BasePreAuctionView
{
    const int MaxItems = 5;

    public Text description = null!, auctionType = null!;
    public PreAuctionCollectionItemView[] itemsIcons = [];
    public RarityContent? rarityContent;

    /// <summary>The text with the collection's name, which is also the title of the panel.</summary>
    public Text collectionName => pinTitle;

    string ShownCollectionName => collectionName.Content;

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

    /// <summary>Shows the collection with its items, and how many of them the player has found.</summary>
    void FillCollection()
    {
        description.Content = GetText(IsSeason ? "pre_auction_season_description" : "pre_auction_collections_description", ShownCollectionName);

        // between two seasons, the pin of the season has no collection
        var collection = selectedPinData.GetCollection();
        auctionType.Content = GetText(GetAuctionTypeKey(collection));
        FillItems(collection?.slotsData ?? []);
        ShowRarity(collection);
    }

    /// <summary>Shows how rare the collection is. Hides this for the collection of a season.</summary>
    void ShowRarity(CollectionData? collection)
    {
        var showsRarity = collection is not null && !IsSeason;
        rarityContent?.Object.SetActive(showsRarity);
        if (showsRarity)
            rarityContent?.Fill((int)collection!.rarity);
    }

    /// <summary>Shows the collection's items, and on a bar how many of them the player has found.</summary>
    void FillItems(CollectionSlotData[] slots)
    {
        var areItemsFound = selectedPinData.GetFoundCollectionItemFlags();
        var foundCount = areItemsFound.Count(static isFound => isFound);
        var text = GetText("pre_auction_collections_discovery", foundCount, $"{slots.Length} {ShownCollectionName}");
        ShowDiscoveredItems(foundCount, slots.Length, text);

        for (var index = 0; index < itemsIcons.Length; index++)
        {
            var isUsed = index < slots.Length;
            itemsIcons[index].Object.SetActive(isUsed);

            // missing items are more likely while the scout searches for them
            if (isUsed)
                itemsIcons[index].ShowItem(slots[index].itemConfigId, areItemsFound[index], isMoreLikely: isScout);
        }
    }

    /// <summary>Returns the key of the text that names the kind of auction.</summary>
    string GetAuctionTypeKey(CollectionData? collection)
    {
        if (IsSeason)
            return "season_collection";

        return collection?.collectionType == CollectionType.SPECIAL ? "gameplay_type_special" : "gameplay_type_collection";
    }

    public static BasePreAuctionView Build(SceneObject parent) => BuildPanel<CollectionPreAuctionView>(parent, static (body, view) =>
    {
        var typeRow = body.AddRow(name: "collection").CentreChildrenVertically();
        view.auctionType = typeRow.AddEmptyText(Theme.Heading);
        view.auctionType.Object.SetSize(grow: 1);
        view.rarityContent = RarityTagFactory.AddRarityTag(typeRow);
        view.description = body.AddEmptyText(Theme.Body with { FontSize = 16 });

        var itemRow = body.AddRow(spacing: Theme.SpacingXS, name: "pieces").SetSize(height: 82).AlignChildren(Anchor.Centre);
        view.itemsIcons = [.. Enumerable.Range(0, MaxItems).Select(_ => PreAuctionCollectionItemView.Build(itemRow, 80))];
        view.allItemsCollectedBar = AddProgressBar(body);
        view.requirementsView = ComponentPreAuctionUnlockRequirements.Build(body);
        CollectionItemView.Build(view.Object);
    });
}
