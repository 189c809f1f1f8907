using Vantor.App;
using Vantor.League;

namespace Vantor;

/// <summary>Opens the league's pages in different states, for tests and screenshots.</summary>
public sealed class LeaguePageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        // one route for each of the six divisions
        .. Enumerable.Range(1, 6).Select(CreateHallRoute),
        new("league table", static () => OpenLeagueMenu(LeagueMenu.RANKING_MENU)),
        new("league finds", static () => OpenLeagueMenu(LeagueMenu.ITEMS_MENU)),
        new("league rival", static () => OpenLeagueMenu(LeagueMenu.RANKING_MENU, OpenItemsOfFirstPlayer)),
        CreatePopupRoute("league rules", LeagueMenu.RANKING_MENU, LeaguePageNames.RulesPopup),
        CreatePopupRoute("league waits", LeagueMenu.NONE, LeaguePageNames.Registering),
        CreatePopupRoute("league leaves", LeagueMenu.ITEMS_MENU, LeaguePageNames.ConfirmExitWithoutItems),
        CreateResultRoute("up", PlayerLeagueAllocation.UP, endPosition: 4),
        CreateResultRoute("stays", PlayerLeagueAllocation.STAY, endPosition: 15),
        CreateResultRoute("down", PlayerLeagueAllocation.DOWN, endPosition: 28),
    ];

    /// <summary>Creates a route to the page with the divisions, which shows the hall of one division.</summary>
    static PageRoute CreateHallRoute(int divisionOrder) => new($"league hall {divisionOrder}",
        () => OpenLeagueMenu(LeagueMenu.DIVISIONS_MENU, () => World.Current.Scenes.Find<UI.DivisionMenuView>()!.SetDivision(divisionOrder)));

    static PageRoute CreatePopupRoute(string name, LeagueMenu menuBehindPopup, string popupName) =>
        new(name, () => OpenLeagueMenu(menuBehindPopup, () => Send(new TriggerOpenPopup(popupName))));

    static void OpenItemsOfFirstPlayer()
    {
        GameData.League.selectedPlayerRanking = PageRoute.GetOrThrowIfNull(GameData.League.playerLeague!.scores.FirstOrDefault());
        Send(new TriggerOpenPopup(LeaguePageNames.PlayerItemsPopup));
    }

    static async Task OpenLeagueMenu(LeagueMenu menu, Action? afterOpening = null)
    {
        SkipPresentationOfNewGroup();
        await PageRoute.OpenPageAndWaitUntilLoaded(LeaguePageNames.MainPage);

        // players who already take part in the league can't choose a division
        if (menu == LeagueMenu.DIVISIONS_MENU)
            TreatPlayerAsNotRegistered();
        LeagueMenuController.CurrentPage!.SetMenu(menu, reload: false);

        // gives the camera and the page time to come to rest
        await Wait.Seconds(1.5f);
        afterOpening?.Invoke();
    }

    /// <summary>Prevents the popup that presents a new group to the player.</summary>
    static void SkipPresentationOfNewGroup() => RuntimeLeagueData.DeviceData.showedLeaguePresentation = true;

    /// <summary>Makes the test player look like one who has collected last week's reward, and hasn't joined the league again yet.</summary>
    static void TreatPlayerAsNotRegistered() => GameData.League.playerLeague!.status = RegisterLeagueStatus.REWARDED;

    /// <summary>Creates a route to the page with the league's result, as if the player had reached the position endPosition in the ranking.</summary>
    static PageRoute CreateResultRoute(string name, PlayerLeagueAllocation allocation, int endPosition) =>
        new($"league {name}", () => OpenLeagueMenu(LeagueMenu.NONE, () =>
        {
            var playerLeague = GameData.League.playerLeague!;
            playerLeague.nextAllocation = allocation;
            playerLeague.endPosition = endPosition;
            playerLeague.rewards = playerLeague.GetCurrentDivision()!.GetRewardPerPosition(endPosition);
            LeagueMenuController.CurrentPage!.SetMenu(LeagueMenu.REWARDS_MENU, reload: false);
        }));
}
