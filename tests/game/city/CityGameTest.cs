using Vantor.League;

namespace Tests.Game.City;

/// <summary>Base class for tests in the player's own city, with a real server and simulated touches.</summary>
public abstract partial class CityGameTest(SampleProgress progress = SampleProgress.New, bool isTaught = false) : GameTest(progress, isTaught)
{
    protected static PlayerData Player => DataContainers.Get<RuntimePlayerDataScriptable>().Data;

    protected static CityReferencesData City => DataContainers.Get<RuntimeCityReferencesScriptable>().Data;

    protected static PagesData Pages => DataContainers.Get<RuntimePagesScriptable>().Data;

    protected static bool IsCityFree => HelperCity.IsCityIdle;

    protected void StartInCity()
    {
        World.GetSingleton<UrlOpener>().Launch = static _ => true;
        NotificationPermission.SetAllowed(true);
        // marks the introduction of upkeep as seen, because tests skip the levels at which it appears
        PlayerPrefs.SetInt("first_time_player_city_maintenance", 1);
        World.GetSingleton<DailyRewardsPopup.Opening>().alreadyQueuedOpening = true;
        // marks the introductions of the seasons of these years as seen
        var year = Clock.GetUtcNow().Year;
        PlayerPrefs.SetObject<List<string>>("new_season_pass", [.. from house in (string[])["snowed", "attic", "wind", "harbour", "curtain", "lights"]
                                                                   from next in (int[])[year - 1, year, year + 1]
                                                                   select $"{house}_{next}"]);
        Start();
        RunUntilCityIsFree();
    }

    protected void RunUntilCityIsFree()
    {
        RunUntilCity();
        Player.mysteryboxData.Clear();
        RunUntil(static () => IsCityFree && !World.Current.Scenes.Find<UILoadingScreen>()!.IsShow(UILoadingScreen.LoadingScreenType.MINIMAL));
    }

    /// <summary>Waits for the city and closes the popups that greet a player who has made progress.</summary>
    protected void WaitForCityAndClosePopups()
    {
        RunUntilCity();
        CloseAllPopups();
    }

    /// <summary>Switches off the popups about new net worth levels, which other tests cover.</summary>
    protected void DisableNetworthPopups() => World.Scenes.Find<Vantor.NetworthViews.NetworthLevelUpController>()!.Enabled = false;

    /// <summary>Closes the popups about new collections, which a gift may have started.</summary>
    protected void CloseNewCollectionPopups()
    {
        for (RunSteps(60); RuntimeCollectionScriptableData.globalCollectionPageIsOpen; RunSteps(60))
            Press(World.Scenes.FindObject("new collections")!.Find("continue")!.GetInBranch<Button>()!);
    }

    /// <summary>Closes all popups that open by themselves, until no more appear.</summary>
    protected void CloseAllPopups()
    {
        Player.mysteryboxData.Clear();
        for (var (quiet, windows) = (0, 0); quiet < 150; quiet = IsCityFree ? quiet + 1 : 0)
        {
            if (City.isCityLoaded && Pages.HasPopupOpen)
            {
                Assert.True(windows++ < 30, $"{Pages.GetCurrentPopup()} opens again and again");
                RunSteps(60);
                CloseOpenPopups();
            }
            if (IsLeagueOver)
            {
                RunSteps(300);
                Press(World.Scenes.FindObject("collect prizes")!.Get<Button>()!);
                RunUntil(static () => IsCityFree);
            }
            RunUntil(static () => IsCityFree || IsLeagueOver || City.isCityLoaded && Pages.HasPopupOpen);
            Step(1);
        }
    }

    protected virtual void CloseOpenPopups() => Send(new TriggerClosePopup(closeAllPopups: true));

    /// <summary>True if the result of a league week is open.</summary>
    static bool IsLeagueOver => LeagueMenuController.Current is { currentMenu: LeagueMenu.REWARDS_MENU };

