namespace Vantor;

/// <summary>Panel of a map pin that sells storage units. It shows how rare the items in the storage units can be.</summary>
public partial class StoragePreAuctionView : BasePreAuctionView
{
    const int ShownMarkerCount = 5;

    static readonly string[] descriptionKeys =
        ["pre_auction_storage_low_description", "pre_auction_storage_medium_description", "pre_auction_storage_high_description"];

    /// <summary>The rarities that the panel shows, for each investment type in the order of its values.</summary>
    static readonly Rarity[][] raritiesByInvestment = [[Rarity.COMMON, Rarity.UNCOMMON], [Rarity.RARE], [Rarity.EPIC, Rarity.LEGENDARY]];

    public RarityContent[] rarityContents = [];
    public FillBar discoveredItemsBar = null!;
    public Text description = null!;
    public PinLevels pinLevels = null!;
    public GenericPreAuctionHelper? genericPreAuctionHelper;

    /// <summary>The parent object of the markers for the neighbouring map pins. It is null if the pin isn't on the main trail.</summary>
    public SceneObject? trailMarkerRow;

    readonly List<TrailMarker> trailMarkers = [];
    InvestmentType investmentType;
    Rarity[] raritiesToShow = [];
    int[] rarityProbabilities = [];

    public override void Fill()
    {
        useMaxLevelForAvailableItems = true;
        base.Fill();
        ComputeData();
        pinLevels.Fill(selectedPinData);
        FillRarities();
        description.Content = GetText(descriptionKeys[(int)investmentType]);
        genericPreAuctionHelper?.Fill(selectedPinData, selectedAuction);
        UpdateTrailMarkers();
    }

    /// <summary>
    /// Returns the name of the map pin's place, with the title from the base class below it. Several pins have the same title, because they sell the same kind
    /// of storage units.
    /// </summary>
    protected override string GetPinTitle() => $"{selectedPinData.GetShortNameByLocationPlace()}\n{base.GetPinTitle()}";

    void UpdateTrailMarkers()
    {
        if (trailMarkerRow is null)
            return;

        ReturnMarkers();
        var mainPins = GameData.MapPins.gameplayPins.FindAll(static pin => pin.gameplayPinData.IsMainTrail());
        var first = Math.Clamp(selectedPinData.progressionPinNumber - 1 - ShownMarkerCount / 2, 0, Math.Max(0, mainPins.Count - ShownMarkerCount));
        foreach (var pin in mainPins.OrderBy(static pin => pin.gameplayPinData.progressionPinNumber).Skip(first).Take(ShownMarkerCount))
        {
            trailMarkers.Add(TrailMarker.MarkerTemplate.Take(trailMarkerRow));
            trailMarkers[^1].ShowPin(pin.gameplayPinData, pin.gameplayPinSaveData.pinState == PinGameplayState.ENABLED,
                GameData.Player.mapPinsData.GetMapPinStateData(pin.gameplayPinData.id)?.hasCompletedGoals == true, pin == selectedPin);
        }
    }

    void ReturnMarkers()
    {
        trailMarkers.ForEach(static marker => TrailMarker.MarkerTemplate.Return(marker));
        trailMarkers.Clear();
    }

    public override void OnClose()
    {
        base.OnClose();
        ReturnMarkers();
    }

    void ComputeData()
    {
        investmentType = Enum.TryParse<InvestmentType>(selectedPinData.trackingId, out var investment)
            && (int)investment >= 0 && (int)investment < raritiesByInvestment.Length ? investment : InvestmentType.LOW;
        raritiesToShow = raritiesByInvestment[(int)investmentType];
        if (selectedAuction is null)
            return;

        var distribution = GameData.Get<RuntimeAuctionRarityDistributionScriptable>().Data;
        distribution.ComputeDistribution(selectedAuction, GameData.PlayerStatus.level, new(GameData.Get<DatabaseAuctionPoolsScriptable>()));
        rarityProbabilities = distribution.GetDistribution(selectedAuction.id, GameData.PlayerStatus.level)!;
    }

    void FillRarities()
    {
        for (var index = 0; index < rarityContents.Length; index++)
        {
            rarityContents[index].Object.SetActive(index < raritiesToShow.Length);
            if (index >= raritiesToShow.Length)
                continue;
            var rarity = (int)raritiesToShow[index];
            rarityContents[index].Fill(rarity);
            RarityTagFactory.ShowProbability(rarityContents[index], rarity, rarityProbabilities.ElementAtOrDefault(rarity));
        }
    }

    protected override void FillAllItemsCollected()
    {
        if (selectedAuction is null)
            return;

        availableItems = GetAvailableItems(selectedAuction);
        discoveredItems = availableItems.FindAll(static item => GameData.Catalog.HasDiscoveredItem(item.itemConfigId));
        FillDiscoveredItems(discoveredItemsBar);
    }
}
