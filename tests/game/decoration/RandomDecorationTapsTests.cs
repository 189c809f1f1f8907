using Tests.Game.City;

namespace Tests.Game.Decoration;

/// <summary>Taps at random while statues are built and skins change, and restarts the server again and again.</summary>
public sealed class RandomDecorationTapsTests() : CityGameTest(SamplePlayerProgress.Full)
{
    const int ActionCount = 60;

    readonly Random random = new(3);

    /// <summary>How often the server was restarted, and how many requests it must have received before the next restart.</summary>
    int restartCount, nextRestartRequest;

    static BuildingView PlayerHouse => City.GetBuildingViewByType(BuildingType.PLAYER_HOUSE)!;

    static IEnumerable<SquareStatueBuildingView> StatueSquares => City.BuildingsView.OfType<SquareStatueBuildingView>();

    [Fact]
    public void Statues_and_skins_match_the_server_after_random_taps_and_restarts()
    {
        expectsErrors = true;
        StartGame();
        WaitForCityAndClosePopups();
        DisableNetworthPopups();
        SkinJourneyTests.SkipSkinHelp();
        Player.playerWallet.socialCoin = 0;
        var ownedSkinsBefore = Player.playerSkins.unlocked.Count;

        // the monument's reward opens by itself
        FillMonument();
        PlayRandomly<PopupCollectCollectionReward>(openFeature: static () => { });
        Assert.Equal(BuildingStatus.NORMAL, City.GetStatueBuildingByConfigId("lost_temple")!.GetBuildingStatus());
        Assert.Equal(1, GameData.Collections.GetCollectionTimesCompleted("lost_temple"));

        PlayRandomly<SquareStatueBuildingMenu>(openFeature: () => StatueSquares.ElementAt(random.Next(StatueSquares.Count())).OnTapBuilding());
        PlayRandomly<BuildingSkinsMenuView>(OpenSkinsOfHouse);
        PlayRandomly<CityBuildingCitySkinsMenuView>(openFeature: () => World.Scenes.Find<TownPainterCharacter>()!.OnTapInteractableObj());

        AssertPlayerMatchesServer();
        AssertCityShowsAppliedStatuesAndSkins();

        // the random taps must have bought skins, and each of them only once
        Assert.True(restartCount > 5, $"There were only {restartCount} restarts");
        var ownedSkins = ServerPlayer.playerSkins.unlocked;
        Assert.True(ownedSkins.Count > ownedSkinsBefore, $"There are still {ownedSkins.Count} skins");
        Assert.Equal(ownedSkins.Count, ownedSkins.DistinctBy(static skin => skin.skinConfigId).Count());
    }

    static void OpenSkinsOfHouse()
    {
        City.SetSelectedBuilding(PlayerHouse, changeCityStatus: true);
        CityPages.OpenPage(CityPages.BuildingSkins);
    }

    void AssertPlayerMatchesServer()
    {
        // only the game's display of the energy changes this value
        var serverPlayer = ServerPlayer;
        Player.playerWallet.energyTimerActive = serverPlayer.playerWallet.energyTimerActive;
        Assert.Equal(GameJson.Serialize(serverPlayer.playerWallet), GameJson.Serialize(Player.playerWallet));
        Assert.Equal(GameJson.Serialize(serverPlayer.playerSkins), GameJson.Serialize(Player.playerSkins));
        Assert.Equal(GameJson.Serialize(serverPlayer.playerCity.buildingsData), GameJson.Serialize(Player.playerCity.buildingsData));
        Assert.Equal(DescribeStatues(serverPlayer.playerCity), DescribeStatues(Player.playerCity));
    }

    void AssertCityShowsAppliedStatuesAndSkins()
    {
        // after loading, loadingStatueId is the id of the visible statue
        foreach (var square in StatueSquares)
            Assert.Equal(square.GetAppliedStatue()?.statueConfigId ?? "", square.loadingStatueId);

        // each part of the house, such as its garage, can have a skin of its own
        var partsOfHouse = PlayerHouse.modelComponent!.customizationModelComponent!.customizableArea;
        foreach (var part in partsOfHouse)
        {
            var shownSkin = part.customizedSkin.NullIfDestroyed();
            Assert.Equal(FindAppliedSkinOfHouse(part.subType), shownSkin?.ModelName);
        }

        var citySkin = FindAppliedSkin(SkinType.CITY, SkinSubType.MAIN_CITY, placementInfo: "");
        Assert.Equal(citySkin ?? "", World.Scenes.Find<CitySkinSystem>()!.shownSkinId);
    }

