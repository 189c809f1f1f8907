using Vantor.App;
using Vantor.League;

namespace Vantor;

/// <summary>Opens the league's pages in different states, for tests and screenshots.</summary>
public sealed class LeaguePageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        .. Enumerable.Range(1, 6).Select(static order => new PageRoute($"league hall {order}",
            () => OpenLeagueMenu(LeagueMenu.DIVISIONS_MENU, () => World.Current.Scenes.Find<UI.DivisionMenuView>()!.SetDivision(order)))),
        new("league table", static () => OpenLeagueMenu(LeagueMenu.RANKING_MENU)),
        new("league finds", static () => OpenLeagueMenu(LeagueMenu.ITEMS_MENU)),
        new("league rival", static () => OpenLeagueMenu(LeagueMenu.RANKING_MENU, static () =>
        {
            GameData.League.selectedPlayerRanking = PageRoute.GetOrThrowIfNull(GameData.League.playerLeague!.scores.FirstOrDefault());
            Send(new TriggerOpenPopup(LeaguePageNames.PlayerItemsPopup));
        })),
        new("league rules", static () => OpenLeagueMenu(LeagueMenu.RANKING_MENU, static () => Send(new TriggerOpenPopup(LeaguePageNames.RulesPopup)))),
        new("league waits", static () => OpenLeagueMenu(LeagueMenu.NONE, static () => Send(new TriggerOpenPopup(LeaguePageNames.Registering)))),
        new("league leaves",
            static () => OpenLeagueMenu(LeagueMenu.ITEMS_MENU, static () => Send(new TriggerOpenPopup(LeaguePageNames.ConfirmExitWithoutItems)))),
        CreateResultRoute("up", PlayerLeagueAllocation.UP, 4),
        CreateResultRoute("stays", PlayerLeagueAllocation.STAY, 15),
        CreateResultRoute("down", PlayerLeagueAllocation.DOWN, 28),
    ];

    static async Task OpenLeagueMenu(LeagueMenu menu, Action? afterOpening = null)
    {
        RuntimeLeagueData.DeviceData.showedLeaguePresentation = true;
        await PageRoute.OpenPageAndWaitUntilLoaded(LeaguePageNames.MainPage);

        // marks the player's current league as finished, because the page with the divisions doesn't open while the player takes part in a league
        if (menu == LeagueMenu.DIVISIONS_MENU)
            GameData.League.playerLeague!.status = RegisterLeagueStatus.REWARDED;
        LeagueMenuController.CurrentPage!.SetMenu(menu, reload: false);
        await Wait.Seconds(1.5f);
        afterOpening?.Invoke();
    }

    /// <summary>Creates a route to the page with the league's result, as if the player had reached the position endPosition in the ranking.</summary>
    static PageRoute CreateResultRoute(string name, PlayerLeagueAllocation allocation, int endPosition) =>
        new($"league {name}", () => OpenLeagueMenu(LeagueMenu.NONE, () =>
        {
            var playerLeague = GameData.League.playerLeague!;
            (playerLeague.nextAllocation, playerLeague.endPosition, playerLeague.rewards) =
                (allocation, endPosition, playerLeague.GetCurrentDivision()!.GetRewardPerPosition(endPosition));
            LeagueMenuController.CurrentPage!.SetMenu(LeagueMenu.REWARDS_MENU, reload: false);
        }));
}
