namespace Vantor;

/// <summary>Starts complete auctions without a server, with random storage units.</summary>
public static class StandaloneAuction
{
    /// <summary>The auction that takes place in each scene. All other scenes have an auction of the coast.</summary>
    static readonly Dictionary<string, string> auctionIdByScene =
        new() { ["auction_alley"] = "bid_or_pass_1", ["auction_market"] = "dutch_1", ["auction_vault"] = "lost_temple_1", ["auction_stage"] = "guess_1" };

    const int MaxUnits = 2, ItemsPerUnit = 12, PlayerLevel = 12, MaxItemSize = 9;

    /// <summary>Starts an auction in the given scene, and ends the current one if there is one.</summary>
    public static void StartAuction(World world, string sceneId)
    {
        SampleCity.EnsurePlayerExists();
        PreparePlayer(GameData.Player);
        var gameplay = GameData.Gameplay;
        var auctionId = auctionIdByScene.GetValueOrDefault(sceneId, "coast_5");
        gameplay.selectedAuction = GameData.Get<DatabaseAuctionsScriptable>().GetAuctionById(auctionId)!;
        gameplay.sceneId = sceneId;

        // only barns contain items of any size
        gameplay.auctionUnitsData = CreateLot(gameplay.selectedAuction, sceneId == AuctionPlaces.Barn.Id ? int.MaxValue : MaxItemSize);
        if (sceneId == AuctionPlaces.Stage.Id)
            ConvertToPriceQuiz(gameplay.auctionUnitsData);

        // the auction begins with these units, as if a server had sent them
        gameplay.requestTask = Task.FromResult(true);
        world.Scenes.Load($"Assets/Auctions/{sceneId}");
    }

    /// <summary>Gives the player a level, enough money and power-ups, and a car.</summary>
    static void PreparePlayer(PlayerData player)
    {
        var wallet = player.playerWallet;
        wallet.Coins = 60_000;
        wallet.Gems = 99;
        wallet.powerUpKick = 99;
        wallet.powerUpCalculator = 99;
        wallet.powerUpWallet = 99;
        player.playerStatus.level = PlayerLevel;

        player.playerHaulShop.defaultHaulCar = "pickup";
        player.playerHaulShop.LinkToSettings(GameData.Get<SettingsHaulShopCarScriptable>().Data, GameData.Get<SettingsHaulScriptable>().Data);
    }

    static AuctionUnitsData CreateLot(SettingsAuctionData auction, int maxItemSize)
    {
        SettingsItemScriptable[] possibleItems = [.. GameData.Items.items.Where(itemType => itemType.Data.size <= maxItemSize)];
        var unitCount = Math.Min(MaxUnits, auction.unitAmount);
        return new()
        {
            playerAuctionId = "alone",
            createdAt = GameTimeController.GetServerCurrentTime(),
            units = [.. Enumerable.Range(0, unitCount).Select(_ => CreateUnit(auction, possibleItems, World.Current.Random))],
        };
    }

    static AuctionUnitData CreateUnit(SettingsAuctionData auction, SettingsItemScriptable[] possibleItems, Random random)
    {
        string[] bidderNames = ["EDGAR", "BOB", "ZEZUDI", "DAREZEDIV"];
        var items = CreateItems(auction, possibleItems, random);
        items.ForEach(item => item.isNew = random.Next(3) == 0);
        var unitValue = items.Sum(static item => item.price);
        return new()
        {
            items = items,
            // the price of a Dutch auction begins above the unit's value, and falls
            initialValue = auction.gameplayType == GameplayType.DUTCH ? unitValue * 3 / 2 : unitValue / 4,
            bids = bidderNames.ToDictionary(static name => name, _ => DrawBidLimit()),
        };

        // the limit of each rival is between 50 and 90 % of the unit's value
        int DrawBidLimit() => (int)(unitValue * (0.5f + 0.4f * random.NextSingle()));
    }

    /// <summary>Creates the items of a storage unit: the item that the auction always has, or random ones.</summary>
    static List<RuntimeItemData> CreateItems(SettingsAuctionData auction, SettingsItemScriptable[] possibleItems, Random random)
    {
        var fixedItem = auction.unitOverride.FirstOrDefault()?.items[0];
        if (fixedItem is not null)
            return [GameData.Items.CreateRuntimeItemById(fixedItem.itemConfigId)];

        var items = new List<RuntimeItemData>();
        for (var index = 0; index < ItemsPerUnit; index++)
            items.Add(GameData.Items.CreateRuntimeItemById(possibleItems[random.Next(possibleItems.Length)].Data.id));
        return items;
    }

    /// <summary>Changes the auction's units for Guess the Price: each unit contains one item, and there are no rival bids.</summary>
    static void ConvertToPriceQuiz(AuctionUnitsData lot)
    {
        lot.units = [.. lot.units[0].items.Take(5).Select(static item => new AuctionUnitData { items = [item] })];
        lot.guessThePriceReward = new() { itemConfigId = lot.units[0].items[0].itemConfigId };
    }
}
