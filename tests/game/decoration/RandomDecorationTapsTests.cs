using Tests.Game.City;

namespace Tests.Game.Decoration;

/// <summary>Taps at random while statues are built and skins change, and restarts the server again and again.</summary>
public sealed class RandomDecorationTapsTests() : CityGameTest(SamplePlayerProgress.Full)
{
    const int ActionCount = 60;

    readonly Random random = new(3);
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
        foreach (var menu in (string[])["house", "room", "town"])
            PlayerPrefs.SetString($"first_time_{menu}_skins", "seen");
        Player.playerWallet.socialCoin = 0;
        var owned = Player.playerSkins.unlocked.Count;

        FillMonument();
        PlayRandomly<PopupCollectCollectionReward>(static () => { });
        Assert.Equal(BuildingStatus.NORMAL, City.GetStatueBuildingByConfigId("lost_temple")!.GetBuildingStatus());
        Assert.Equal(1, GameData.Collections.GetCollectionTimesCompleted("lost_temple"));

        PlayRandomly<SquareStatueBuildingMenu>(() => StatueSquares.ElementAt(random.Next(StatueSquares.Count())).OnTapBuilding());
        PlayRandomly<BuildingSkinsMenuView>(static () =>
        {
            City.SetSelectedBuilding(PlayerHouse, true);
            CityPages.OpenPage(CityPages.BuildingSkins);
        });
        PlayRandomly<CityBuildingCitySkinsMenuView>(() => World.Scenes.Find<TownPainterCharacter>()!.OnTapInteractableObj());

        var serverPlayer = ServerPlayer;
        Player.playerWallet.energyTimerActive = serverPlayer.playerWallet.energyTimerActive;
        Assert.Equal(GameJson.Serialize(serverPlayer.playerWallet), GameJson.Serialize(Player.playerWallet));
        Assert.Equal(GameJson.Serialize(serverPlayer.playerSkins), GameJson.Serialize(Player.playerSkins));
        Assert.Equal(GameJson.Serialize(serverPlayer.playerCity.buildingsData), GameJson.Serialize(Player.playerCity.buildingsData));
        Assert.Equal(DescribeStatues(serverPlayer.playerCity), DescribeStatues(Player.playerCity));
        Assert.True(restartCount > 5 && serverPlayer.playerSkins.unlocked.Count > owned,
            $"{restartCount} restarts, {serverPlayer.playerSkins.unlocked.Count} skins");
        Assert.Equal(serverPlayer.playerSkins.unlocked.Count, serverPlayer.playerSkins.unlocked.DistinctBy(static skin => skin.skinConfigId).Count());
        foreach (var square in StatueSquares)
            Assert.Equal(square.GetAppliedStatue()?.statueConfigId ?? "", square.loadingStatueId);
        foreach (var area in PlayerHouse.modelComponent!.customizationModelComponent!.customizableArea)
            Assert.Equal(FindAppliedSkin(SkinType.PLAYER_HOUSE, area.subType, PlayerHouse.GetPlayerBuildingId()!),
                area.customizedSkin.NullIfDestroyed()?.ModelName);
        Assert.Equal(FindAppliedSkin(SkinType.CITY, SkinSubType.MAIN_CITY, "") ?? "", World.Scenes.Find<CitySkinSystem>()!.shownSkinId);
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
        var worth = Player.playerStatus.statueSquareNetWorth;
        SendDuringServerCrash(StatueSquares.First(static square => square.CanCollect()).OnTapBuilding, () => Player.playerStatus.statueSquareNetWorth > worth);
        Assert.Equal(worth + 75, Player.playerStatus.statueSquareNetWorth);
        Assert.Equal(worth + 75, ServerPlayer.playerStatus.statueSquareNetWorth);

        var bears = StatueSquares.First(static square => square.GetAppliedStatue()?.statueConfigId == "nursery_heroes");
        SendDuringServerCrash(bears.OnTapBuilding, () => bears.GetAppliedStatue()!.level == 3
            && World.Scenes.Find<SquareStatueBuildingMenu>()!.interactableCanvas.IsInteractable);
        GoBack();
        RunUntil(static () => IsCityIdle);

        var empty = StatueSquares.First(static square => square.GetAppliedStatue() is null);
        empty.OnTapBuilding();
        WaitForPage("IN_STATUE_SQUARE");
        var page = World.Scenes.Find<SquareStatueBuildingMenu>()!;
        page.OnClickEditStatue();
        RunSeconds(1);
        SendDuringServerCrash(() => page.selectStatueMenu.PreviewStatue("opera_night"), () => empty.GetAppliedStatue() is not null);
        SendDuringServerCrash(() => page.selectStatueMenu.PreviewStatue(null), () => empty.GetAppliedStatue() is null);
        GoBack();
        GoBack();
        RunUntil(static () => IsCityIdle);

