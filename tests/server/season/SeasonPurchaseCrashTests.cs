using static Vantor.EndpointType;

namespace Tests.Server.Season;

/// <summary>Tests purchases during a season. The player has found a relic and has rewards left from the last season, but no season pass yet.</summary>
public sealed class SeasonPurchaseCrashTests : ServerCrashTest
{
    protected override SamplePlayerProgress NewPlayerProgress => SamplePlayerProgress.Full;

    [Fact]
    public async Task Season_purchases_are_charged_once_if_the_server_restarts()
    {
        var player = await SignInNewPlayer();
        var pass = player.playerSeasonPass;
        var (points, relics, before) = (pass.points, pass.relicsCollected.Count, "lights_2025");
        pass.premium = false;
        pass.lastChancePurchase = new() { id = before, level = 5 };
        player.playerWallet.hc = 1000;
        await SavePlayer(player);
        var settings = new Settings(Path.Combine(AppContext.BaseDirectory, "content"));
        settings.LoadAll();
        var seasons = settings.Get<SettingsSeasonPassScriptable>().Data;

        // collects the points of the next relic, which the player has found already
        var relic = seasons.GetSeasonPassById(pass.id)!.relicItems[relics];
        var paid = (await SendWithServerCrash<SeasonPassResponse>("POST", PostCollectRelicPointsSeasonPass,
            new CollectRelicPointsRequest { seasonId = pass.id, itemConfigId = relic.itemConfigId })).playerSeasonPass!;
        Assert.Equal((points + relic.points, relics + 1), (paid.points, paid.relicsCollected.Count));

        // waits for two weeks, after which the practice card has enough money for the season pass
        await GetResponse<PaymentPricesResponse>("store/payments");
        await PassTimeAndSignIn(TimeSpan.FromDays(14));
        var order = (await SendWithServerCrash<PaymentResponse>("POST", "store/pay",
            new ChargePlayerRequest { storeProductId = "season_pass_premium" })).order!;
        await SendWithServerCrash<GameResponseBase>("POST", PostPurchaseStoreItem,
            new SendPurchaseRequest { gameProductId = order.gameProductId, receipt = order.receipt });
        var gems = (await GetResponse<PlayerData>(GetPlayerGameState)).playerWallet.hc;
        var purchase = await SendWithServerCrash<GameResponseBase>("POST", PostPurchaseStoreItem,
            new SendPurchaseRequest { gameProductId = "last_chance_free" });
        Assert.Equal(3, purchase.mysteryboxData.Count);

        var after = await GetResponse<PlayerData>(GetPlayerGameState);
        Assert.Equal((true, null), (after.playerSeasonPass.premium, after.playerSeasonPass.lastChancePurchase));
        var inBoxes = purchase.mysteryboxData.SelectMany(static box => box.rewards)
            .Where(static reward => reward.GetRewardSubType() == CurrencyType.HC).Sum(static reward => reward.value);
        Assert.Equal(gems - 150 + inBoxes, after.playerWallet.hc);
        Assert.Equal(0, (await GetResponse<PaymentPricesResponse>("store/payments")).account.values[0]);
    }
}
