using Vantor.App;

namespace Vantor;

/// <summary>Opens the popup with the daily gifts in different states, for screenshots.</summary>
public sealed class DailyGiftsPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        new("gifts first day", static () => PageRoute.OpenPageByName(DailyRewardsPopup.PageName)) { DaysSinceFirstPlay = 1 },
        new("gifts collected", static async () =>
        {
            await PageRoute.OpenPageByName(DailyRewardsPopup.PageName);
            World.Current.Scenes.Find<DailyRewardsPopup>()!.collectButton.button!.Click();
        }) { DaysSinceFirstPlay = 1 },
    ];
}
