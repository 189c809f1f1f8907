using Vantor.App;

namespace Vantor;

/// <summary>Opens the popup with the daily gifts in different states, for screenshots.</summary>
public sealed class DailyGiftsPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        new("gifts first day", static () => PageRoute.OpenPageAndWaitUntilLoaded(DailyRewardsPopup.PageName)) { DaysSinceTestPlayerJoined = 1 },
        new("gifts collected", static async () =>
        {
            await PageRoute.OpenPageAndWaitUntilLoaded(DailyRewardsPopup.PageName);
            World.Current.Scenes.Find<DailyRewardsPopup>()!.collectButton.button!.Click();
        }) { DaysSinceTestPlayerJoined = 1 },
    ];
}
