using Vantor.League;

namespace Tests.Game.City;

/// <summary>
/// Base class for tests in the player's own city, with a real server and simulated touches. Each test ends with a comparison of game and server.
/// </summary>
public abstract partial class CityGameTest(SamplePlayerProgress progress = SamplePlayerProgress.New, bool isTaught = false) : GameTest(progress, isTaught)
{
    protected static PlayerData Player => GameData.Player;

    protected static CityReferencesData City => GameData.City;

    protected static PagesData Pages => GameData.Pages;

    protected static bool IsCityIdle => HelperCity.IsCityIdle;

    /// <summary>Starts the game and waits until the player can use the city. Introductions and daily popups count as already seen.</summary>
    protected void StartInCity()
    {
        // links must not open a web browser
        World.GetSingleton<UrlOpener>().SystemUrlHandler = static _ => true;
        NotificationPermission.SetNotificationsEnabled(true);

        // these popups would otherwise open by themselves in the city
        World.GetSingleton<DailyRewardsPopup.DailyGiftsPopupState>().alreadyQueuedOpening = true;
        SkipMaintenanceIntroduction();
        SkipSeasonIntroductions();

        StartGame();
        RunUntilCityIsIdle();
    }

    /// <summary>Marks the introduction of building repairs as seen, because tests skip the level at which it appears.</summary>
    static void SkipMaintenanceIntroduction() => PlayerPrefs.SetInt("first_time_player_city_maintenance", 1);

    /// <summary>Marks the introductions of all seasons of last year, this year and next year as seen.</summary>
    void SkipSeasonIntroductions()
    {
        // the game stores the introductions that the player has seen, such as "wind_2026"
        var currentYear = Clock.GetUtcNow().Year;
        var seenSeasons = new List<string>();
        foreach (var season in (string[])["snowed", "attic", "wind", "harbour", "curtain", "lights"])
            for (var year = currentYear - 1; year <= currentYear + 1; year++)
                seenSeasons.Add($"{season}_{year}");
        PlayerPrefs.SetObject("new_season_pass", seenSeasons);
    }

    /// <summary>Waits until the city has loaded and the player can use it. Removes gifts, because their popups would open by themselves.</summary>
    protected void RunUntilCityIsIdle()
    {
        RunUntilCityLoaded();
        Player.mysteryboxData.Clear();
        RunUntil(static () => IsCityIdle && !World.Current.Scenes.Find<UILoadingScreen>()!.IsShow(UILoadingScreen.LoadingScreenType.MINIMAL));
    }

    /// <summary>Waits for the city, and closes the popups that open by themselves for a player who has made progress.</summary>
    protected void WaitForCityAndClosePopups()
    {
        RunUntilCityLoaded();
        CloseAutomaticPopups();
    }

    /// <summary>Switches off the popups about new net worth levels, which have tests of their own.</summary>
    protected void DisableNetworthPopups() => World.Scenes.Find<Vantor.NetworthViews.NetworthLevelUpController>()!.Enabled = false;

    /// <summary>Closes the popups that open when the player gets the first item of a collection.</summary>
    protected void CloseNewCollectionPopups()
    {
        RunSeconds(1);
        while (RuntimeCollectionScriptableData.globalCollectionPageIsOpen)
        {
            Press(World.Scenes.FindObject("new collections")!.Find("continue")!.GetInBranch<Button>()!);
            RunSeconds(1);
        }
    }

    /// <summary>Closes all popups that open by themselves, until none has been open in the city for a while.</summary>
    protected void CloseAutomaticPopups()
    {
        const int IdleStepsAtEnd = 150, MaxPopups = 30;

        // removes gifts, because their popups would open by themselves, too
        Player.mysteryboxData.Clear();
        var popupCount = 0;
        var idleSteps = 0;
        while (idleSteps < IdleStepsAtEnd)
        {
            if (IsPopupOpenInCity)
            {
                popupCount++;
                Assert.True(popupCount <= MaxPopups, $"{Pages.GetCurrentPopup()} opens again and again");
            }

            ClosePopupsAndLeagueResult();

            // another popup may follow after some steps in which the city is idle
            RunUntil(static () => IsCityIdle || IsLeagueResultOpen || IsPopupOpenInCity);
            StepWorld(1);
            if (IsCityIdle)
                idleSteps++;
            else
                idleSteps = 0;
        }
    }

    static bool IsPopupOpenInCity => City.isCityLoaded && Pages.HasPopupOpen;

