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

    /// <summary>The probability of each <see cref="Rarity"/> in percent, in the order of its values.</summary>
    int[] rarityProbabilities = [];

    public override void Fill()
    {
        // also counts the items that can only be won at a higher player level
        useMaxLevelForAvailableItems = true;
        base.Fill();

        investmentType = GetShownInvestmentType(selectedPinData);
        UpdateRarities();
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

    /// <summary>Shows a marker for the selected map pin and some of its neighbours on the main trail.</summary>
    void UpdateTrailMarkers()
    {
        if (trailMarkerRow is null)
            return;

        ReturnMarkers();
        var trailPins = GameData.MapPins.gameplayPins
            .Where(static pin => pin.gameplayPinData.IsMainTrail())
            .OrderBy(static pin => pin.gameplayPinData.progressionPinNumber)
            .ToArray();

        // the selected pin is in the middle, except near the ends of the trail. The numbers of the pins begin with 1
        var selectedIndex = selectedPinData.progressionPinNumber - 1;
        var maxFirstIndex = Math.Max(0, trailPins.Length - ShownMarkerCount);
        var firstIndex = Math.Clamp(selectedIndex - ShownMarkerCount / 2, 0, maxFirstIndex);

        foreach (var pin in trailPins.Skip(firstIndex).Take(ShownMarkerCount))
            AddTrailMarker(trailMarkerRow, pin);
    }

    void AddTrailMarker(SceneObject row, BaseGameplayPin pin)
    {
        var isUnlocked = pin.gameplayPinSaveData.pinState == PinGameplayState.ENABLED;
        var isCompleted = GameData.Player.mapPinsData.GetMapPinStateData(pin.gameplayPinData.id)?.hasCompletedGoals == true;
        var marker = TrailMarker.MarkerTemplate.Take(row);
        marker.ShowPin(pin.gameplayPinData, isUnlocked, isCompleted, isSelected: pin == selectedPin);
        trailMarkers.Add(marker);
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

    void UpdateRarities() => ComputeData();

    /// <summary>Finds out which rarities the auction's items can have, and how probable they are.</summary>
    void ComputeData()
    {
        raritiesToShow = raritiesByInvestment[(int)investmentType];
        if (selectedAuction is not null)
            rarityProbabilities = GetRarityProbabilities(selectedAuction);
    }

    /// <summary>Returns for each <see cref="Rarity"/> the probability that the auction contains an item of this rarity, in percent.</summary>
    static int[] GetRarityProbabilities(SettingsAuctionData auction)
    {
        var playerLevel = GameData.PlayerStatus.level;
        var calculator = new ItemProbabilityCalculator(GameData.Get<DatabaseAuctionPoolsScriptable>());

        // the probabilities are calculated only once for each auction and player level, and then stored
        var storedProbabilities = GameData.Get<RuntimeAuctionRarityDistributionScriptable>().Data;
        storedProbabilities.ComputeDistribution(auction, playerLevel, calculator);
        return storedProbabilities.GetDistribution(auction.id, playerLevel)!;
    }

    /// <summary>Returns the investment type whose texts and rarities the panel shows. Uses the lowest one for map pins without a valid type.</summary>
    static InvestmentType GetShownInvestmentType(GameplayPinData pin)
    {
        var investment = pin.GetInvestmentType() ?? InvestmentType.LOW;
        var isValid = (int)investment >= 0 && (int)investment < raritiesByInvestment.Length;
        return isValid ? investment : InvestmentType.LOW;
    }

    /// <summary>Shows a tag for each rarity that the items can have. Hides the tags that aren't needed.</summary>
    void FillRarities()
    {
        for (var index = 0; index < rarityContents.Length; index++)
        {
            var tag = rarityContents[index];
            var isUsed = index < raritiesToShow.Length;
            tag.Object.SetActive(isUsed);
            if (isUsed)
                ShowRarity(tag, raritiesToShow[index]);
        }
    }

    void ShowRarity(RarityContent tag, Rarity rarity)
    {
        var percent = rarityProbabilities.ElementAtOrDefault((int)rarity);
        RarityTagFactory.ShowRarityWithProbability(tag, rarity, percent);
    }

    protected override void FillAllItemsCollected()
    {
        if (selectedAuction is null)
            return;

        UpdateAvailableAndDiscoveredItems(selectedAuction);
        FillDiscoveredItems(discoveredItemsBar);
    }
}
