namespace Tests.Content;

/// <summary>Checks the settings of every pin on the map, and of the auctions at these pins.</summary>
public sealed class MapContentTests
{
    static readonly DatabaseGlobalSettingsScriptable settings = new(new SettingsFolder(ContentFolder.GetSubfolderPath("settings")));
    static readonly MapGameplayPinsData mapSettings = settings.Get<SettingsMapGameplayPinsScriptable>().Data;
    static readonly DatabaseAuctionsScriptable auctions = settings.Get<DatabaseAuctionsScriptable>();
    static readonly DatabaseAuctionPoolsScriptable pools = settings.Get<DatabaseAuctionPoolsScriptable>();
    static readonly GameplayPinData[] trailPins =
        [.. mapSettings.gameplayPinsData.Where(static pin => pin.progressionPinNumber > 0).OrderBy(static pin => pin.progressionPinNumber)];

    [Fact]
    public void Each_progression_pin_requires_the_goals_of_the_previous_pin()
    {
        Assert.Equal(Enumerable.Range(1, trailPins.Length), trailPins.Select(static pin => pin.progressionPinNumber));
        var level = -1;
        for (var stop = 0; stop < trailPins.Length; stop++)
        {
            var auction = auctions.GetAuctionById(trailPins[stop].auctionsData[0].auctionId)!;
            var before = auction.playableWhen.Where(static requirement => requirement.requirementSubType == RequirementsType.COMPLETED_OTHER_PIN_GOALS)
                .Select(static requirement => requirement.value);
            Assert.Equal(stop == 0 ? [] : [trailPins[stop - 1].id], before);
            Assert.InRange(auction.GetLevel(), level, 60);
            level = auction.GetLevel();
            Assert.True(trailPins[stop].levelGoal!.GetIntValue() > 0);

            // the map must show the pin before the player can unlock it
            Assert.All(trailPins[stop].showWhen, requirement => Assert.True(requirement.GetIntValue() <= auction.GetLevel()));
        }
    }

    /// <summary>
    /// A hidden auction is only open for an hour. The map opens at the player's latest progression pin, so the auction's pin must lie near that one.
    /// </summary>
    [Fact]
    public void Hidden_auctions_are_close_to_the_latest_progression_pin_of_their_level()
    {
        foreach (var secret in mapSettings.GetPinsByType(MapPinType.HIDDEN))
        {
            var level = auctions.GetAuctionById(secret.auctionsData[0].auctionId)!.GetLevel();
            var offset = secret.pinPosition - trailPins.Last(stop => auctions.GetAuctionById(stop.auctionsData[0].auctionId)!.GetLevel() <= level).pinPosition;
            Assert.True(MathF.Abs(offset.X) < 50 && MathF.Abs(offset.Y) < 25, secret.id);
        }
    }

    [Fact]
    public void Scavenge_hunt_items_can_be_found_at_the_pin_of_the_hunt()
    {
        var hunts = mapSettings.gameplayPinsData.FindAll(static pin => pin.scavengeHunt is not null);
        Assert.NotEmpty(hunts);
        foreach (var pin in hunts)
        {
            var found = pin.auctionsData.Select(static offer => auctions.GetAuctionById(offer.auctionId)!)
                .SelectMany(static auction => auction.defaultPoolSpawn.Concat(auction.extraPoolSpawn))
                .SelectMany(static spawn => spawn.pools).SelectMany(static pool => pools.GetPoolById(pool.poolConfigId)!.items)
                .Select(static item => item.itemConfigId).ToHashSet();
            Assert.Empty(pools.GetPoolById(pin.scavengeHunt!.id)!.items.Select(static item => item.itemConfigId).Except(found));
        }
    }

    /// <summary>
    /// Every item of the catalog must come from an auction that stays open, from a season, or from an assembly hall. The auctions for a single Big 5 collection
    /// are left out, because they don't stay open. So are those for other single collections, because their pins only appear after the player has found the
    /// collection's first item elsewhere.
    /// </summary>
    [Fact]
    public void Every_catalog_item_can_still_be_obtained_at_the_last_level()
    {
        auctions.InitializeAuctionsReferences();
        var offered = mapSettings.gameplayPinsData
            .Where(static pin => pin.mapPinType is not (MapPinType.BIG_FIVE or MapPinType.BIG_FIVE_COLLECTION or MapPinType.COLLECTION))
            .SelectMany(static pin => pin.auctionsData).SelectMany(static offer => auctions.GetAuctionById(offer.auctionId)!.GetAvailableAuctionItems(60).Keys);
        var relics = settings.Get<SettingsSeasonPassScriptable>().Data.seasons
            .SelectMany(static season => season.relicItems).Select(static relic => relic.itemConfigId);
        var built = settings.Get<SettingsFrameItemsConfigScriptable>().Data.frameItems.Select(static frame => frame.newItemId);
        var listed = settings.Get<DatabaseItemsScriptable>().items
            .Select(static item => item.Data)
            .Where(static item => !item.excludeFromCatalog)
            .Select(static item => item.id);
        Assert.Empty(listed.Except([.. offered, .. relics, .. built]));
    }

    [Fact]
    public void Auction_for_collections_of_one_rarity_offers_all_of_their_items()
    {
        foreach (var auction in mapSettings.GetPinsByType(MapPinType.ALL_COLLECTIONS).SelectMany(static pin => pin.auctionsData)
            .Select(static offer => auctions.GetAuctionById(offer.auctionId)!))
        {
            var pieces = auction.extraPoolSpawn.SelectMany(static spawn => spawn.pools)
                .SelectMany(static pool => pools.GetPoolById(pool.poolConfigId)!.items).Select(static item => item.itemConfigId);
            var listed = settings.Get<SettingsCollectionsScriptable>().Data.collections.Where(one =>
                one is { collectionType: CollectionType.NORMAL, collectionSubType: "" } && $"{one.rarity}" == auction.playableWhen.Single().value);
            Assert.Equal(listed.SelectMany(static one => one.slotsData).Select(static slot => slot.itemConfigId).Order(), pieces.Order());
        }
    }

    [Fact]
    public void Auction_entry_never_costs_more_energy_than_the_player_can_have()
    {
        var economy = settings.Get<SettingsEconomyConfigScriptable>().Data;
        foreach (var auction in mapSettings.gameplayPinsData.SelectMany(static pin => pin.auctionsData)
            .Select(static offer => auctions.GetAuctionById(offer.auctionId)!))
            foreach (var cost in auction.entrances.SelectMany(static entry => entry.cost).Where(static cost => cost.currencySubType == "ENERGY"))
                Assert.True(cost.price <= economy.GetEnergyLimits(Math.Max(1, auction.GetLevel())), auction.id);
    }

    [Fact]
    public void Auction_scene_matches_the_place_shown_by_its_map_pin()
    {
        var sceneIds = auctions.auctions.SelectMany(static auction => auction.sceneIds).ToHashSet();
        var named = (from pin in mapSettings.gameplayPinsData
                     let set = $"auction_{pin.cityPlace}".ToLowerInvariant()
                     where sceneIds.Contains(set)
                     from offer in pin.auctionsData
                     select (offer.auctionId, Expected: set, Sold: string.Join(',', auctions.GetAuctionById(offer.auctionId)!.sceneIds))).ToArray();
        Assert.NotEmpty(named);
        Assert.DoesNotContain(named, static entry => entry.Sold != entry.Expected);
    }
}
