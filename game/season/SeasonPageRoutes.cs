using Vantor.App;

namespace Vantor;

/// <summary>
/// Opens the season's pages in different states, for tests and screenshots. The command-line option --until sets the date, which determines the season.
/// </summary>
public sealed class SeasonPageRoutes : IPageRoutes
{
    const int HalfwayLevel = 15, LastLevel = 30;

    public IEnumerable<PageRoute> Routes =>
    [
        CreateSeasonPageRoute("season dark", level: 0),
        CreateSeasonPageRoute("season half", HalfwayLevel),
        CreateSeasonPageRoute("season full", LastLevel, isPremium: true),
        CreateSeasonPageRoute("season cellar", LastLevel),
        new("season wanted", OpenRelicsPage),
        new(CurrentSeason.PremiumPopup, static () => PageRoute.OpenPageAndWaitUntilLoaded(CurrentSeason.PremiumPopup))
        {
            // the popup would close by itself if the player owned the pass already
            PrepareTestPlayer = static player => player.playerSeasonPass.premium = false,
        },
        new(CurrentSeason.OldRewardsPopup, OpenOldRewards),
        new(CurrentSeason.LastChancePopup, OpenLastChanceOffer),
    ];

    static SeasonPassData SeasonOfToday => CurrentSeason.AllSeasonsSettings.GetCurrentSeason(GameTimeController.GetServerCurrentTime())!;

    static string PreviousSeasonId
    {
        get
        {
            var dayBefore = SeasonOfToday.startDate.AddDays(-1);
            return CurrentSeason.AllSeasonsSettings.GetCurrentSeason(dayBefore)!.id;
        }
    }

    /// <summary>Creates a route to the season page, for a player who has reached a certain level of the season pass.</summary>
    static PageRoute CreateSeasonPageRoute(string name, int level, bool isPremium = false) =>
        new(name, static () => PageRoute.OpenPageAndWaitUntilLoaded(CurrentSeason.SeasonPageName))
        {
            PrepareTestPlayer = player =>
            {
                player.playerStatus.level = Math.Max(player.playerStatus.level, 9);
                player.playerSeasonPass.id = SeasonOfToday.id;
                SetProgress(player.playerSeasonPass, level, isPremium);
            },
        };

    /// <summary>
    /// Gives the pass the season points that the level needs. Of a free pass, half of the rewards are collected. Of a premium pass, only the last free reward
    /// isn't collected yet.
    /// </summary>
    static void SetProgress(PlayerSeasonPassData pass, int level, bool isPremium)
    {
        var milestone = CurrentSeason.AllSeasonsSettings.GetSeasonPassById(pass.id)?.GetMilestoneByLevel(level);
        pass.points = milestone?.points ?? 0;
        pass.premium = isPremium;

        var lastCollectedFreeLevel = isPremium ? level - 1 : level / 2;
        var lastCollectedPremiumLevel = isPremium ? level : 0;
        pass.rewardsCollected = [.. Enumerable.Range(1, lastCollectedFreeLevel)];
        pass.premiumCollected = [.. Enumerable.Range(1, lastCollectedPremiumLevel)];
    }

    static async Task OpenRelicsPage()
    {
        await PageRoute.OpenPageAndWaitUntilLoaded(HubTasksController.PageName);
        var relicsTab = World.Current.Scenes.Find<HubTasksController>()!.tabGroup.GetTab(RelicsPageDefinition.RelicsPageName)!;
        relicsTab.OnClick();
    }

    /// <summary>Gives the player uncollected rewards of the previous season, and opens the popup that shows them.</summary>
    static Task OpenOldRewards()
    {
        CurrentSeason.PlayerPass.oldSeason = new() { id = PreviousSeasonId, missingRewards = [3, 4, 5, 13] };
        return PageRoute.OpenPageAndWaitUntilLoaded(CurrentSeason.OldRewardsPopup);
    }

    /// <summary>Opens the popup that sells the rewards which the player didn't reach in the previous season.</summary>
    static Task OpenLastChanceOffer()
    {
        CurrentSeason.PlayerPass.lastChancePurchase = new() { id = PreviousSeasonId, level = 12 };
        return PageRoute.OpenPageAndWaitUntilLoaded(CurrentSeason.LastChancePopup);
    }
}
