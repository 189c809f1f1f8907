namespace Vantor.League;

public enum LeagueMenu
{
    NONE = -1,
    DIVISIONS_MENU = 0,
    ITEMS_MENU = 1,
    RANKING_MENU = 2,
    REWARDS_MENU = 3,
}

/// <summary>The league's page. It shows the part that fits the player's status: divisions, items, ranking or rewards.</summary>
public sealed class LeagueMenuController : BaseBuildingMenu
{
    public LeagueHall hall = null!;

    public LeagueHeader header { get; private set; } = null!;

    public LeagueMenu currentMenu { get; private set; } = LeagueMenu.NONE;

    /// <summary>The league page that is open, or null.</summary>
    public static LeagueMenuController? CurrentPage => World.Current.Scenes.Find<LeagueMenuController>();

    /// <summary>Builds the page with its four parts. The 3D hall stays visible behind them.</summary>
    public static LeagueMenuController Build(SceneObject canvas, LeagueHall hall)
    {
        var root = canvas.AddChild("league").FillParent();
        var page = root.Add<RoomPage>();
        page.transitions = [root.AddFadeInAndOut()];
        var menu = root.Add<LeagueMenuController>(controller =>
        {
            controller.hall = hall;
            controller.ReturnToCityWhenClosed();
        });
        menu.BuildSubPages(page);
        return menu;
    }

    /// <summary>Makes the back button unload the league's scene and load the city again.</summary>
    void ReturnToCityWhenClosed()
    {
        fromOutCity = true;
        SetUnload(LeaguePageNames.SceneName);
    }

    /// <summary>Builds the four parts of the page, of which only one is shown at a time.</summary>
    void BuildSubPages(RoomPage page)
    {
        var divisions = DivisionMenuView.Build(Object, this);
        var items = ItemsMenuView.Build(Object, this);
        var ranking = RankingMenuView.Build(Object, this);
        var rewards = RewardsMenuView.Build(Object, this);

        var itemsPage = items.Object.ConvertToSubPage(LeaguePageNames.Items, items.OnEnterPage, waitsForPreviousPage: true);
        var rankingPage = ranking.Object.ConvertToSubPage(LeaguePageNames.Ranking, ranking.OnEnterPage, waitsForPreviousPage: true);
        var divisionsPage = divisions.Object.ConvertToSubPage(LeaguePageNames.Divisions, divisions.OnEnterPage, waitsForPreviousPage: true);
        var rewardsPage = rewards.Object.ConvertToSubPage(LeaguePageNames.Rewards, rewards.OnEnterPage, waitsForPreviousPage: true);

        // these two undo something when the player leaves them: an unconfirmed selection of items, and a movement of the camera
        itemsPage.onExitPage.Add(items.OnClosePage);
        rankingPage.onExitPage.Add(ranking.OnExitPage);

        // opens the part that is named in a TriggerChangeSubPage event, and closes the others
        Object.Add<UISubPagesController>(pages =>
        {
            pages.ownerPage = page;
            pages.listenToGlobalEvents = true;
            pages.controlledPages = [divisionsPage, itemsPage, rankingPage, rewardsPage];
        });

        header = LeagueHeader.Build(Object, onBack: () => GoBack(items));
    }

    /// <summary>Called when the player taps the back button in the header of all parts.</summary>
    void GoBack(ItemsMenuView items)
    {
        // the player may have to confirm a new selection of items first
        if (currentMenu == LeagueMenu.ITEMS_MENU)
            items.Cancel();
        else
            CloseLeague();
    }

    /// <summary>Shows the division of a player who takes part in the league, and the time until the week's end. The page is then loaded again.</summary>
    public void FillHeaderForMember() =>
        header.Fill(GameData.League.playerLeague?.GetCurrentDivision(), GameData.League.league.endDate, OnLeagueTimesUp);

    public override Task Load() => GameData.League.GetPlayerLeagueInfo(hasLoading: true);

    public override void FillMenu() => OpenMenuForStatus();

    /// <summary>Opens the part of the page that fits the player's status in the league.</summary>
    public void OpenMenuForStatus() => UpdateSate();

