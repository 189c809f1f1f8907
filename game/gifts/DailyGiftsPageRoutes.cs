using Vantor.App;

namespace Vantor;

/// <summary>Opens the popup with the daily gifts in different states, for screenshots.</summary>
public sealed class DailyGiftsPageRoutes : IPageRoutes
{
    /// <summary>The test player joined one day ago, because new players get their first gift on their second day.</summary>
    public IEnumerable<PageRoute> Routes =>
    [
        new("gifts first day", OpenGifts) { DaysSinceTestPlayerJoined = 1 },
        new("gifts collected", OpenGiftsAndCollectOne) { DaysSinceTestPlayerJoined = 1 },
    ];

    static Task OpenGifts() => PageRoute.OpenPageAndWaitUntilLoaded(DailyRewardsPopup.PageName);

    static async Task OpenGiftsAndCollectOne()
    {
        await OpenGifts();
        var popup = World.Current.Scenes.Find<DailyRewardsPopup>()!;
        popup.collectButton.button.Click();
    }
}
