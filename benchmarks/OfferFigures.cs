using Vantor.Theatre;

namespace Bench;

/// <summary>Measures the rewarded ads, the piggy bank and the gift in the city.</summary>
static class OfferFigures
{
    const int Frames = 200, Settling = 500;

    public static IEnumerable<Figure> All =>
    [
        new("offers", "until the theater is open", "ms", 500, static () => FigureTable.MeasureMedian(3, static () => CityMenuFigures.Run(static town =>
        {
            var stage = Begin();
            var sum = 0.0;
            do
                sum += town.Time();
            while (town.World.Scenes.Find<FakeMediationCanvas>()!.window.LocalScale.X < 1);
            return sum;
        }))),
        new("offers", "a frame of a play over an auction at the low level", "ms", 28, static () => AuctionFigures.With(device: true, static game =>
        {
            game.RunUntil(AuctionPages.Auction);
            Begin();
            game.Pass(Frames);
            return FigureTable.MeasureMedian(Frames / 8, game.TimeOfFrame);
        })),
        new("offers", "bytes allocated in a quiet frame of the town with pig and gift", "B", 0, static () => CityMenuFigures.Run(static town =>
        {
            DataContainers.Get<RuntimePlayerWalletScriptable>().Data.piggyBank =
                new() { piggyId = "big", currentAmount = 200, dateStarted = GameTimeController.GetServerCurrentTime() };
            var ads = DataContainers.Get<RuntimeAdsStateScriptable>().Data;
            ads.Update(new(), DataContainers.Get<SettingsGlobalAdsScriptable>().Data.adControlConfig);
            ads.hasRewardedAdAvailable = true;
            HelperCity.GoToCityPage();
            for (var frame = 0; frame < Settling; frame++)
                town.Frame();
            if (town.World.Scenes.Find<RewardedVideoCityObjView>() is null || town.World.Scenes.Find<PiggyBankIcon>() is not { transition.hasEntered: true })
                throw new InvalidOperationException("there is no pig, or no gift");
            return FigureTable.MeasureMedian(Frames, town.Allocated);
        })),
    ];

    static Task Begin() => new TheatreAdService().Show(AdType.VIDEO);
}