    /// <summary>Places the last item in a monument. The animation of the monument starts on the return to the city.</summary>
    void FillMonument()
    {
        WaitForTask(GameData.Collections.AddItemCollection("lost_temple", 5, isBigFive: true));
        GameData.Collections.GetCollectionSaveByCollectionId("lost_temple")!.placedItemsSlot = [1, 2, 3, 4, 5];
        Send(new TriggerChangePage(CityPages.Main));
    }

    /// <summary>Sends a request, and restarts the server before it can respond. Waits until the game knows the result from the new server.</summary>
    void SendDuringServerCrash(Action sendRequest, Func<bool> isDone)
    {
        Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
        sendRequest();
        RunUntil(() => Proxy.NextFaults.Count == 0);
        RestartServer();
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
        CollectUpgradeAndReplaceStatues();
        ApplyAndRemoveSkins();
        CompleteMonument();

        var serverPlayer = ServerPlayer;
        Assert.Equal(1, GameData.Collections.GetCollectionTimesCompleted("lost_temple"));
        Assert.Equal(serverPlayer.playerWallet.Coins, Player.playerWallet.Coins);
        Assert.Equal(GameJson.Serialize(serverPlayer.playerSkins), GameJson.Serialize(Player.playerSkins));
        Assert.Equal("skin_tile_garage", FindAppliedSkinOfHouse(SkinSubType.GARAGE));
        Assert.Equal(DescribeStatues(serverPlayer.playerCity), DescribeStatues(Player.playerCity));
        Assert.DoesNotContain(nameof(TriggerPlayerDisconnected), askedQuestions);
    }

    /// <summary>Collects the net worth of a statue, upgrades another one, and places and removes a third one. The server restarts each time.</summary>
    void CollectUpgradeAndReplaceStatues()
    {
        const int earnedNetworth = 75;
        var networthBefore = Player.playerStatus.statueSquareNetWorth;
        var readySquare = StatueSquares.First(static square => square.CanCollect());
        SendDuringServerCrash(readySquare.OnTapBuilding, isDone: () => Player.playerStatus.statueSquareNetWorth > networthBefore);
        Assert.Equal(networthBefore + earnedNetworth, Player.playerStatus.statueSquareNetWorth);
        Assert.Equal(networthBefore + earnedNetworth, ServerPlayer.playerStatus.statueSquareNetWorth);

        // the statue is upgraded when the page of its square opens
        var upgradableSquare = StatueSquares.First(static square => square.GetAppliedStatue()?.statueConfigId == "nursery_heroes");
        SendDuringServerCrash(upgradableSquare.OnTapBuilding, isDone: () => upgradableSquare.GetAppliedStatue()!.level == 3
            && World.Scenes.Find<SquareStatueBuildingMenu>()!.interactableCanvas.IsInteractable);
        GoBack();
        RunUntil(static () => IsCityIdle);

        // opens the list of statues for an empty square
        var emptySquare = StatueSquares.First(static square => square.GetAppliedStatue() is null);
        emptySquare.OnTapBuilding();
        WaitForPage("IN_STATUE_SQUARE");
        var page = World.Scenes.Find<SquareStatueBuildingMenu>()!;
        page.OnClickEditStatue();
        RunSeconds(1);

        // places a statue there, and removes it again
        SendDuringServerCrash(() => page.selectStatueMenu.PreviewStatue("opera_night"), isDone: () => emptySquare.GetAppliedStatue() is not null);
        SendDuringServerCrash(() => page.selectStatueMenu.PreviewStatue(statueId: null), isDone: () => emptySquare.GetAppliedStatue() is null);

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

        // the player owns this skin, so the game applies it at once
        menu.PreviewSkin("skin_tile_garage");
        ChangeTabDuringServerCrash(menu, SkinSubType.GARDEN);

        // null is the basic look
        menu.PreviewSkin(skinId: null);
        ChangeTabDuringServerCrash(menu, SkinSubType.BACKYARD);
        GoBack();
        RunUntil(static () => IsCityIdle);
    }

