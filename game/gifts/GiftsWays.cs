using Vantor.App;

namespace Vantor;

/// <summary>Routes to the daily gifts on different days, for screenshots.</summary>
public sealed class GiftsWays : IPageWays
{
    public IEnumerable<PageWay> Ways =>
    [
        new("gifts first day", static () => PageWay.Open(DailyRewardsPopup.PageName)) { Days = 1 },
        new("gifts collected", static async () =>
        {
            await PageWay.Open(DailyRewardsPopup.PageName);
            World.Current.Scenes.Find<DailyRewardsPopup>()!.collectButton.button!.Click();
        }) { Days = 1 },
    ];
}
