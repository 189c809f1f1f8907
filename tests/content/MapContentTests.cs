namespace Tests.Content;

/// <summary>Checks the settings of every pin on the map, and of the auctions at these pins.</summary>
public sealed class MapContentTests
{
    /// <summary>The highest level that a player can reach.</summary>
    const int LastLevel = 60;

    static readonly DatabaseGlobalSettingsScriptable settings = new(new SettingsFolder(ContentFolder.GetSubfolderPath("settings")));
    static readonly MapGameplayPinsData mapSettings = settings.Get<SettingsMapGameplayPinsScriptable>().Data;
    static readonly DatabaseAuctionsScriptable auctions = settings.Get<DatabaseAuctionsScriptable>();
    static readonly DatabaseAuctionPoolsScriptable pools = settings.Get<DatabaseAuctionPoolsScriptable>();

    /// <summary>The pins that lead the player through the game, in their order.</summary>
    static readonly GameplayPinData[] progressionPins =
        [.. mapSettings.gameplayPinsData.Where(static pin => pin.progressionPinNumber > 0).OrderBy(static pin => pin.progressionPinNumber)];

    [Fact]
    public void Each_progression_pin_requires_the_goals_of_the_previous_pin()
    {
        // the pins must be numbered without gaps
        Assert.Equal(Enumerable.Range(1, progressionPins.Length), progressionPins.Select(static pin => pin.progressionPinNumber));

        var previousLevel = -1;
        for (var index = 0; index < progressionPins.Length; index++)
        {
            var pin = progressionPins[index];
            Assert.True(pin.levelGoal!.GetIntValue() > 0, $"{pin.id} has no goal");

            // the first auction requires no other pin
            var auction = GetFirstAuction(pin);
            string[] expectedPins = index == 0 ? [] : [progressionPins[index - 1].id];
            Assert.Equal(expectedPins, GetPinsWithRequiredGoals(auction));

            // a later auction must not be open to players of a lower level
            var auctionLevel = auction.GetLevel();
            Assert.InRange(auctionLevel, previousLevel, LastLevel);
            previousLevel = auctionLevel;

            // the map must show the pin before the player can enter its auction
            var levelsToShowPin = pin.showWhen.Select(static levelRequirement => levelRequirement.GetIntValue());
            Assert.All(levelsToShowPin, levelToShowPin => Assert.True(levelToShowPin <= auctionLevel));
        }
    }

    static IEnumerable<string> GetPinsWithRequiredGoals(SettingsAuctionData auction) => auction.playableWhen
        .Where(static requirement => requirement.requirementSubType == RequirementsType.COMPLETED_OTHER_PIN_GOALS)
        .Select(static requirement => requirement.value);

    static SettingsAuctionData GetFirstAuction(GameplayPinData pin) => auctions.GetAuctionById(pin.auctionsData[0].auctionId)!;

    /// <summary>
    /// A hidden auction is only open for an hour. The map opens at the player's latest progression pin, so the auction's pin must lie near that one.
    /// </summary>
    [Fact]
    public void Hidden_auctions_are_close_to_the_latest_progression_pin_of_their_level()
    {
        // in units of the map
        const float maxDistanceX = 50, maxDistanceY = 25;
        foreach (var hiddenPin in mapSettings.GetPinsByType(MapPinType.HIDDEN))
        {
            // the last progression pin that is open to a player who has just reached the level of the hidden auction
            var level = GetFirstAuction(hiddenPin).GetLevel();
            var latestProgressionPin = progressionPins.Last(pin => GetFirstAuction(pin).GetLevel() <= level);
            var offset = hiddenPin.pinPosition - latestProgressionPin.pinPosition;
            var isClose = MathF.Abs(offset.X) < maxDistanceX && MathF.Abs(offset.Y) < maxDistanceY;
            Assert.True(isClose, hiddenPin.id);
        }
    }

    [Fact]
    public void Scavenge_hunt_items_can_be_found_at_the_pin_of_the_hunt()
    {
        var huntPins = mapSettings.gameplayPinsData.FindAll(static pin => pin.scavengeHunt is not null);
        Assert.NotEmpty(huntPins);
        foreach (var pin in huntPins)
        {
            // the items that the player must find are in a pool with the id of the hunt
            var huntedItems = GetItemIdsOfPool(pin.scavengeHunt!.id);
            var itemsInAuctions = GetAuctions(pin).SelectMany(static auction => GetItemIds(auction.defaultPoolSpawn.Concat(auction.extraPoolSpawn)));
            Assert.Empty(huntedItems.Except(itemsInAuctions));
        }
    }