    /// <summary>Closes the popups that are open in the city, and the page with the result of a league week. Does nothing if neither is open.</summary>
    void ClosePopupsAndLeagueResult()
    {
        if (IsPopupOpenInCity)
        {
            RunSeconds(1);
            CloseOpenPopups();
        }

        if (IsLeagueResultOpen)
            CollectLeagueRewards();
    }

    /// <summary>Collects the rewards of a league week, and waits until the player is back in the city.</summary>
    void CollectLeagueRewards()
    {
        RunSeconds(5);
        Press("collect prizes");
        RunUntil(static () => IsCityIdle);
    }

    /// <summary>Closes the popups that are open now.</summary>
    protected virtual void CloseOpenPopups() => Send(new TriggerClosePopup(closeAllPopups: true));

    /// <summary>True if the page with the result of a league week is open.</summary>
    static bool IsLeagueResultOpen => LeagueMenuController.CurrentPage is { currentMenu: LeagueMenu.REWARDS_MENU };

    /// <summary>
    /// Puts the game into the background for some time, after which it may restart by itself. Popups that open in the city afterwards are closed.
    /// </summary>
    protected void SpendTimeInBackground(TimeSpan time)
    {
        World.SetFocus(false);
        Clock.Advance(time);
        World.SetFocus(true);
        RunUntilCityLoaded();
        CloseAutomaticPopups();
    }

    /// <summary>The player's data on the server. Each use reads it anew.</summary>
    protected PlayerData ServerPlayer => GameJson.Deserialize<PlayerData>(WaitForTask(SendAsStaff($"full-game-state/{Player.id}")))!;

    /// <summary>Saves a backup of the player on the server.</summary>
    /// <returns>An action that restores the backup on the server only. The game doesn't learn of it.</returns>
    protected Action CreateBackup()
    {
        WaitForTask(SendAsStaff("backup-game-state", GameJson.Serialize(new { userId = Player.id })));
        var allBackups = GameJson.Deserialize<GameStateSaveListData>(WaitForTask(SendAsStaff($"game-state-backups/{Player.id}")))!;
        var newBackupId = allBackups.backups[^1].id;
        return () => WaitForTask(SendAsStaff("restore-game-state", GameJson.Serialize(new { userId = Player.id, backupId = newBackupId })));
    }

