using Tests.Game.City;

namespace Tests.Game.Decoration;

/// <summary>Taps at random while statues are built and skins change, and restarts the server again and again.</summary>
public sealed class RandomDecorationTapsTests() : CityGameTest(SamplePlayerProgress.Full)
{
    const int ActionCount = 60;

    readonly Random random = new(3);

    int restartCount;

    /// <summary>The server is restarted when it has received this number of requests since the start of the test.</summary>
    int requestCountAtNextRestart;

    static BuildingView PlayerHouse => City.GetBuildingViewByType(BuildingType.PLAYER_HOUSE)!;

    static IEnumerable<SquareStatueBuildingView> StatueSquares => City.BuildingsView.OfType<SquareStatueBuildingView>();

    /// <summary>The server receives the next request, but the game doesn't receive its response.</summary>
    void LoseNextResponse() => Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);

    /// <summary>True when the request whose response is lost has been sent.</summary>
    bool IsResponseLost => Proxy.NextFaults.Count == 0;

    [Fact]
    public void Statues_and_skins_match_the_server_after_random_taps_and_restarts()
    {
        expectsErrors = true;
        StartGame();
        WaitForCityAndClosePopups();
        DisableNetworthPopups();
        SkinJourneyTests.SkipSkinHelp();

        // without social coins, only skins with other prices can be bought
        Player.playerWallet.socialCoin = 0;
        var ownedSkinsBefore = Player.playerSkins.unlocked.Count;

        // taps at random in the popup with the reward of a monument, which opens by itself
        FillMonument();
        PlayRandomly<PopupCollectCollectionReward>(openPage: null);
        var monument = City.GetStatueBuildingByConfigId("lost_temple")!;
        Assert.Equal(BuildingStatus.NORMAL, monument.GetBuildingStatus());
        Assert.Equal(1, GameData.Collections.GetCollectionTimesCompleted("lost_temple"));

        // taps at random on the pages of statues and skins
        PlayRandomly<SquareStatueBuildingMenu>(OpenRandomSquare);
        PlayRandomly<BuildingSkinsMenuView>(OpenSkinsOfHouse);
        PlayRandomly<CityBuildingCitySkinsMenuView>(OpenSkinsOfCity);
        Assert.True(restartCount > 5, $"There were only {restartCount} restarts");
        AssertPlayerMatchesServer();
        AssertCityShowsAppliedStatuesAndSkins();

        // the random taps must have bought skins, and each of them only once
        var ownedSkins = ServerPlayer.playerSkins.unlocked;
        Assert.True(ownedSkins.Count > ownedSkinsBefore, $"There are still {ownedSkins.Count} skins");
        Assert.Equal(ownedSkins.Count, ownedSkins.DistinctBy(static skin => skin.skinConfigId).Count());
    }

    void OpenRandomSquare()
    {
        var squareIndex = random.Next(StatueSquares.Count());
        StatueSquares.ElementAt(squareIndex).OnTapBuilding();
    }

    static void OpenSkinsOfHouse()
    {
        City.SetSelectedBuilding(PlayerHouse, changeCityStatus: true);
        CityPages.OpenPage(CityPages.BuildingSkins);
    }

    void OpenSkinsOfCity() => World.Scenes.Find<CityPainterCharacter>()!.OnTapInteractableObj();

    /// <summary>Checks that the player has the same money, skins, buildings and statues in the game as on the server.</summary>
    void AssertPlayerMatchesServer()
    {
        // only the game changes this value, so it is made equal before the comparison
        var serverPlayer = ServerPlayer;
        Player.playerWallet.energyTimerActive = serverPlayer.playerWallet.energyTimerActive;

        AssertSameData(serverPlayer.playerWallet, Player.playerWallet);
        AssertSameData(serverPlayer.playerSkins, Player.playerSkins);
        AssertSameData(serverPlayer.playerCity.buildingsData, Player.playerCity.buildingsData);
        Assert.Equal(DescribeStatues(serverPlayer.playerCity), DescribeStatues(Player.playerCity));
    }

    static void AssertSameData<T>(T serverData, T gameData) => Assert.Equal(GameJson.Serialize(serverData), GameJson.Serialize(gameData));

    void AssertCityShowsAppliedStatuesAndSkins()
    {
        foreach (var square in StatueSquares)
        {
            var appliedStatueId = square.GetAppliedStatue()?.statueConfigId ?? "";
            Assert.Equal(appliedStatueId, StatueJourneyTests.GetShownStatueId(square));
        }

        // each part of the house, such as its garage, can have a skin of its own
        foreach (var part in PartsOfHouse)
            Assert.Equal(FindAppliedSkinOfHouse(part.subType), GetShownSkinId(part));

        // the city has a single skin, or none
        var appliedCitySkinId = FindAppliedSkin(SkinType.CITY, SkinSubType.MAIN_CITY, placementInfo: "") ?? "";
        Assert.Equal(appliedCitySkinId, World.Scenes.Find<CitySkinSystem>()!.shownSkinId);
    }

    static CustomizableArea[] PartsOfHouse => PlayerHouse.modelComponent!.customizationModelComponent!.customizableArea;

    /// <summary>Returns the id of the skin that covers a part of the house. Null if the part has its basic look.</summary>
    static string? GetShownSkinId(CustomizableArea part) => part.customizedSkin.NullIfDestroyed()?.ModelName;

    /// <summary>Places the last item in a monument. The animation of the monument starts on the return to the city.</summary>
    void FillMonument()
    {
        WaitForTask(GameData.Collections.AddItemCollection("lost_temple", 5, isBigFive: true));
        GameData.Collections.GetCollectionSaveByCollectionId("lost_temple")!.placedItemsSlot = [1, 2, 3, 4, 5];
        Send(new TriggerChangePage(CityPages.Main));
    }

    /// <summary>Sends a request, and restarts the server before it can respond. Waits until the game knows the result from the new server.</summary>
    void SendDuringServerRestart(Action sendRequest, Func<bool> isDone)
    {
        LoseNextResponse();
        sendRequest();
        RunUntil(() => IsResponseLost);
        RestartServer();

        // the game sends the request again
        RunUntil(isDone);
        RunSeconds(1);
    }

    [Fact]
    public void Statue_and_skin_requests_take_effect_once_if_the_server_restarts()
    {
        expectsErrors = true;
        StartGame();
        WaitForCityAndClosePopups();
        DisableNetworthPopups();

        // in each of these steps, the server restarts before it can respond to a request
        CollectNetworth();
        UpgradeStatue();
        PlaceAndRemoveStatue();
        ApplyAndRemoveSkins();
        CompleteMonument();

        // the changes must have been made once, in the game and on the server
        var serverPlayer = ServerPlayer;
        Assert.Equal(1, GameData.Collections.GetCollectionTimesCompleted("lost_temple"));
        Assert.Equal("skin_tile_garage", FindAppliedSkinOfHouse(SkinSubType.GARAGE));
        Assert.Equal(serverPlayer.playerWallet.Coins, Player.playerWallet.Coins);
        AssertSameData(serverPlayer.playerSkins, Player.playerSkins);
        Assert.Equal(DescribeStatues(serverPlayer.playerCity), DescribeStatues(Player.playerCity));

        AssertConnectionWasNeverLost();
    }

    /// <summary>Checks that the game has never told the player that the connection was lost.</summary>
    void AssertConnectionWasNeverLost() => Assert.DoesNotContain(nameof(TriggerPlayerDisconnected), askedQuestions);

    /// <summary>Collects the net worth that a statue has earned, while the server restarts.</summary>
    void CollectNetworth()
    {
        const int earnedNetworth = 75;
        var networthBefore = Player.playerStatus.statueSquareNetWorth;
        var readySquare = StatueSquares.First(static square => square.CanCollect());
        SendDuringServerRestart(readySquare.OnTapBuilding, isDone: () => Player.playerStatus.statueSquareNetWorth > networthBefore);
        Assert.Equal(networthBefore + earnedNetworth, Player.playerStatus.statueSquareNetWorth);
        Assert.Equal(networthBefore + earnedNetworth, ServerPlayer.playerStatus.statueSquareNetWorth);
    }

    /// <summary>Opens the page of a square, which upgrades its statue, while the server restarts.</summary>
    void UpgradeStatue()
    {
        var square = StatueSquares.First(static square => square.GetAppliedStatue()?.statueConfigId == "nursery_heroes");
        SendDuringServerRestart(square.OnTapBuilding, isDone: () => square.GetAppliedStatue()!.level == 3
            && World.Scenes.Find<SquareStatueBuildingMenu>()!.interactableCanvas.IsInteractable);
        GoBack();
        RunUntil(static () => IsCityIdle);
    }

    /// <summary>Places a statue on an empty square, and removes it again. The server restarts each time.</summary>
    void PlaceAndRemoveStatue()
    {
        // opens the list of statues
        var emptySquare = StatueSquares.First(static square => square.GetAppliedStatue() is null);
        emptySquare.OnTapBuilding();
        WaitForPage("IN_STATUE_SQUARE");
        var page = World.Scenes.Find<SquareStatueBuildingMenu>()!;
        page.OnClickEditStatue();
        RunSeconds(1);

        // places a statue there, and removes it again
        SendDuringServerRestart(() => page.selectStatueMenu.PreviewStatue("opera_night"), isDone: () => emptySquare.GetAppliedStatue() is not null);
        SendDuringServerRestart(() => page.selectStatueMenu.PreviewStatue(statueId: null), isDone: () => emptySquare.GetAppliedStatue() is null);

        // closes the list of statues, and then the page
        GoBack();
        GoBack();
        RunUntil(static () => IsCityIdle);
    }

    /// <summary>Applies a skin to the garage, and removes the one of the garden. The server restarts each time.</summary>
    void ApplyAndRemoveSkins()
    {
        SkinJourneyTests.SkipSkinHelp();
        OpenSkinsOfHouse();
        RunUntil(static () => World.Current.Scenes.Find<SkinsMenu>() is { selectedTabId: SkinSubType.MAIN_BUILDING });
        RunSeconds(1);
        var menu = World.Scenes.Find<SkinsMenu>()!;
        WaitForTask(menu.GoToTab(SkinSubType.GARAGE, goFirstTab: false));

        // applies a skin that the player owns to the garage; the menu saves this when the next tab opens
        menu.PreviewSkin("skin_tile_garage");
        SaveSkinDuringServerRestart(menu, nextTab: SkinSubType.GARDEN);

        // removes the skin of the garden
        menu.PreviewSkin(skinId: null);
        SaveSkinDuringServerRestart(menu, nextTab: SkinSubType.BACKYARD);
        GoBack();
        RunUntil(static () => IsCityIdle);
    }

    /// <summary>Opens the next tab of the skins. This sends the skin applied on the current tab, and the server restarts before it can respond.</summary>
    void SaveSkinDuringServerRestart(SkinsMenu menu, SkinSubType nextTab)
    {
        // the game has already applied the skin, so no change in the game shows that the request is done
        SendDuringServerRestart(() => menu.GoToTab(nextTab, goFirstTab: false).Forget(), isDone: static () => true);
    }

    /// <summary>Collects the reward of a complete monument, and reports that the monument is finished. The server restarts each time.</summary>
    void CompleteMonument()
    {
        FillMonument();
        RunUntilPopupOpens(DecorationPageNames.MonumentReward);
        RunSeconds(1);

        // in this popup, the back key requests the reward; the button "continue" appears when the reward has arrived
        SendDuringServerRestart(sendRequest: GoBack, isDone: static () => World.Current.Scenes.FindObject("continue") is { IsActiveInHierarchy: true });

        // now the back key reports that the monument is finished, and leads on to its photo
        var monument = City.GetStatueBuildingByConfigId("lost_temple")!;
        SendDuringServerRestart(sendRequest: GoBack, isDone: () => Pages.IsTopPopup(DecorationPageNames.MonumentPhoto)
            && monument.GetBuildingStatus() == BuildingStatus.NORMAL);

        // closes the photo
        GoBack();
        CloseAutomaticPopups();
    }

    /// <summary>Returns a text for each statue on a square. The order of the squares in the record doesn't matter.</summary>
    static string[] DescribeStatues(PlayerCityData city) => [.. city.statueSquareData.Select(GameJson.Serialize).Order(StringComparer.Ordinal)];

    static string? FindAppliedSkinOfHouse(SkinSubType area) => FindAppliedSkin(SkinType.PLAYER_HOUSE, area, PlayerHouse.GetPlayerBuildingId()!);

    static string? FindAppliedSkin(SkinType type, SkinSubType area, string placementInfo)
    {
        var placement = RuntimePlayerSkinsScriptable.GetPlacement(type, area, placementInfo);
        return Player.playerSkins.GetSkinByPlacement(type, placement)?.skinConfigId;
    }

    /// <summary>Taps at random on a page, and opens it again whenever the taps have led back to the city. The server restarts from time to time.</summary>
    /// <typeparam name="T">The component of the page. It has all buttons of the page as its children.</typeparam>
    /// <param name="openPage">Null if the page opens by itself.</param>
    void PlayRandomly<T>(Action? openPage) where T : Component
    {
        for (var actionNumber = 0; actionNumber < ActionCount; actionNumber++)
        {
            if (IsCityIdle)
                openPage?.Invoke();

            var page = World.Scenes.Find<T>()?.Object;
            var isRestartDue = Proxy.ReceivedRequests.Count >= requestCountAtNextRestart;
            if (isRestartDue)
                TapRandomlyDuringServerRestart(page);
            else
                TapRandomly(page);
        }

        Proxy.NextFaults.Clear();
        RunSeconds(15);
        ReturnToCity();

        // the game must accept touches
        Assert.False(GameData.InputState.lockInputs);
        Assert.False(GameData.InputState.lockCameraInputs);
        AssertConnectionWasNeverLost();
    }

    /// <summary>If the taps lead to a request, the game doesn't receive the response, and must send the request again to the new server.</summary>
    void TapRandomlyDuringServerRestart(SceneObject? page)
    {
        LoseNextResponse();
        TapRandomly(page);
        RestartServerAfterLostResponse();
    }

    /// <summary>Waits until the response to a request is lost, but only for some seconds, and restarts the server.</summary>
    void RestartServerAfterLostResponse()
    {
        const int maxSteps = 200;
        for (var steps = 0; steps < maxSteps && !IsResponseLost; steps++)
            RunSteps(1);

        Proxy.NextFaults.Clear();
        RestartServer();
        restartCount++;

        // the game tolerates only a few failures in a row, so some requests must succeed before the next restart
        requestCountAtNextRestart = Proxy.ReceivedRequests.Count + 3;
    }

    /// <summary>Presses the back key until no page or popup is open. Fails if the game is stuck.</summary>
    void ReturnToCity()
    {
        const int maxPresses = 12;
        for (var presses = 0; !IsCityIdle; presses++)
        {
            Assert.True(presses < maxPresses, $"locked at {Pages.currentPage} {Pages.GetCurrentPopup()}");
            GoBack();
            RunSeconds(5);
        }
    }

    /// <summary>Taps a random button of a page or another position on the screen, or goes back. Then waits for a random time.</summary>
    /// <param name="page">Null if the page isn't open.</param>
    void TapRandomly(SceneObject? page)
    {
        var buttons = page?.GetAllInBranch<Button>().FindAll(static button => button.Object.IsActiveInHierarchy && button.IsInteractable) ?? [];
        if (buttons.Count > 0)
            UsePage(buttons);
        else
            TapWithoutButtons();
        RunSteps(random.Next(2, 70));
    }

    /// <summary>Presses a random button, or goes back instead. Sometimes taps another position first.</summary>
    void UsePage(List<Button> buttons)
    {
        if (HappensOnceIn(12))
            TapAnywhere();

        var leavesPage = HappensOnceIn(12);
        if (leavesPage)
            GoBack();
        else
            PressRandomButton(buttons);
    }

    void TapWithoutButtons()
    {
        TapAnywhere();
        if (!IsCityIdle && HappensOnceIn(3))
            GoBack();
    }

    void TapAnywhere() => World.Tap(new Vector3(random.Next(300, 800), random.Next(150, 600), 0));

    /// <summary>Returns true in one of this many cases, by chance.</summary>
    bool HappensOnceIn(int cases) => random.Next(cases) == 0;

    /// <summary>Presses a random button one to three times.</summary>
    void PressRandomButton(List<Button> buttons)
    {
        var pressCount = random.Next(1, 4);
        var button = ChooseButton(buttons);
        for (var press = 0; press < pressCount; press++)
            Press(button);
    }

    /// <summary>Returns a random button. If a skin can be bought, this is the button for it in every other case.</summary>
    Button ChooseButton(List<Button> buttons)
    {
        var buyButton = buttons.Find(static button => button.Object.Name == "buy skin");
        if (buyButton is not null && HappensOnceIn(2))
            return buyButton;

        return buttons[random.Next(buttons.Count)];
    }
}