    /// <summary>
    /// Puts the game into the background for some time. It then restarts, as on a computer that was asleep. Popups that open by themselves are closed.
    /// </summary>
    protected void SpendTimeInBackground(TimeSpan time)
    {
        World.SetFocus(false);
        Clock.Advance(time);
        World.SetFocus(true);
        RunUntilCity();
        CloseAllPopups();
    }

    protected PlayerData ServerPlayer => GameJson.Read<PlayerData>(Run(SendAsStaff($"full-game-state/{Player.id}")))!;

    /// <summary>Saves a backup of the player on the server.</summary>
    /// <returns>An action that restores the backup on the server without telling the game.</returns>
    protected Action CreateBackup()
    {
        Run(SendAsStaff("backup-game-state", GameJson.Write(new { userId = Player.id })));
        var id = GameJson.Read<GameStateSaveListData>(Run(SendAsStaff($"game-state-backups/{Player.id}")))!.backups[^1].id;
        return () => Run(SendAsStaff("restore-game-state", GameJson.Write(new { userId = Player.id, backupId = id })));
    }

    /// <summary>Starts the game with a player who has made progress, after changing the player's data.</summary>
    protected void StartInCityWith(Action<PlayerData> prepare)
    {
        StartInCity();
        var state = ServerPlayer;
        state.playerStatus.level = 9;
        state.playerWallet.sc = 20_000;
        prepare(state);
        Run(SendAsStaff("save-full-game-state", GameJson.Write(state)));
        World.Post(HelperCore.ResetGame);
        RunUntilCityIsFree();
    }

    /// <summary>Marks the tutorials of all buildings as not completed.</summary>
    protected static void ResetTutorials(PlayerData player)
    {
        foreach (var lesson in DataContainers.Get<SettingsTutorialsConfigScriptable>().Data.tutorialsOrder[^1].tutorialOrderList)
            player.playerTutorials.GetTutorialStageData(lesson).hasComplete = false;
    }

    /// <summary>Visits another player's city by bus.</summary>
    protected void VisitOtherCity()
    {
        World.Scenes.Find<BusCityObjectView>()!.OnTapInteractableObj();
        RunUntil(static () => Pages.GetCurrentPopup() == CityPages.PopupVisit);
        RunSteps(60);
        Press(World.Scenes.Find<PopupVisitCity>()!.costButton);
        RunUntil(static () => Player.isVisitingCity && City.isCityLoaded && Pages.currentPage == CityPages.Visit && !Pages.HasPopupOpen);
        RunSteps(120);
    }

    protected void AssertSameCurrenciesOnServer() =>
        Assert.Equal((ServerPlayer.playerWallet.sc, ServerPlayer.playerWallet.busTicket), (Player.playerWallet.sc, Player.playerWallet.busTicket));

    /// <summary>Moves the camera to a building and taps it.</summary>
    protected void Tap(BuildingView building)
    {
        HelperCore.GoToTarget(building.Object);
        Step(120);
        World.Tap(World.Cameras.ToScreen(building.modelComponent!.mainCollider!.Bounds.Centre));
        Step(2);
    }

    protected void Press(Component button)
    {
        World.Tap(new Vector3(button.Rect.WorldBounds.Centre, 0));
        Step(2);
    }

    protected void TapTwice(Vector2 place, int stepsApart = 13)
    {
        for (var taps = 0; taps < 2; taps++)
        {
            World.Tap(new(place, 0));
            RunSteps(stepsApart);
        }
    }

    /// <summary>Opens the settings, lets the given time pass, and closes them again.</summary>
    protected void SpendTimeInSettings(TimeSpan time)
    {
        Send(new TriggerOpenPopup(PopupSettings.PageName));
        RunSteps(30);
        Clock.Advance(time);
        RunSteps(30);
        GoBack();
    }

