using Vantor.Theatre;

namespace Bench;

/// <summary>Measures the speed and memory of rewarded ads, the piggy bank and the gift in the city.</summary>
static class OfferFigures
{
    const int Frames = 200, SettlingFrames = 500;

    public static IEnumerable<Figure> All =>
    [
        new("offers", "time until an ad is shown", "ms", 500,
            static () => FigureRunner.MeasureMedian(3, static () => CityMenuFigures.MeasureInCity(static city =>
            {
                ShowAd();
                return city.MeasureUntil(() => city.World.Scenes.Find<FakeMediationCanvas>()!.window.LocalScale.X >= 1);
            }))),
        new("offers", "frame time of an ad over an auction, at low quality", "ms", 28,
            static () => AuctionFigures.MeasureInAuction(hasWindow: true, static game =>
            {
                game.RunUntilPage(AuctionPageNames.Auction);
                ShowAd();
                game.RunSteps(Frames);
                return FigureRunner.MeasureMedian(Frames / 8, game.MeasureFrameTime);
            })),
        new("offers", "bytes allocated in an idle frame with piggy bank and gift", "B", 0, static () => CityMenuFigures.MeasureInCity(static city =>
        {
            ShowPiggyBankAndGift(city);
            return FigureRunner.MeasureMedian(Frames, city.MeasureFrameAllocation);
        })),
    ];

    /// <summary>Shows the piggy bank and the gift in the city, and waits until nothing moves any more.</summary>
    static void ShowPiggyBankAndGift(CityMenuFigures.BenchmarkCity city)
    {
        GameData.Wallet.piggyBank = new() { piggyId = "big", currentAmount = 200, dateStarted = GameTimeController.GetServerCurrentTime() };
        var ads = GameData.AdsState;
        ads.Update(watched: new(), GameData.Get<SettingsGlobalAdsScriptable>().Data.adControlConfig);
        ads.hasRewardedAdAvailable = true;
        HelperCity.GoToCityPage();
        for (var frame = 0; frame < SettlingFrames; frame++)
            city.RunFrame();

        var hasGift = city.World.Scenes.Find<RewardedVideoCityObjView>() is not null;
        var hasPiggyBank = city.World.Scenes.Find<PiggyBankIcon>()?.transition.hasEntered == true;
        if (!hasGift || !hasPiggyBank)
            throw new InvalidOperationException("there is no pig, or no gift");
    }

    static Task ShowAd() => new BuiltInAdService().Show(AdType.VIDEO);
}
