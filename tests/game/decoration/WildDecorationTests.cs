using Tests.Game.City;

namespace Tests.Game.Decoration;

/// <summary>Taps at random while statues are built and skins change, and restarts the server again and again.</summary>
public sealed class WildDecorationTests() : CityGameTest(SampleProgress.Full)
{
    const int Deeds = 60;

    readonly Random chance = new(3);
    int restarts, nextEnd;

    static RuntimeCollectionScriptableData Collections => DataContainers.Get<RuntimeCollectionsScriptable>().CurrentData;

    static BuildingView House => City.GetBuildingViewByType(BuildingType.PLAYER_HOUSE)!;

    static IEnumerable<SquareStatueBuildingView> Squares => City.BuildingsView.OfType<SquareStatueBuildingView>();

    [Fact]
    public void Whatever_he_taps_nothing_is_paid_twice_and_nothing_stays_that_was_only_tried()
    {
        expectsErrors = true;
        Start();
        WaitForCityAndClosePopups();
        DisableNetworthPopups();
        foreach (var menu in (string[])["house", "room", "town"])
            PlayerPrefs.SetString($"first_time_{menu}_skins", "seen");
        Player.playerWallet.socialCoin = 0;
        var owned = Player.playerSkins.unlocked.Count;

        FillMonument();
        Play<PopupCollectCollectionReward>(static () => { });
        Assert.Equal((BuildingStatus.NORMAL, 1),
            (City.GetStatueBuildingByConfigId("lost_temple")!.GetBuildingStatus(), Collections.GetCollectionTimesCompleted("lost_temple")));

        Play<SquareStatueBuildingMenu>(() => Squares.ElementAt(chance.Next(Squares.Count())).OnTapBuilding());
        Play<BuildingSkinsMenuView>(static () =>
        {
            City.SetSelectedBuilding(House, true);
            CityPages.Open(CityPages.Skins);
        });
        Play<CityBuildingCitySkinsMenuView>(() => World.Scenes.Find<TownPainter>()!.OnTapInteractableObj());

        var serverPlayer = ServerPlayer;
        Player.playerWallet.energyTimerActive = serverPlayer.playerWallet.energyTimerActive;
        Assert.Equal(GameJson.Write(serverPlayer.playerWallet), GameJson.Write(Player.playerWallet));
        Assert.Equal(GameJson.Write(serverPlayer.playerSkins), GameJson.Write(Player.playerSkins));
        Assert.Equal(GameJson.Write(serverPlayer.playerCity.buildingsData), GameJson.Write(Player.playerCity.buildingsData));
        Assert.Equal(Describe(serverPlayer.playerCity), Describe(Player.playerCity));
        Assert.True(restarts > 5 && serverPlayer.playerSkins.unlocked.Count > owned, $"{restarts} {serverPlayer.playerSkins.unlocked.Count}");
        Assert.Equal(serverPlayer.playerSkins.unlocked.Count, serverPlayer.playerSkins.unlocked.DistinctBy(static skin => skin.skinConfigId).Count());
        foreach (var square in Squares)
            Assert.Equal(square.GetAppliedStatue()?.statueConfigId ?? "", square.loadingStatueId);
        foreach (var area in House.modelComponent!.customizationModelComponent!.customizableArea)
            Assert.Equal(Worn(SkinType.PLAYER_HOUSE, area.subType, House.GetPlayerBuildingId()!), area.customizedSkin.OrNull()?.ModelName);
        Assert.Equal(Worn(SkinType.CITY, SkinSubType.MAIN_CITY, "") ?? "", World.Scenes.Find<CitySkinSystem>()!.shownSkinId);
    }

    /// <summary>Places the last item in a monument. The animation of the monument starts on the return to the city.</summary>
    void FillMonument()
    {
        Run(Collections.AddItemCollection("lost_temple", 5, isBigFive: true));
        Collections.GetCollectionSaveByCollectionId("lost_temple")!.placedItemsSlot = [1, 2, 3, 4, 5];
        Send(new TriggerChangePage(CityPages.Main));
    }

    /// <summary>Sends a request, and restarts the server before it can respond. Waits until the game knows the result from the new server.</summary>
    void AskWhileServerEnds(Action sendRequest, Func<bool> isDone)
    {
        Proxy.Faults.Enqueue(FaultyProxy.Fault.Cut);
        sendRequest();
        RunUntil(() => Proxy.Faults.Count == 0);
        RestartServer();
        RunUntil(isDone);
        RunSteps(60);
    }

