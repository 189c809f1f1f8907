using Vantor.App;

namespace Vantor;

/// <summary>A week of gifts on some of its days.</summary>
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
