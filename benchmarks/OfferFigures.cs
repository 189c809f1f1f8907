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
                var ad = ShowAd();
                var sum = 0.0;
                do
                    sum += city.MeasureFrameTime();
                while (city.World.Scenes.Find<FakeMediationCanvas>()!.window.LocalScale.X < 1);
                return sum;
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
            GameData.Wallet.piggyBank =
                new() { piggyId = "big", currentAmount = 200, dateStarted = GameTimeController.GetServerCurrentTime() };
            var ads = GameData.AdsState;
            ads.Update(new(), GameData.Get<SettingsGlobalAdsScriptable>().Data.adControlConfig);
            ads.hasRewardedAdAvailable = true;
            HelperCity.GoToCityPage();
            for (var frame = 0; frame < SettlingFrames; frame++)
                city.RunFrame();
            if (city.World.Scenes.Find<RewardedVideoCityObjView>() is null || city.World.Scenes.Find<PiggyBankIcon>() is not { transition.hasEntered: true })
                throw new InvalidOperationException("there is no pig, or no gift");
            return FigureRunner.MeasureMedian(Frames, city.MeasureFrameAllocation);
        })),
    ];

    static Task ShowAd() => new BuiltInAdService().Show(AdType.VIDEO);
}
