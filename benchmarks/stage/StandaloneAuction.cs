namespace Vantor;

/// <summary>Starts complete auctions without a server, with randomly drawn lots.</summary>
public static class StandaloneAuction
{
    /// <summary>The auction that is held at each place. All other places hold an auction of the coast.</summary>
    static readonly Dictionary<string, string> auctions =
        new() { ["auction_alley"] = "bid_or_pass_1", ["auction_market"] = "dutch_1", ["auction_vault"] = "lost_temple_1", ["auction_stage"] = "guess_1" };

    const int Units = 2, Finds = 12, Level = 12, MaxItemSize = 9;

    /// <summary>Starts an auction at the given place and ends the current one, if there is one.</summary>
    public static void Start(World world, string place)
    {
        SampleCity.UseWithoutPlayer();
        var player = DataContainers.Get<RuntimePlayerDataScriptable>().Data;
        player.playerWallet.sc = 60_000;
        player.playerWallet.hc = player.playerWallet.powerUpKick = player.playerWallet.powerUpCalculator = player.playerWallet.powerUpWallet = 99;
        player.playerStatus.level = Level;
        player.playerHaulShop.defaultHaulCar = "pickup";
        player.playerHaulShop.SetSettings(DataContainers.Get<SettingsHaulShopCarScriptable>().Data, DataContainers.Get<SettingsHaulScriptable>().Data);
        var gameplay = DataContainers.Get<RuntimeGameplayScriptable>().Data;
        gameplay.selectedAuction = DataContainers.Get<DatabaseAuctionsScriptable>().GetAuctionById(auctions.GetValueOrDefault(place, "coast_5"))!;
        gameplay.sceneId = place;
        gameplay.auctionUnitsData = Draw(gameplay.selectedAuction, place == AuctionPlaces.Barn.Id ? int.MaxValue : MaxItemSize);
        if (place == AuctionPlaces.Stage.Id)
            ConvertToPriceQuiz(gameplay.auctionUnitsData);
        gameplay.requestTask = Task.FromResult(true);
        world.Scenes.Load($"Assets/Auctions/{place}");
    }

    static AuctionUnitsData Draw(SettingsAuctionData auction, int largest)
    {
        var random = World.Current.Random;
        var kinds = DataContainers.Get<DatabaseItemsScriptable>();
        SettingsItemScriptable[] fitting = [.. kinds.items.Where(kind => kind.Data.size <= largest)];
        string[] people = ["EDGAR", "BOB", "ZEZUDI", "DAREZEDIV"];
        return new()
        {
            playerAuctionId = "alone",
            createdAt = GameTimeController.GetServerCurrentTime(),
            units = [.. Enumerable.Range(0, Math.Min(Units, auction.unitAmount)).Select(_ =>
            {
                List<RuntimeItemData> items = auction.unitOverride is [var own, ..] ? [kinds.CreateRuntimeItemById(own.items[0].itemConfigId)]
                    : [.. Enumerable.Range(0, Finds).Select(_ => kinds.CreateRuntimeItemById(fitting[random.Next(fitting.Length)].Data.id))];
                items.ForEach(item => item.isNew = random.Next(3) == 0);
                var worth = items.Sum(static item => item.price);
                return new AuctionUnitData
                {
                    items = items,
                    initialValue = auction.gameplayType == GameplayType.DUTCH ? worth * 3 / 2 : worth / 4,
                    bids = people.ToDictionary(static name => name, _ => (int)(worth * (0.5f + 0.4f * random.NextSingle()))),
                };
            })],
        };
    }

    /// <summary>Changes a lot for the price quiz: each unit holds one item, and there are no rival bids.</summary>
    static void ConvertToPriceQuiz(AuctionUnitsData lot)
    {
        lot.units = [.. lot.units[0].items.Take(5).Select(static item => new AuctionUnitData { items = [item] })];
        lot.guessThePriceReward = new() { itemConfigId = lot.units[0].items[0].itemConfigId };
    }
}
