using Vantor.App;

namespace Vantor;

/// <summary>Opens the season page in different states, for tests and screenshots. The option --until with a date shows the house of another season.</summary>
public sealed class SeasonWays : IPageWays
{
    const int Half = 15;

    public IEnumerable<PageWay> Ways =>
    [
        Way("season dark", static pass => Light(pass, 0)),
        Way("season half", static pass => Light(pass, Half)),
        Way("season full", static pass => Light(pass, 30, isPremium: true)),
        Way("season cellar", static pass => Light(pass, 30)),
        new("season wanted", static async () =>
        {
            await PageWay.Open(HubTasksController.PageName);
            World.Current.Scenes.Find<HubTasksController>()!.tabGroup.GetTab(RelicsSheet.PageName)!.OnClick();
        }),
        // these popups open by themselves and have been closed by now, so this opens them again
        new(Season.OldRewardsPopup, static () =>
        {
            Season.Pass.oldSeason = new() { id = Before, missingRewards = [3, 4, 5, 13] };
            return PageWay.Open(Season.OldRewardsPopup);
        }),
        new(Season.LastChancePopup, static () =>
        {
            Season.Pass.lastChancePurchase = new() { id = Before, level = 12 };
            return PageWay.Open(Season.LastChancePopup);
        }),
    ];

    /// <summary>The ID of the season that ended last.</summary>
    static string Before => Season.Settings.GetCurrentSeason(Season.Settings.GetCurrentSeason(GameTimeController.GetServerCurrentTime())!.startDate.AddDays(-1))!.id;

    static PageWay Way(string name, Action<PlayerSeasonPassData> prepare) => new(name, static () => PageWay.Open(Season.Page))
    {
        Prepare = player =>
        {
            player.playerStatus.level = Math.Max(player.playerStatus.level, 9);
            player.playerSeasonPass.id = Season.Settings.GetCurrentSeason(GameTimeController.GetServerCurrentTime())!.id;
            prepare(player.playerSeasonPass);
        },
    };

    /// <summary>Sets the season points for a level, and marks about half of the rewards as collected.</summary>
    static void Light(PlayerSeasonPassData pass, int level, bool isPremium = false)
    {
        pass.points = Season.Settings.GetSeasonPassById(pass.id)?.GetMilestoneByLevel(level)?.points ?? 0;
        pass.premium = isPremium;
        pass.rewardsCollected = [.. Enumerable.Range(1, isPremium ? level - 1 : level / 2)];
        pass.premiumCollected = isPremium ? [.. Enumerable.Range(1, level)] : [];
    }
}