    /// <summary>Opens another tab of the skins. This sends the skin applied on the previous tab, and the server restarts before it can respond.</summary>
    void ChangeTabDuringServerCrash(SkinsMenu menu, SkinSubType newTab)
    {
        // the game has already applied the skin, so no change in the game shows that the request is done
        SendDuringServerCrash(() => menu.GoToTab(newTab, goFirstTab: false).Forget(), isDone: static () => true);
    }

    /// <summary>Collects the reward of a complete monument, and reports that the monument is finished. The server restarts each time.</summary>
    void CompleteMonument()
    {
        FillMonument();
        RunUntilPopupOpens(DecorationPageNames.MonumentReward);
        RunSeconds(1);

        // the back key opens the reward's box, and the button "continue" appears when the reward has arrived
        SendDuringServerCrash(GoBack, isDone: static () => World.Current.Scenes.FindObject("continue") is { IsActiveInHierarchy: true });

        // now the back key leads on to the photo of the finished monument
        var monument = City.GetStatueBuildingByConfigId("lost_temple")!;
        SendDuringServerCrash(GoBack, isDone: () => Pages.IsTopPopup(DecorationPageNames.MonumentPhoto)
            && monument.GetBuildingStatus() == BuildingStatus.NORMAL);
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

    /// <summary>Taps at random in a feature of the game, and starts the feature again whenever the taps have led back to the city.</summary>
    void PlayRandomly<T>(Action openFeature) where T : Component
    {
        for (var actionNumber = 0; actionNumber < ActionCount; actionNumber++)
        {
            if (IsCityIdle)
                openFeature();

            // stops the server only from time to time, because the game tolerates only a few failures in a row
            var isRestartDue = Proxy.ReceivedRequests.Count >= nextRestartRequest;
            if (isRestartDue)
                Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
            TapRandomly(World.Scenes.Find<T>()?.Object);
            if (isRestartDue)
                RestartServerDuringRequest();
        }

        Proxy.NextFaults.Clear();
        RunSeconds(15);
        ReturnToCity();
        Assert.False(GameData.InputState.lockInputs);
        Assert.False(GameData.InputState.lockCameraInputs);
        Assert.DoesNotContain(nameof(TriggerPlayerDisconnected), askedQuestions);
    }

    /// <summary>Waits for the next request, whose response is lost, and restarts the server. Stops waiting after a while, because there may be none.</summary>
    void RestartServerDuringRequest()
    {
        var waitedSteps = -1;
        RunUntil(() =>
        {
            waitedSteps++;
            return Proxy.NextFaults.Count == 0 || waitedSteps == 200;
        });
        Proxy.NextFaults.Clear();
        RestartServer();
        restartCount++;

        // the next restart is due after three more requests
        nextRestartRequest = Proxy.ReceivedRequests.Count + 3;
    }

    /// <summary>Presses the back key until no page or popup is open. Fails if the game is stuck.</summary>
    void ReturnToCity()
    {
        for (var times = 0; !IsCityIdle; times++)
        {
            Assert.True(times < 12, $"locked at {Pages.currentPage} {Pages.GetCurrentPopup()}");
            GoBack();
            RunSeconds(5);
        }
    }

    /// <summary>Taps a random button of the current feature, and sometimes anywhere else. If a skin can be bought, it often buys it.</summary>
    void TapRandomly(SceneObject? feature)
    {
        var buttons = feature?.GetAllInBranch<Button>().FindAll(static button => button.Object.IsActiveInHierarchy && button.IsInteractable) ?? [];
        var hasButtons = buttons.Count > 0;
        if (!hasButtons || random.Next(12) == 0)
            World.Tap(new Vector3(random.Next(300, 800), random.Next(150, 600), 0));

        var goesBack = hasButtons ? random.Next(12) == 0 : !IsCityIdle && random.Next(3) == 0;
        if (goesBack)
            GoBack();
        else if (hasButtons)
        {
            var tapCount = random.Next(1, 4);
            var button = ChooseButton(buttons);
            for (var tap = 0; tap < tapCount; tap++)
                Press(button);
        }

        RunSteps(random.Next(2, 70));
    }

    Button ChooseButton(List<Button> buttons)
    {
        var buyButton = buttons.Find(static button => button.Object.Name == "buy skin");
        if (buyButton is not null && random.Next(2) == 0)
            return buyButton;

        return buttons[random.Next(buttons.Count)];
    }
}