    /// <summary>Starts the game with a player at level 9 who owns 20,000 coins.</summary>
    /// <param name="prepare">Changes the player's data on the server before the city opens.</param>
    protected void StartInCityWith(Action<PlayerData> prepare)
    {
        StartInCity();
        var state = ServerPlayer;
        state.playerStatus.level = 9;
        state.playerWallet.Coins = 20_000;
        prepare(state);
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));

        // the running game doesn't learn of the changes, so it must load the player's data again
        ReopenGame();
        RunUntilCityIsIdle();
    }

    /// <summary>Returns the player's record of the building with this id, such as "pawnshop_path".</summary>
    protected static BuildingSaveData FindSavedBuilding(PlayerData player, string buildingConfigId) =>
        player.playerCity.buildingsData.Find(building => building.buildingConfigId == buildingConfigId)!;

    /// <summary>Makes a building usable, with this level and without an upgrade in progress. Returns its record for further changes.</summary>
    protected static BuildingSaveData PrepareBuilding(PlayerData player, string buildingConfigId, int level, int minorLevel)
    {
        var building = FindSavedBuilding(player, buildingConfigId);
        building.cityBuildingStatus = BuildingStatus.NORMAL;
        building.level = level;
        building.minorLevel = minorLevel;
        building.endDateTime = null;
        return building;
    }

    /// <summary>Repairs a building in the running game only. The server doesn't learn of it. Returns the building.</summary>
    protected static BuildingView RepairOnlyInGame(BuildingType building)
    {
        var view = City.GetBuildingViewByType(building)!;
        view.SetBuildingStatus(BuildingStatus.NORMAL);
        return view;
    }

    /// <summary>Marks the tutorials of all buildings as not completed.</summary>
    protected static void ResetTutorials(PlayerData player)
    {
        foreach (var tutorial in GameData.TutorialSettings.tutorialsOrder[^1].tutorialOrderList)
            player.playerTutorials.GetTutorialStageData(tutorial).hasComplete = false;
    }

    /// <summary>Visits another player's city by bus, and waits until it has opened.</summary>
    protected void VisitOtherCity()
    {
        // taps the bus, which opens the offer of a trip
        World.Scenes.Find<BusCityObjectView>()!.OnTapInteractableObj();
        RunUntilPopupOpens(CityPages.VisitPopup);
        RunSeconds(1);

        // pays for the trip
        Press(World.Scenes.Find<PopupVisitCity>()!.costButton);
        RunUntil(static () => Player.isVisitingCity && City.isCityLoaded && Pages.currentPage == CityPages.VisitedCity && !Pages.HasPopupOpen);
        RunSeconds(2);
    }

    /// <summary>Checks that the game shows as many coins and bus tickets as the server has stored.</summary>
    protected void AssertSameCurrenciesOnServer()
    {
        var serverWallet = ServerPlayer.playerWallet;
        Assert.Equal(serverWallet.Coins, Player.playerWallet.Coins);
        Assert.Equal(serverWallet.busTicket, Player.playerWallet.busTicket);
    }

    /// <summary>Moves the camera to a building and taps the building.</summary>
    protected void Tap(BuildingView building)
    {
        HelperCore.GoToTarget(building.Object);
        StepWorld(120);
        World.Tap(World.Cameras.WorldToScreen(building.modelComponent!.mainCollider!.WorldBounds.Centre));
        StepWorld(2);
    }

    /// <summary>Enters a building at once, from any place. Doesn't wait until its page has opened.</summary>
    protected static void EnterBuilding(BuildingType building) => HelperCity.GoDirectlyTo(building, moveCamera: true, enterBuildingDirectly: true);

    /// <summary>Taps the centre of a part of the interface.</summary>
    protected void Press(Component button)
    {
        World.TapAt(button.Rect.WorldBounds.Centre);
        StepWorld(2);
    }

    /// <summary>Taps the button that has this object name, or is part of the object with this name.</summary>
    protected void Press(string objectName) => Press(World.Scenes.FindObject(objectName)!.GetInBranch<Button>()!);

    protected void TapTwice(Vector2 position, int stepsBetween = 13)
    {
        for (var taps = 0; taps < 2; taps++)
        {
            World.TapAt(position);
            RunSteps(stepsBetween);
        }
    }

    /// <summary>Opens the settings, advances the clock by the given time, and closes the settings again.</summary>
    protected void SpendTimeInSettings(TimeSpan time)
    {
        Send(new TriggerOpenPopup(PopupSettings.PageName));
        RunSeconds(0.5f);
        Clock.Advance(time);
        RunSeconds(0.5f);
        GoBack();
    }

    /// <summary>Opens the settings over the current page, changes the language there, and closes the settings again.</summary>
    protected void ChangeLanguage()
    {
        var settingsButton = World.Scenes.FindAll<Button>().Find(static button => button is { Object.Name: "open settings", CanBeTapped: true })!;
        Press(settingsButton);
        RunUntilPopupOpens(PopupSettings.PageName);
        RunSeconds(1);
        Press(World.Scenes.Find<PopupSettings>()!.localizationNextButton);
        RunSeconds(1);
        GoBack();
    }

    /// <summary>Waits for the test payment window, and pays there with the practice card.</summary>
    protected void PayWithPracticeCard()
    {
        RunUntil(() => World.Scenes.Find<PaymentWindow>() is { buttonRow.IsActiveInHierarchy: true });
        RunSteps(70);
        var payButton = World.Scenes.Find<PaymentWindow>()!.buttonRow.GetAllInBranch<Button>()[1];
        Press(payButton);
    }

    /// <summary>Holds the finger on a button for a number of steps.</summary>
    protected void HoldButton(Component button, int steps)
    {
        var position = button.Rect.WorldBounds.Centre;
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, position));
        RunSteps(steps);
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, position));
        StepWorld(2);
    }

    /// <summary>Drags an element of the interface by an offset in pixels.</summary>
    protected void Drag(Component element, Vector2 offset) => Drag(element.Rect.WorldBounds.Centre, offset);

    /// <summary>Drags the finger from a position by an offset, both in pixels.</summary>
    /// <param name="beforeRelease">Called just before the finger is lifted.</param>
    protected void Drag(Vector2 from, Vector2 offset, Action? beforeRelease = null)
    {
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, from));
        StepWorld(2);
        for (var step = 1; step <= 10; step++)
        {
            World.Input.AddEvent(new InputEvent(InputKind.PointerMove, from + offset * step / 10));
            StepWorld(1);
        }

        beforeRelease?.Invoke();
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, from + offset));
        StepWorld(2);
    }

    /// <summary>Drags a building's card from the building menu to a lot, which builds the building there.</summary>
    protected void DragBuildingToLot(string buildingConfigId, string lotId)
    {
        var card = World.Scenes.Find<CityBuildingSelectionView>()!.GetBuildingButton(buildingConfigId)!.Rect.WorldBounds.Centre;
        var lot = World.Cameras.WorldToScreen(City.GetLotView(lotId)!.GetCenterPosition());
        Drag(card, new Vector2(lot.X, lot.Y) - card);
    }

    /// <summary>Taps one of the player's free lots, and waits until the building menu has opened there.</summary>
    protected void OpenBuildMenu(string lotId)
    {
        City.GetLotView(lotId)!.OnTapLot();
        WaitForPage(CityPages.BuildMenu);
        StepWorld(90);
    }

    /// <summary>Selects a free lot, builds a building on it, and waits until the building is in the city.</summary>
    protected void BuildOnLot(string buildingConfigId, string lotId)
    {
        OpenBuildMenu(lotId);
        DragBuildingToLot(buildingConfigId, lotId);
        RunUntil(() => IsCityIdle && City.BuildingsView.Exists(view => view.GetLotId() == lotId));
    }

    /// <summary>Opens the upgrade popup of a building through its menu in the city.</summary>
    protected void OpenUpgradePopup(BuildingView building)
    {
        Tap(building);
        WaitForPage(CityPages.BuildingRadialMenu);
        Press("upgrade_button");
        RunUntilPopupOpens(CityPages.UpgradePopup);
        StepWorld(60);
    }

    /// <summary>Lets the next requests of the game fail. The game repeats a failed request a few times, and each attempt counts here.</summary>
    protected void FailNextRequests(int count, FaultyProxy.Fault fault = FaultyProxy.Fault.ClosedBeforeResponse)
    {
        for (var times = 0; times < count; times++)
            Proxy.NextFaults.Enqueue(fault);
    }

    /// <summary>Performs an action while the server refuses requests with this path, and closes the error popup that follows.</summary>
    protected void RunWithRefusal(string refusedPath, Action action)
    {
        Proxy.RefusedPath = refusedPath;
        action();
        RunUntilPopupOpens(GenericErrorPopup.PageName);
        RunSeconds(1.5f); // until the room behind the popup is loaded again
        GoBack();
        Proxy.RefusedPath = null;
    }

    /// <summary>Taps on all pages of the mystery boxes that open now, until the last one is closed.</summary>
    protected void CloseBoxes()
    {
        var areBoxesClosed = false;
        EventManager.Instance.AddListenerOnce<OnAllMysteryBoxClose>(_ => areBoxesClosed = true);
        RunUntil(() =>
        {
            // a faster second tap would be ignored
            const int stepsBetweenTaps = 40;
            if (World.Time.StepCount % stepsBetweenTaps == 0)
                TapOpenBoxPage();
            return areBoxesClosed;
        });
        RunSeconds(1);
    }

    void TapOpenBoxPage()
    {
        var isItemShown = World.Scenes.FindAll<NewItemCollected>().Exists(static page => page.uiPage.isPageEnabled);
        if (isItemShown)
            World.TapAt(World.Ui.ScreenSizeInPixels / 2);
        else if (World.Scenes.FindObject("continue") is { IsActiveInHierarchy: true } continueButton)
            World.TapAt(continueButton.Rect!.WorldBounds.Centre);
    }

    /// <summary>Closes the topmost page or popup with the Escape key.</summary>
    protected void GoBack() => Press(Key.Escape);

    /// <summary>Closes the open page with the Escape key, and waits until the player can use the city.</summary>
    protected void GoBackToCity()
    {
        GoBack();
        RunUntil(static () => IsCityIdle);
    }

    protected void Press(Key key, int stepsAfterwards = 150)
    {
        foreach (var kind in (InputKind[])[InputKind.KeyDown, InputKind.KeyUp])
            World.Input.AddEvent(new InputEvent(kind, default, Key: key));
        RunSteps(stepsAfterwards);
    }

    /// <summary>Runs the game for a number of steps. Unlike StepWorld, it calls <see cref="Engine.WorldTest.OnStepWhileWaiting"/> after each step.</summary>
    protected void RunSteps(int steps) => RunUntil(() => steps-- <= 0);

    /// <summary>Like <see cref="RunSteps"/>, with the time in seconds of the game's clock.</summary>
    protected void RunSeconds(float seconds) => RunSteps((int)MathF.Round(seconds * 60));

    /// <summary>Waits until a popup is open and no other popup covers it.</summary>
    protected void RunUntilPopupOpens(string popup) => RunUntil(() => Pages.IsTopPopup(popup));

    /// <summary>Waits until a page is open without any popup above it.</summary>
    protected void WaitForPage(string page)
    {
        RunUntil(() => Pages.currentPage == page && !Pages.HasPopupOpen);
        StepWorld(60);
    }
}
