using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>What the pins of the map give, take and count.</summary>
public sealed class MapOperationsTests : OperationsTest
{
    [Fact]
    public void A_hunt_is_paid_once_when_all_its_finds_are_discovered()
    {
        var request = new CollectScavengeRequest { pinConfigId = "Auction_Core_1" };
        var pool = settings.Get<DatabaseAuctionPoolsScriptable>().GetPoolById("category_toys")!.items;
        foreach (var item in pool)
        {
            IsRefused(PostCollectScavenge, request);
            Player.Catalogue.kinds[item.itemConfigId] = new();
        }
        IsRefused(PostCollectScavenge, new CollectScavengeRequest { pinConfigId = "Auction_Core_2" });
        var coins = Player.Wallet.sc;
        for (var twice = 0; twice < 2; twice++)
            Assert.True(Ask<ResponsePostCollectScavenge>(PostCollectScavenge, request).playerPinData!.hasCollectedScavenge);
        Assert.Equal(coins + 800, Player.Wallet.sc);
    }

    [Fact]
    public void A_pin_is_bought_once_by_who_meets_its_requirements()
    {
        var pin = settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById("Auction_Core_5")!;
        var request = new PurchaseMapPinRequest { pinConfigId = pin.id };
        pin.unlockCost = Currencies.CreateCost(CurrencyType.SC, 700);
        try
        {
            Player.Wallet.sc = 1000;
            IsRefused(PostPurchaseMapPin, request);
            Enrich();
            Player.Wallet.sc = 699;
            IsRefused(PostPurchaseMapPin, request);
            Player.Wallet.sc = 1000;
            for (var twice = 0; twice < 2; twice++)
                Assert.True(Ask<ResponsePostPurchaseMapPin>(PostPurchaseMapPin, request).playerPinData!.isBought);
            Assert.Equal(300, Player.Wallet.sc);
        }
        finally
        {
            pin.unlockCost = null;
        }
    }

    [Fact]
    public void Units_won_at_a_pin_count_for_its_goal_and_no_others()
    {
        void Win(string auction, int units) => Families.Create(settings).OfType<MapFamily>().Single()
            .Hear(Player, new AuctionFinished(auction, "Auction_Core_1", units, [], 0), Now);

        Win("coast_2", 2);
        Win("coast_1", 1);
        Assert.Equal((1, false), (Player.OwnPin("Auction_Core_1").progress, Player.OwnPin("Auction_Core_1").hasCompletedGoals));
        Win("coast_1", 2);
        Win("coast_1", 2);
        var seen = Assert.Single(Player.ReadAll(Now).mapPinsData.playerPins);
        Assert.Equal((2, true), (seen.progress, seen.hasCompletedGoals));
    }
}
