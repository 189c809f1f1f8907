namespace Vantor;

/// <summary>A place that sells storage units: what may lie in them.</summary>
public partial class StoragePreAuctionView : BasePreAuctionView
{
    static readonly string[] descriptionKeys = ["pre_auction_storage_low_description", "pre_auction_storage_medium_description", "pre_auction_storage_high_description"];

    /// <summary>The rarities that come from such units, by investment.</summary>
    static readonly Rarity[][] rarities = [[Rarity.COMMON, Rarity.UNCOMMON], [Rarity.RARE], [Rarity.EPIC, Rarity.LEGENDARY]];

    public RarityContent[] rarityContents = [];
    public FillBar discoveredItemsBar = null!;
    public Text description = null!;
    public PinLevels pinLevels = null!;
    public GenericPreAuctionHelper? genericPreAuctionHelper;

    InvestmentType investmentType;
    Rarity[] raritiesToShow = [];

    public override void Fill()
    {
        useMaxLevelForAvailableItems = true;
        base.Fill();
        ComputeData();
        pinLevels.Fill(selectedPinData);
        FillRarities();
        FillDiscoveredItems();
        description.Content = Say(descriptionKeys[(int)investmentType]);
        genericPreAuctionHelper?.Fill(selectedPinData, selectedAuction);
    }

    void ComputeData()
    {
        investmentType = Enum.TryParse<InvestmentType>(selectedPinData.trackingId, out var investment) && (int)investment >= 0 && (int)investment < rarities.Length ? investment : InvestmentType.LOW;
        raritiesToShow = rarities[(int)investmentType];
    }

    void FillRarities()
    {
        for (var index = 0; index < rarityContents.Length; index++)
        {
            rarityContents[index].Object.SetActive(index < raritiesToShow.Length);
            if (index < raritiesToShow.Length)
                rarityContents[index].Fill((int)raritiesToShow[index]);
        }
    }

    void FillDiscoveredItems()
    {
        discoveredItemsBar.SetText(Say("total_discovered_items", discoveredItems.Count, availableItems.Count));
        discoveredItemsBar.SetTargetFillValue(availableItems.Count == 0 ? 0 : (float)discoveredItems.Count / availableItems.Count, force: true);
    }

    protected override void FillAllItemsCollected()
    {
        // it has a bar of its own
        if (selectedAuction is null)
            return;
        availableItems = GetAvailableItems(selectedAuction);
        discoveredItems = availableItems.FindAll(static item => Catalog.HasDiscoveredItem(item.itemConfigId));
    }
}