    [Fact]
    public void Whatever_he_asks_for_while_the_server_ends_happens_once()
    {
        expectsErrors = true;
        Start();
        WaitForCityAndClosePopups();
        DisableNetworthPopups();
        var worth = Player.playerStatus.statueSquareNetWorth;
        AskWhileServerEnds(Squares.First(static square => square.CanCollect()).OnTapBuilding, () => Player.playerStatus.statueSquareNetWorth > worth);
        Assert.Equal((worth + 75, worth + 75), (Player.playerStatus.statueSquareNetWorth, ServerPlayer.playerStatus.statueSquareNetWorth));

        var bears = Squares.First(static square => square.GetAppliedStatue()?.statueConfigId == "nursery_heroes");
        AskWhileServerEnds(bears.OnTapBuilding, () => bears.GetAppliedStatue()!.level == 3
            && World.Scenes.Find<SquareStatueBuildingMenu>()!.interactableCanvas.Interactable);
        GoBack();
        RunUntil(static () => IsCityFree);

        var empty = Squares.First(static square => square.GetAppliedStatue() is null);
        empty.OnTapBuilding();
        WaitFor("IN_STATUE_SQUARE");
        var page = World.Scenes.Find<SquareStatueBuildingMenu>()!;
        page.OnClickEditStatue();
        RunSteps(60);
        AskWhileServerEnds(() => page.selectStatueMenu.PreviewStatue("opera_night"), () => empty.GetAppliedStatue() is not null);
        AskWhileServerEnds(() => page.selectStatueMenu.PreviewStatue(null), () => empty.GetAppliedStatue() is null);
        GoBack();
        GoBack();
        RunUntil(static () => IsCityFree);

        PlayerPrefs.SetString("first_time_house_skins", "seen");
        City.SetSelectedBuilding(House, true);
        CityPages.Open(CityPages.Skins);
        RunUntil(static () => World.Current.Scenes.Find<SkinsMenu>() is { selectedTabId: SkinSubType.MAIN_BUILDING });
        RunSteps(60);
        var menu = World.Scenes.Find<SkinsMenu>()!;
        Run(menu.GoToTab(SkinSubType.GARAGE, goFirstTab: false));
        menu.PreviewSkin("skin_tile_garage");
        AskWhileServerEnds(() => menu.GoToTab(SkinSubType.GARDEN, goFirstTab: false).Forget(), static () => true);
        menu.PreviewSkin(null);
        AskWhileServerEnds(() => menu.GoToTab(SkinSubType.BACKYARD, goFirstTab: false).Forget(), static () => true);
        GoBack();
        RunUntil(static () => IsCityFree);

        FillMonument();
        RunUntil(static () => Pages.GetCurrentPopup() == DecorationPages.CollectReward);
        RunSteps(60);
        AskWhileServerEnds(GoBack, static () => World.Current.Scenes.FindObject("continue") is { ActiveInHierarchy: true });
        var monument = City.GetStatueBuildingByConfigId("lost_temple")!;
        AskWhileServerEnds(GoBack, () => Pages.GetCurrentPopup() == DecorationPages.Congratulation && monument.GetBuildingStatus() == BuildingStatus.NORMAL);
        GoBack();
        CloseAllPopups();
        var serverPlayer = ServerPlayer;
        Assert.Equal((1, serverPlayer.playerWallet.sc), (Collections.GetCollectionTimesCompleted("lost_temple"), Player.playerWallet.sc));
        Assert.Equal((GameJson.Write(serverPlayer.playerSkins), "skin_tile_garage"),
            (GameJson.Write(Player.playerSkins), Worn(SkinType.PLAYER_HOUSE, SkinSubType.GARAGE, House.GetPlayerBuildingId()!)));
        Assert.Equal(Describe(serverPlayer.playerCity), Describe(Player.playerCity));
        Assert.DoesNotContain(nameof(TriggerPlayerDisconnected), questions);
    }

    static string[] Describe(PlayerCityData city) => [.. city.statueSquareData.Select(GameJson.Write).Order(StringComparer.Ordinal)];

    static string? Worn(SkinType type, SkinSubType subType, string extra) =>
        Player.playerSkins.GetSkinByPlacement(type, RuntimePlayerSkinsScriptable.GetPlacement(type, subType, extra))?.skinConfigId;

    /// <summary>Taps at random in a feature of the game, and starts the feature again whenever the taps have led back to the city.</summary>
    void Play<T>(Action openFeature) where T : Component
    {
        for (var actionNumber = 0; actionNumber < Deeds; actionNumber++)
        {
            if (IsCityFree)
                openFeature();
            // stops the server only from time to time, because the game tolerates only a few failures in a row
            var ends = Proxy.Requests.Count >= nextEnd;
            if (ends)
                Proxy.Faults.Enqueue(FaultyProxy.Fault.Cut);
            Act(World.Scenes.Find<T>()?.Object);
            if (!ends)
                continue;
            var patience = 200;
            RunUntil(() => Proxy.Faults.Count == 0 || patience-- == 0);
            Proxy.Faults.Clear();
            RestartServer();
            (restarts, nextEnd) = (restarts + 1, Proxy.Requests.Count + 3);
        }
        Proxy.Faults.Clear();
        RunSteps(900);
        for (var times = 0; !IsCityFree; times++)
        {
            Assert.True(times < 12, $"locked at {Pages.currentPage} {Pages.GetCurrentPopup()}");
            GoBack();
            RunSteps(300);
        }
        var input = DataContainers.Get<RuntimeInputStateScriptable>().Data;
        Assert.False(input.lockInputs || input.lockCameraInputs);
        Assert.DoesNotContain(nameof(TriggerPlayerDisconnected), questions);
    }

    /// <summary>Taps a random button of the current feature, and sometimes anywhere else. If a skin can be bought, it often buys it.</summary>
    void Act(SceneObject? feature)
    {
        var buttons = feature?.GetAllInBranch<Button>().FindAll(static button => button.Object.ActiveInHierarchy && button.Interactable) ?? [];
        if (buttons.Count == 0 || chance.Next(12) == 0)
            World.Tap(new Vector3(chance.Next(300, 800), chance.Next(150, 600), 0));
        if (buttons.Count == 0 ? !IsCityFree && chance.Next(3) == 0 : chance.Next(12) == 0)
            GoBack();
        else if (buttons.Count > 0)
            for (var (taps, button) = (chance.Next(1, 4),
                buttons.Find(static candidate => candidate.Object.Name == "buy skin") is { } buy && chance.Next(2) == 0 ? buy
                    : buttons[chance.Next(buttons.Count)]); taps > 0; taps--)
                Press(button);
        RunSteps(chance.Next(2, 70));
    }
}
