namespace Vantor;

/// <summary>Whole auctions without a server, to look at: <c>./play --page auction_barn</c>.</summary>
static class AuctionSamples
{
    /// <summary>What is held in places of their own.</summary>
    static readonly Dictionary<string, string> auctions = new() { ["auction_alley"] = "bid_or_pass_1", ["auction_market"] = "dutch_1", ["auction_vault"] = "lost_temple_1", ["auction_stage"] = "guess_1" };

    const int Units = 2, Finds = 12, Level = 12, LargestElsewhere = 9;

    public static void Register(World world)
    {
        foreach (var place in AuctionPlaces.All)
            world.Scenes.Register(place.Id, _ => Build(place));
        world.Scenes.Register("kicked_out", static _ =>
        {
            Build(AuctionPlaces.Garage);
            EventManager.Instance.AddListener<OnAuctionOpened>(static _ =>
            {
                Send(new OnBotUsedKick(1));
                new AuctionPauseSettings { pauseEverything = true }.Trigger();
            });
        });
    }

    static void Build(AuctionPlace place)
    {
        new SceneObject("pages").Add<PagesController>();
        SampleCity.UseWithoutPlayer();
        var player = Containers.Get<RuntimePlayerDataScriptable>().Data;
        player.playerWallet.sc = 60_000;
        player.playerWallet.hc = player.playerWallet.powerUpKick = player.playerWallet.powerUpCalculator = player.playerWallet.powerUpWallet = 99;
        player.playerStatus.level = Level;
        player.playerHaulShop.defaultHaulCar = "pickup";
        player.playerHaulShop.SetSettings(Containers.Get<SettingsHaulShopCarScriptable>().Data, Containers.Get<SettingsHaulScriptable>().Data);
        var gameplay = Containers.Get<RuntimeGameplayScriptable>().Data;
        gameplay.selectedAuction = Containers.Get<DatabaseAuctionsScriptable>().GetAuctionById(auctions.GetValueOrDefault(place.Id, "coast_5"))!;
        gameplay.sceneId = place.Id;
        gameplay.auctionUnitsData = Draw(gameplay.selectedAuction, place == AuctionPlaces.Barn ? int.MaxValue : LargestElsewhere);
        if (place == AuctionPlaces.Stage)
            AskPrices(gameplay.auctionUnitsData);
        gameplay.requestTask = Task.FromResult(true);
        SellEverything();
        AuctionScene.Build(place);
    }

    /// <summary>Whoever asks gets what he wants to buy, so that helps can be seen too.</summary>
    static void SellEverything() => EventManager.Instance.AddListener<TriggerWebRequest>(static e => e.asyncReturn?.Invoke(new("{}", isSuccess: true, 200, "")));

    static AuctionUnitsData Draw(SettingsAuctionData auction, int largest)
    {
        var random = World.Current.Random;
        var kinds = Containers.Get<DatabaseItemsScriptable>();
        SettingsItemScriptable[] fitting = [.. kinds.items.Where(kind => kind.Data.size <= largest)];
        string[] people = ["EDGAR", "BOB", "ZEZUDI", "DAREZEDIV"];
        return new()
        {
            playerAuctionId = "sample",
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

    /// <summary>The quiz has one find behind each door, and nobody else bids.</summary>
    static void AskPrices(AuctionUnitsData lot)
    {
        lot.units = [.. lot.units[0].items.Take(5).Select(static item => new AuctionUnitData { items = [item] })];
        lot.guessThePriceReward = new() { itemConfigId = lot.units[0].items[0].itemConfigId };
    }
}