    /// <summary>Changes the language in the settings, which are opened over the current page, and closes them again.</summary>
    protected void ChangeLanguage()
    {
        Press(World.Scenes.FindAll<Button>().Find(static button => button is { Object.Name: "open settings", CanBeTapped: true })!);
        RunUntil(static () => Pages.GetCurrentPopup() == PopupSettings.PageName);
        RunSteps(60);
        Press(World.Scenes.Find<PopupSettings>()!.localizationNextButton);
        RunSteps(60);
        GoBack();
    }

    /// <summary>Pays in the test payment window with the practice card.</summary>
    protected void PayWithPracticeCard()
    {
        RunUntil(() => World.Scenes.Find<PaymentWindow>() is { keys.ActiveInHierarchy: true });
        RunSteps(70);
        Press(World.Scenes.Find<PaymentWindow>()!.keys.GetAllInBranch<Button>()[1]);
    }

    protected void Hold(Component button, int steps)
    {
        var place = button.Rect.WorldBounds.Centre;
        World.Input.Add(new InputEvent(InputKind.PointerDown, place));
        RunSteps(steps);
        World.Input.Add(new InputEvent(InputKind.PointerUp, place));
        Step(2);
    }

    /// <summary>Drags a card of the building menu across the screen in small steps.</summary>
    protected void Drag(Component card, Vector2 way) => Drag(card.Rect.WorldBounds.Centre, way);

    /// <param name="last">Called before the finger is lifted.</param>
    protected void Drag(Vector2 from, Vector2 way, Action? last = null)
    {
        World.Input.Add(new InputEvent(InputKind.PointerDown, from));
        Step(2);
        for (var step = 1; step <= 10; step++)
        {
            World.Input.Add(new InputEvent(InputKind.PointerMove, from + way * step / 10));
            Step(1);
        }
        last?.Invoke();
        World.Input.Add(new InputEvent(InputKind.PointerUp, from + way));
        Step(2);
    }

    /// <summary>Drags a building's card from the menu to a lot.</summary>
    protected void DragBuildingToLot(string building, string lot)
    {
        var (card, place) = (World.Scenes.Find<CityBuildingSelectionView>()!.GetBuildingButton(building)!.Rect.WorldBounds.Centre,
            World.Cameras.ToScreen(City.GetLotView(lot)!.GetCenterPosition()));
        Drag(card, new Vector2(place.X, place.Y) - card);
    }

    /// <summary>Selects a lot first, and then builds the given building on it.</summary>
    protected void BuildOnLot(string building, string lot)
    {
        City.GetLotView(lot)!.OnTapLot();
        WaitFor(CityPages.BuildMenu);
        Step(90);
        DragBuildingToLot(building, lot);
        RunUntil(() => IsCityFree && City.BuildingsView.Exists(view => view.GetLotId() == lot));
    }

    protected void OpenUpgrade(BuildingView building)
    {
        Tap(building);
        WaitFor(CityPages.RadialMenu);
        Press(World.Scenes.FindObject("upgrade_button")!.GetInBranch<Button>()!);
        RunUntil(() => Pages.GetCurrentPopup() == CityPages.Upgrade);
        Step(60);
    }

    /// <summary>Performs an action whose request the server refuses, and waits for the error popup.</summary>
    protected void RunWithRefusal(string path, Action act)
    {
        Proxy.RefusedPath = path;
        act();
        RunUntil(static () => Pages.GetCurrentPopup() == GenericErrorPopup.PageName);
        RunSteps(60);
        GoBack();
        Proxy.RefusedPath = null;
    }

    protected void GoBack() => Press(Key.Escape);

    protected void Press(Key key, int rest = 150)
    {
        foreach (var kind in (InputKind[])[InputKind.KeyDown, InputKind.KeyUp])
            World.Input.Add(new InputEvent(kind, default, Key: key));
        RunSteps(rest);
    }

    /// <summary>Runs the game for a number of steps without touching anything.</summary>
    protected void RunSteps(int steps) => RunUntil(() => steps-- <= 0);

    protected void WaitFor(string page)
    {
        RunUntil(() => Pages.currentPage == page && !Pages.HasPopupOpen);
        Step(60);
    }
}