        PlayerPrefs.SetString("first_time_house_skins", "seen");
        City.SetSelectedBuilding(PlayerHouse, true);
        CityPages.OpenPage(CityPages.BuildingSkins);
        RunUntil(static () => World.Current.Scenes.Find<SkinsMenu>() is { selectedTabId: SkinSubType.MAIN_BUILDING });
        RunSeconds(1);
        var menu = World.Scenes.Find<SkinsMenu>()!;
        WaitForTask(menu.GoToTab(SkinSubType.GARAGE, goFirstTab: false));
        menu.PreviewSkin("skin_tile_garage");
        SendDuringServerCrash(() => menu.GoToTab(SkinSubType.GARDEN, goFirstTab: false).Forget(), static () => true);
        menu.PreviewSkin(null);
        SendDuringServerCrash(() => menu.GoToTab(SkinSubType.BACKYARD, goFirstTab: false).Forget(), static () => true);
        GoBack();
        RunUntil(static () => IsCityIdle);

        FillMonument();
        RunUntilPopupOpens(DecorationPageNames.MonumentReward);
        RunSeconds(1);
        SendDuringServerCrash(GoBack, static () => World.Current.Scenes.FindObject("continue") is { IsActiveInHierarchy: true });
        var monument = City.GetStatueBuildingByConfigId("lost_temple")!;
        SendDuringServerCrash(GoBack, () => Pages.IsTopPopup(DecorationPageNames.MonumentPhoto)
            && monument.GetBuildingStatus() == BuildingStatus.NORMAL);
        GoBack();
        CloseAutomaticPopups();
        var serverPlayer = ServerPlayer;
        Assert.Equal(1, GameData.Collections.GetCollectionTimesCompleted("lost_temple"));
        Assert.Equal(serverPlayer.playerWallet.Coins, Player.playerWallet.Coins);
        Assert.Equal(GameJson.Serialize(serverPlayer.playerSkins), GameJson.Serialize(Player.playerSkins));
        Assert.Equal("skin_tile_garage", FindAppliedSkin(SkinType.PLAYER_HOUSE, SkinSubType.GARAGE, PlayerHouse.GetPlayerBuildingId()!));
        Assert.Equal(DescribeStatues(serverPlayer.playerCity), DescribeStatues(Player.playerCity));
        Assert.DoesNotContain(nameof(TriggerPlayerDisconnected), askedQuestions);
    }

    static string[] DescribeStatues(PlayerCityData city) => [.. city.statueSquareData.Select(GameJson.Serialize).Order(StringComparer.Ordinal)];

    static string? FindAppliedSkin(SkinType type, SkinSubType subType, string extra) =>
        Player.playerSkins.GetSkinByPlacement(type, RuntimePlayerSkinsScriptable.GetPlacement(type, subType, extra))?.skinConfigId;

    /// <summary>Taps at random in a feature of the game, and starts the feature again whenever the taps have led back to the city.</summary>
    void PlayRandomly<T>(Action openFeature) where T : Component
    {
        for (var actionNumber = 0; actionNumber < ActionCount; actionNumber++)
        {
            if (IsCityIdle)
                openFeature();
            // stops the server only from time to time, because the game tolerates only a few failures in a row
            var ends = Proxy.ReceivedRequests.Count >= nextRestartRequest;
            if (ends)
                Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
            TapRandomly(World.Scenes.Find<T>()?.Object);
            if (!ends)
                continue;
            var patience = 200;
            RunUntil(() => Proxy.NextFaults.Count == 0 || patience-- == 0);
            Proxy.NextFaults.Clear();
            RestartServer();
            restartCount = restartCount + 1;
            nextRestartRequest = Proxy.ReceivedRequests.Count + 3;
        }

        Proxy.NextFaults.Clear();
        RunSeconds(15);
        for (var times = 0; !IsCityIdle; times++)
        {
            Assert.True(times < 12, $"locked at {Pages.currentPage} {Pages.GetCurrentPopup()}");
            GoBack();
            RunSeconds(5);
        }

        var input = GameData.InputState;
        Assert.False(input.lockInputs || input.lockCameraInputs);
        Assert.DoesNotContain(nameof(TriggerPlayerDisconnected), askedQuestions);
    }

    /// <summary>Taps a random button of the current feature, and sometimes anywhere else. If a skin can be bought, it often buys it.</summary>
    void TapRandomly(SceneObject? feature)
    {
        var buttons = feature?.GetAllInBranch<Button>().FindAll(static button => button.Object.IsActiveInHierarchy && button.IsInteractable) ?? [];
        if (buttons.Count == 0 || random.Next(12) == 0)
            World.Tap(new Vector3(random.Next(300, 800), random.Next(150, 600), 0));
        if (buttons.Count == 0 ? !IsCityIdle && random.Next(3) == 0 : random.Next(12) == 0)
            GoBack();
        else if (buttons.Count > 0)
            for (var (taps, button) = (random.Next(1, 4),
                buttons.Find(static candidate => candidate.Object.Name == "buy skin") is { } buy && random.Next(2) == 0 ? buy
                    : buttons[random.Next(buttons.Count)]); taps > 0; taps--)
                Press(button);
        RunSteps(random.Next(2, 70));
    }
}
