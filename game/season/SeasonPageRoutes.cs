using Vantor.App;

namespace Vantor;

/// <summary>
/// Opens the season's pages in different states, for tests and screenshots. The command-line option --until sets the date, which determines the season.
/// </summary>
public sealed class SeasonPageRoutes : IPageRoutes
{
    const int HalfwayLevel = 15;

    public IEnumerable<PageRoute> Routes =>
    [
        CreateRoute("season dark", static pass => SetProgress(pass, 0)),
        CreateRoute("season half", static pass => SetProgress(pass, HalfwayLevel)),
        CreateRoute("season full", static pass => SetProgress(pass, 30, isPremium: true)),
        CreateRoute("season cellar", static pass => SetProgress(pass, 30)),
        new("season wanted", static async () =>
        {
            await PageRoute.OpenPageAndWaitUntilLoaded(HubTasksController.PageName);
            World.Current.Scenes.Find<HubTasksController>()!.tabGroup.GetTab(RelicsPageDefinition.RelicsPageName)!.OnClick();
        }),
        new(CurrentSeason.PremiumPopup, static () => PageRoute.OpenPageAndWaitUntilLoaded(CurrentSeason.PremiumPopup))
        {
            // the popup would close by itself if the player owned the pass already
            PrepareTestPlayer = static player => player.playerSeasonPass.premium = false,
        },
        new(CurrentSeason.OldRewardsPopup, static () =>
        {
            // gives the player uncollected rewards of the previous season, which the popup then shows
            CurrentSeason.PlayerPass.oldSeason = new() { id = PreviousSeasonId, missingRewards = [3, 4, 5, 13] };
            return PageRoute.OpenPageAndWaitUntilLoaded(CurrentSeason.OldRewardsPopup);
        }),
        new(CurrentSeason.LastChancePopup, static () =>
        {
            CurrentSeason.PlayerPass.lastChancePurchase = new() { id = PreviousSeasonId, level = 12 };
            return PageRoute.OpenPageAndWaitUntilLoaded(CurrentSeason.LastChancePopup);
        }),
    ];

    /// <summary>The ID of the season before the current one.</summary>
    static string PreviousSeasonId =>
        CurrentSeason.AllSeasonsSettings
            .GetCurrentSeason(CurrentSeason.AllSeasonsSettings.GetCurrentSeason(GameTimeController.GetServerCurrentTime())!.startDate.AddDays(-1))!.id;

    static PageRoute CreateRoute(string name, Action<PlayerSeasonPassData> prepare) =>
        new(name, static () => PageRoute.OpenPageAndWaitUntilLoaded(CurrentSeason.SeasonPageName))
        {
            PrepareTestPlayer = player =>
            {
                player.playerStatus.level = Math.Max(player.playerStatus.level, 9);
                player.playerSeasonPass.id = CurrentSeason.AllSeasonsSettings.GetCurrentSeason(GameTimeController.GetServerCurrentTime())!.id;
                prepare(player.playerSeasonPass);
            },
        };

    /// <summary>
    /// Gives the pass the season points that the level needs. Marks half of the free rewards as collected, or almost all rewards if the pass is premium.
    /// </summary>
    static void SetProgress(PlayerSeasonPassData pass, int level, bool isPremium = false)
    {
        pass.points = CurrentSeason.AllSeasonsSettings.GetSeasonPassById(pass.id)?.GetMilestoneByLevel(level)?.points ?? 0;
        pass.premium = isPremium;
        pass.rewardsCollected = [.. Enumerable.Range(1, isPremium ? level - 1 : level / 2)];
        pass.premiumCollected = isPremium ? [.. Enumerable.Range(1, level)] : [];
    }
}
