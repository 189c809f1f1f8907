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
        var player = GameData.Player;
        player.playerWallet.Coins = 60_000;
        player.playerWallet.Gems = player.playerWallet.powerUpKick = player.playerWallet.powerUpCalculator = player.playerWallet.powerUpWallet = 99;
        player.playerStatus.level = PlayerLevel;
        player.playerHaulShop.defaultHaulCar = "pickup";
        player.playerHaulShop.LinkToSettings(GameData.Get<SettingsHaulShopCarScriptable>().Data, GameData.Get<SettingsHaulScriptable>().Data);
        var gameplay = GameData.Gameplay;
        gameplay.selectedAuction = GameData.Get<DatabaseAuctionsScriptable>().GetAuctionById(auctionIdByScene.GetValueOrDefault(sceneId, "coast_5"))!;
        gameplay.sceneId = sceneId;
        gameplay.auctionUnitsData = CreateUnits(gameplay.selectedAuction, sceneId == AuctionPlaces.Barn.Id ? int.MaxValue : MaxItemSize);
        if (sceneId == AuctionPlaces.Stage.Id)
            ConvertToPriceQuiz(gameplay.auctionUnitsData);
        gameplay.requestTask = Task.FromResult(true);
        world.Scenes.Load($"Assets/Auctions/{sceneId}");
    }

    static AuctionUnitsData CreateUnits(SettingsAuctionData auction, int maxItemSize)
    {
        var random = World.Current.Random;
        var itemDatabase = GameData.Items;
        SettingsItemScriptable[] possibleItems = [.. itemDatabase.items.Where(itemType => itemType.Data.size <= maxItemSize)];
        string[] bidderNames = ["EDGAR", "BOB", "ZEZUDI", "DAREZEDIV"];
        return new()
        {
            playerAuctionId = "alone",
            createdAt = GameTimeController.GetServerCurrentTime(),
            units = [.. Enumerable.Range(0, Math.Min(MaxUnits, auction.unitAmount)).Select(_ =>
            {
                List<RuntimeItemData> items = auction.unitOverride is [var unitOverride, ..]
                    ? [itemDatabase.CreateRuntimeItemById(unitOverride.items[0].itemConfigId)]
                    : [.. Enumerable.Range(0, ItemsPerUnit)
                        .Select(_ => itemDatabase.CreateRuntimeItemById(possibleItems[random.Next(possibleItems.Length)].Data.id))];
                items.ForEach(item => item.isNew = random.Next(3) == 0);
                var unitValue = items.Sum(static item => item.price);
                return new AuctionUnitData
                {
                    items = items,
                    initialValue = auction.gameplayType == GameplayType.DUTCH ? unitValue * 3 / 2 : unitValue / 4,
                    bids = bidderNames.ToDictionary(static name => name, _ => (int)(unitValue * (0.5f + 0.4f * random.NextSingle()))),
                };
            })],
        };
    }

    /// <summary>Changes the auction's units for Guess the Price: each unit contains one item, and there are no rival bids.</summary>
    static void ConvertToPriceQuiz(AuctionUnitsData lot)
    {
        lot.units = [.. lot.units[0].items.Take(5).Select(static item => new AuctionUnitData { items = [item] })];
        lot.guessThePriceReward = new() { itemConfigId = lot.units[0].items[0].itemConfigId };
    }
}
