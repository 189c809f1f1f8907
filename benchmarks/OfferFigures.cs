using Vantor.Theatre;

namespace Bench;

/// <summary>Measures the speed and memory of rewarded ads, the piggy bank and the gift in the city.</summary>
static class OfferFigures
{
    const int Frames = 200, Settling = 500;

    public static IEnumerable<Figure> All =>
    [
        new("offers", "time until an ad is shown", "ms", 500, static () => FigureTable.MeasureMedian(3, static () => CityMenuFigures.Run(static city =>
        {
            var ad = Begin();
            var sum = 0.0;
            do
                sum += city.Time();
            while (city.World.Scenes.Find<FakeMediationCanvas>()!.window.LocalScale.X < 1);
            return sum;
        }))),
        new("offers", "frame time of an ad over an auction, at low quality", "ms", 28, static () => AuctionFigures.With(hasWindow: true, static game =>
        {
            game.RunUntil(AuctionPages.Auction);
            Begin();
            game.Pass(Frames);
            return FigureTable.MeasureMedian(Frames / 8, game.TimeOfFrame);
        })),
        new("offers", "bytes allocated in an idle frame with piggy bank and gift", "B", 0, static () => CityMenuFigures.Run(static city =>
        {
            DataContainers.Get<RuntimePlayerWalletScriptable>().Data.piggyBank =
                new() { piggyId = "big", currentAmount = 200, dateStarted = GameTimeController.GetServerCurrentTime() };
            var ads = DataContainers.Get<RuntimeAdsStateScriptable>().Data;
            ads.Update(new(), DataContainers.Get<SettingsGlobalAdsScriptable>().Data.adControlConfig);
            ads.hasRewardedAdAvailable = true;
            HelperCity.GoToCityPage();
            for (var frame = 0; frame < Settling; frame++)
                city.Frame();
            if (city.World.Scenes.Find<RewardedVideoCityObjView>() is null || city.World.Scenes.Find<PiggyBankIcon>() is not { transition.hasEntered: true })
                throw new InvalidOperationException("there is no pig, or no gift");
            return FigureTable.MeasureMedian(Frames, city.Allocated);
        })),
    ];

    static Task Begin() => new TheatreAdService().Show(AdType.VIDEO);
}
