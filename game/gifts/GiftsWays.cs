using Vantor.App;

namespace Vantor;

/// <summary>A week of gifts on some of its days.</summary>
public sealed class GiftsWays : IPageWays
{
    public IEnumerable<PageWay> Ways =>
    [
        new("gifts first day", static () => PageTrip.Open(DailyRewardsPopup.PageName)) { Days = 1 },
        new("gifts collected", static async () =>
        {
            await PageTrip.Open(DailyRewardsPopup.PageName);
            await World.Current.Scenes.Find<DailyRewardsPopup>()!.CollectReward(1, false, false);
        }) { Days = 1 },
    ];
}