    /// <summary>Opens the part of the page that fits the player's status in the league. If there is no such part, returns to the city.</summary>
    public void UpdateSate()
    {
        if (GameData.League.league.maintenance)
        {
            Send(new TriggerOpenPopup(LeaguePageNames.MaintenancePopup));
            return;
        }

        var status = GameData.League.playerLeague?.status;
        hall.ResetHall(hasGuests: status is RegisterLeagueStatus.REGISTERED or RegisterLeagueStatus.REWARD_READY);
        if (status == RegisterLeagueStatus.REGISTERED)
            OpenMemberMenu();
        else if (status == RegisterLeagueStatus.REWARD_READY)
            SetMenu(LeagueMenu.REWARDS_MENU, reload: false);
        else if (GameData.League.RegistrationIsAvaliable())
            SetMenu(LeagueMenu.DIVISIONS_MENU, reload: false);
        else
            CloseLeague();
    }

    /// <summary>Opens the part for a player who takes part in the league. A new group is presented to the player first.</summary>
    void OpenMemberMenu()
    {
        if (!RuntimeLeagueData.DeviceData.showedLeaguePresentation)
        {
            // hides all parts of the page, so that only the hall is visible behind the popup
            ShowOwnHall();
            SetMenu(LeagueMenu.NONE, reload: false);
            Send(new TriggerOpenPopup(LeaguePageNames.Presentation));
            return;
        }

        // returns to the selection of items if a change of language has interrupted it
        var hasInterruptedSelection = hall.selectionToRestore is not null;
        SetMenu(hasInterruptedSelection ? LeagueMenu.ITEMS_MENU : LeagueMenu.RANKING_MENU, reload: false);
    }

    /// <summary>Shows the hall of the player's own division or, if the player has none yet, of the division that the player can join. Its door is closed,
    /// because all guests are inside.</summary>
    public void ShowOwnHall()
    {
        var playerLeague = GameData.League.playerLeague;
        var division = playerLeague?.GetCurrentDivision() ?? playerLeague?.GetNextDivision();
        hall.ShowDivision(division?.order ?? 1, canEnter: true);
        hall.CloseDoor();
    }

    /// <summary>Opens a part of the page. NONE closes the part that is open.</summary>
    /// <param name="reload">True to request the league's new state from the server first.</param>
    public void SetMenu(LeagueMenu menu, bool reload) => ChangeMenu(menu, reload).Forget();

    async Task ChangeMenu(LeagueMenu menu, bool reload)
    {
        currentMenu = menu;
        if (reload)
            await GameData.League.GetPlayerLeagueInfo(hasLoading: true);

        // during a request, the player may have closed the page or opened another part
        var isStillNeeded = !IsDestroyed && currentMenu == menu;
        if (!isStillNeeded)
            return;

        header.SetVisible(menu is LeagueMenu.DIVISIONS_MENU or LeagueMenu.ITEMS_MENU or LeagueMenu.RANKING_MENU);
        Send(new TriggerChangeSubPage(GetMenuName(menu)));
    }

    public static string GetMenuName(LeagueMenu menu) => menu switch
    {
        LeagueMenu.DIVISIONS_MENU => LeaguePageNames.Divisions,
        LeagueMenu.ITEMS_MENU => LeaguePageNames.Items,
        LeagueMenu.RANKING_MENU => LeaguePageNames.Ranking,
        LeagueMenu.REWARDS_MENU => LeaguePageNames.Rewards,
        _ => "",
    };

    /// <summary>Reloads the page because the league's week has ended.</summary>
    public void OnLeagueTimesUp() => ReloadLeague().Forget();

    public async Task ReloadLeague()
    {
        await GameData.League.GetPlayerLeagueInfo(hasLoading: true);
        if (!IsDestroyed)
            OpenMenuForStatus();
    }

    /// <summary>Shows a popup with the reason why a request has failed.</summary>
    public Task ExplainFailedRequest() => OpenPopupErrorOrMaintaincePopup();

    /// <summary>Shows a popup after a failed request. It says whether the league is in maintenance, and takes the player back to the city.</summary>
    public async Task OpenPopupErrorOrMaintaincePopup()
    {
        // the league may have gone into maintenance since it was last loaded
        await GameData.League.GetPlayerLeagueInfo(hasLoading: true);
        if (IsDestroyed)
            return;

        var isInMaintenance = GameData.League.league.maintenance;
        Send(new TriggerOpenPopup(isInMaintenance ? LeaguePageNames.MaintenancePopup : LeaguePageNames.ErrorPopup));
    }

    public void CloseLeague()
    {
        currentMenu = LeagueMenu.NONE;
        Close();
    }
}
