using static Vantor.EndpointType;

namespace Tests.Server.Season;

/// <summary>Tests purchases during a season. The player has found a relic and has rewards left from the last season, but no season pass yet.</summary>
public sealed class SeasonPurchaseCrashTests : ServerCrashTest
{
    protected override SamplePlayerProgress NewPlayerProgress => SamplePlayerProgress.Full;

    Task<PlayerData> GetPlayer() => GetResponse<PlayerData>(GetPlayerGameState);

    Task<GameResponseBase> CollectPurchase(SendPurchaseRequest request) => SendWithServerCrash<GameResponseBase>(PostPurchaseStoreItem, request);

    [Fact]
    public async Task Season_purchases_are_charged_once_if_the_server_restarts()
    {
        const int lastChancePrice = 150;

        // the player has no season pass, and can still buy a last-chance offer of an old season
        var player = await SignInNewPlayer();
        var pass = player.playerSeasonPass;
        pass.premium = false;
        pass.lastChancePurchase = new() { id = "lights_2025", level = 5 };
        player.playerWallet.Gems = 1000;
        await SavePlayer(player);

        // collects the points of the next relic, which the player has found already
        var relic = FindNextRelic(pass);
        var passWithRelic = (await SendWithServerCrash<SeasonPassResponse>(PostCollectRelicPointsSeasonPass,
            new CollectRelicPointsRequest { seasonId = pass.id, itemConfigId = relic.itemConfigId })).playerSeasonPass!;
        Assert.Equal(pass.points + relic.points, passWithRelic.points);
        Assert.Equal(pass.relicsCollected.Count + 1, passWithRelic.relicsCollected.Count);

        // waits for two weeks, after which the practice card has enough money for the season pass
        await GetResponse<PaymentPricesResponse>("store/payments");
        await PassTimeAndSignIn(TimeSpan.FromDays(14));
        var order = (await SendWithServerCrash<PaymentResponse>("store/pay",
            new ChargePlayerRequest { storeProductId = "season_pass_premium" })).order!;
        await CollectPurchase(new() { gameProductId = order.gameProductId, receipt = order.receipt });

        // pays gems for the last-chance offer of the old season, which consists of three mystery boxes
        var gemsBefore = (await GetPlayer()).playerWallet.Gems;
        var boxes = (await CollectPurchase(new() { gameProductId = "last_chance_free" })).mysteryboxData;
        Assert.Equal(3, boxes.Count);
        var gemsInBoxes = boxes.SelectMany(static box => box.rewards)
            .Where(static reward => reward.GetRewardSubType() == CurrencyType.HC).Sum(static reward => reward.value);

        // the player has bought both, and has paid each price once
        var after = await GetPlayer();
        Assert.True(after.playerSeasonPass.premium);
        Assert.Null(after.playerSeasonPass.lastChancePurchase);
        Assert.Equal(gemsBefore - lastChancePrice + gemsInBoxes, after.playerWallet.Gems);
        var moneyOnCard = (await GetResponse<PaymentPricesResponse>("store/payments")).account.values[0];
        Assert.Equal(0, moneyOnCard);
    }

    /// <summary>Returns the first relic of the season for which the player hasn't collected the points yet.</summary>
    static RelicItem FindNextRelic(PlayerSeasonPassData pass)
    {
        var settings = new Settings(Path.Combine(AppContext.BaseDirectory, "content"));
        settings.LoadAll();
        return settings.Get<SettingsSeasonPassScriptable>().Data.GetSeasonPassById(pass.id)!.relicItems[pass.relicsCollected.Count];
    }
}