    static IEnumerable<SettingsAuctionData> GetAuctions(GameplayPinData pin) =>
        pin.auctionsData.Select(static offer => auctions.GetAuctionById(offer.auctionId)!);

    static IEnumerable<string> GetItemIdsOfPool(string poolId) => pools.GetPoolById(poolId)!.items.Select(static item => item.itemConfigId);

    /// <summary>Returns the items that an auction can draw with these settings. Each of them names one or more item pools.</summary>
    static IEnumerable<string> GetItemIds(IEnumerable<SettingsPoolSpawnData> spawnSettings) =>
        spawnSettings.SelectMany(static spawn => spawn.pools).SelectMany(static pool => GetItemIdsOfPool(pool.poolConfigId));

    /// <summary>Every item must come from an auction that stays open, from a season, or from an assembly hall.</summary>
    [Fact]
    public void Every_catalog_item_can_still_be_obtained_at_the_last_level()
    {
        auctions.InitializeAuctionsReferences();

        // auctions for a single collection don't count: they close again, or open only after the player has found one of the items elsewhere
        var lastingPins = mapSettings.gameplayPinsData
            .Where(static pin => pin.mapPinType is not (MapPinType.BIG_FIVE or MapPinType.BIG_FIVE_COLLECTION or MapPinType.COLLECTION));
        var auctionedItems = lastingPins.SelectMany(GetAuctions).SelectMany(static auction => auction.GetAvailableAuctionItems(LastLevel).Keys);

        var relics = settings.Get<SettingsSeasonPassScriptable>().Data.seasons
            .SelectMany(static season => season.relicItems).Select(static relic => relic.itemConfigId);
        var vehicles = settings.Get<SettingsFrameItemsConfigScriptable>().Data.frameItems.Select(static frame => frame.newItemId);

        var catalogItems = settings.Get<DatabaseItemsScriptable>().items.Select(static item => item.Data)
            .Where(static item => !item.excludeFromCatalog).Select(static item => item.id);
        Assert.Empty(catalogItems.Except([.. auctionedItems, .. relics, .. vehicles]));
    }

    [Fact]
    public void Auction_for_collections_of_one_rarity_offers_all_of_their_items()
    {
        // collections with a sub-type, such as the seasonal ones, aren't part of these auctions
        var normalCollections = settings.Get<SettingsCollectionsScriptable>().Data.collections
            .Where(static collection => collection is { collectionType: CollectionType.NORMAL, collectionSubType: "" });
        foreach (var auction in mapSettings.GetPinsByType(MapPinType.ALL_COLLECTIONS).SelectMany(GetAuctions))
        {
            // the auction's only requirement names the rarity of its collections
            var rarity = auction.playableWhen.Single().value;
            var collections = normalCollections.Where(collection => $"{collection.rarity}" == rarity);
            var expectedItems = collections.SelectMany(static collection => collection.slotsData).Select(static slot => slot.itemConfigId);

            // besides its usual pools, the auction has additional ones, which must contain exactly the items of these collections
            var collectionItems = GetItemIds(auction.extraPoolSpawn);
            Assert.Equal(expectedItems.Order(), collectionItems.Order());
        }
    }

    [Fact]
    public void Auction_entry_never_costs_more_energy_than_the_player_can_have()
    {
        var economy = settings.Get<SettingsEconomyConfigScriptable>().Data;
        foreach (var auction in mapSettings.gameplayPinsData.SelectMany(GetAuctions))
        {
            // the level is -1 if the auction is open to players of every level
            var firstPlayerLevel = Math.Max(1, auction.GetLevel());
            var maxEnergy = economy.GetEnergyLimits(firstPlayerLevel);
            var energyCosts = auction.entrances.SelectMany(static entry => entry.cost).Where(static cost => cost.currencySubType == "ENERGY");
            Assert.All(energyCosts, cost => Assert.True(cost.price <= maxEnergy, auction.id));
        }
    }

    [Fact]
    public void Auction_scene_matches_the_place_shown_by_its_map_pin()
    {
        var existingScenes = auctions.auctions.SelectMany(static auction => auction.sceneIds).ToHashSet();
        var checkedAuctionCount = 0;
        foreach (var pin in mapSettings.gameplayPinsData)
        {
            // the pin shows a kind of place, such as a barn; some kinds have no scene of their own
            var sceneOfPlace = $"auction_{pin.cityPlace}".ToLowerInvariant();
            if (!existingScenes.Contains(sceneOfPlace))
                continue;

            foreach (var auction in GetAuctions(pin))
            {
                Assert.Equal(sceneOfPlace, Assert.Single(auction.sceneIds));
                checkedAuctionCount++;
            }
        }

        // the test has really compared something
        Assert.NotEqual(0, checkedAuctionCount);
    }
}
