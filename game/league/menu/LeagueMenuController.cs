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
            controller.fromOutCity = true;
            controller.SetUnload(LeaguePageNames.SceneName);
        });
        var divisions = DivisionMenuView.Build(root, menu);
        var items = ItemsMenuView.Build(root, menu);
        var ranking = RankingMenuView.Build(root, menu);
        var rewards = RewardsMenuView.Build(root, menu);
        var itemsPage = items.Object.ConvertToSubPage(LeaguePageNames.Items, items.OnEnterPage);
        itemsPage.onExitPage.Add(items.OnClosePage);
        var rankingPage = ranking.Object.ConvertToSubPage(LeaguePageNames.Ranking, ranking.OnEnterPage);
        rankingPage.onExitPage.Add(ranking.OnExitPage);
        root.Add<UISubPagesController>(pages =>
        {
            pages.ownerPage = page;
            pages.listenToGlobalEvents = true;
            pages.controlledPages =
            [
                divisions.Object.ConvertToSubPage(LeaguePageNames.Divisions, divisions.OnEnterPage), itemsPage,
                rankingPage, rewards.Object.ConvertToSubPage(LeaguePageNames.Rewards, rewards.OnEnterPage),
            ];
        });
        return menu;
    }

    public override Task Load() => GameData.League.GetPlayerLeagueInfo(hasLoading: true);

    public override void FillMenu() => UpdateSate();

    public void UpdateSate()
    {
        if (GameData.League.league.maintenance)
        {
            Send(new TriggerOpenPopup(LeaguePageNames.MaintenancePopup));
            return;
        }

        hall.ResetHall();
        var status = GameData.League.playerLeague?.status ?? RegisterLeagueStatus.NONE;
        if (status == RegisterLeagueStatus.REGISTERED && !RuntimeLeagueData.DeviceData.showedLeaguePresentation)
        {
            ShowOwnHall();
            SetMenu(LeagueMenu.NONE, reload: false);
            Send(new TriggerOpenPopup(LeaguePageNames.Presentation));
        }
        else if (status == RegisterLeagueStatus.REGISTERED)
            SetMenu(hall.selectionToRestore is null ? LeagueMenu.RANKING_MENU : LeagueMenu.ITEMS_MENU, reload: false);
        else if (status == RegisterLeagueStatus.REWARD_READY)
            SetMenu(LeagueMenu.REWARDS_MENU, reload: false);
        else if (status is RegisterLeagueStatus.NONE or RegisterLeagueStatus.REWARDED && GameData.League.RegistrationIsAvaliable())
            SetMenu(LeagueMenu.DIVISIONS_MENU, reload: false);
        else
            CloseLeague();
    }

    /// <summary>Shows the hall of the player's own division.</summary>
    public void ShowOwnHall() =>
        hall.ShowDivision((GameData.League.playerLeague?.GetCurrentDivision() ?? GameData.League.playerLeague?.GetNextDivision())?.order ?? 1, canEnter: true);

    public void SetMenu(LeagueMenu menu, bool reload) => ChangeMenu(menu, reload).Forget();

    async Task ChangeMenu(LeagueMenu menu, bool reload)
    {
        currentMenu = menu;
        if (reload)
            await GameData.League.GetPlayerLeagueInfo(hasLoading: true);
        if (!IsDestroyed && currentMenu == menu)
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
            UpdateSate();
    }

    /// <summary>Reloads the league after a failed request, and shows an error or maintenance popup that leads back to the city.</summary>
    public async Task OpenPopupErrorOrMaintaincePopup()
    {
        await GameData.League.GetPlayerLeagueInfo(hasLoading: true);
        if (!IsDestroyed)
            Send(new TriggerOpenPopup(GameData.League.league.maintenance ? LeaguePageNames.MaintenancePopup : LeaguePageNames.ErrorPopup));
    }

    public void CloseLeague()
    {
        currentMenu = LeagueMenu.NONE;
        Close();
    }
}
