using Vantor.App;

namespace Vantor;

/// <summary>Opens the popup with the daily gifts in different states, for screenshots.</summary>
public sealed class GiftsPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        new("gifts first day", static () => PageRoute.OpenPageByName(DailyRewardsPopup.PageName)) { DaysPlayed = 1 },
        new("gifts collected", static async () =>
        {
            await PageRoute.OpenPageByName(DailyRewardsPopup.PageName);
            World.Current.Scenes.Find<DailyRewardsPopup>()!.collectButton.button!.Click();
        }) { DaysPlayed = 1 },
    ];
}
