using Tests.Game.Auction;
using Tests.Game.City;

namespace Tests.Game.Decoration;

/// <summary>Tests statues in the city. The player's monument lacks one item, and the statue squares are in every state.</summary>
public sealed class StatueJourneyTests() : AuctionGameTest(SamplePlayerProgress.Full)
{
    static bool IsFeedbackRunning => GameData.CityAnimation.doingFeedback;

    SquareStatueBuildingView FindSquare(string statueId) =>
        City.BuildingsView.OfType<SquareStatueBuildingView>().First(view => view.GetAppliedStatue()?.statueConfigId == statueId);

    void OpenSquarePage(SquareStatueBuildingView square)
    {
        square.OnTapBuilding();
        RunUntil(static () => Pages.currentPage == "IN_STATUE_SQUARE"
            && World.Current.Scenes.Find<SquareStatueBuildingMenu>()!.interactableCanvas.IsInteractable);
        RunSteps(40);
    }

    [Fact]
    public void Double_tap_on_choose_statue_does_not_replace_the_placed_statue()
    {
        StartGame();
        WaitForCityAndClosePopups();
        DisableNetworthPopups();
        var square = City.BuildingsView.OfType<SquareStatueBuildingView>().First(static view => view.GetAppliedStatue() is not null);
        var statue = square.GetAppliedStatue()!.statueConfigId;
        OpenSquarePage(square);
        var choose = World.Scenes.FindObject("choose statue")!.Rect!.WorldBounds.Centre;
        TapTwice(choose, 20);
        RunSeconds(2);
        Assert.Equal(statue, square.GetAppliedStatue()?.statueConfigId);

        // the page must say why the other statues can't be placed yet
        Assert.Contains("The Garage Band: not full yet", World.Scenes.FindAll<Text>().Select(static text => text.Content));

        // previews this statue and goes to the map, as a notification about a goal offers; no cloth must remain over the player's own statue
        World.Scenes.Find<SquareStatueBuildingMenu>()!.selectStatueMenu.PreviewStatue("garage_band");
        RunSeconds(1.5f);
        HubTasksController.CloseAndGo(static () => HelperCore.GoToMap());
        WaitForPage(MapPageNames.Map);
        HelperCity.GoToCityPage();
        RunUntil(static () => IsCityIdle);
        Assert.DoesNotContain("statue_cloth", square.Object.GetAllInBranch<ModelView>().Select(static view => view.ModelName));
    }

    [Fact]
    public void Completing_a_collection_again_offers_to_recast_its_placed_statue()
    {
        StartGame();
        WaitForCityAndClosePopups();
        DisableNetworthPopups();
        var statue = City.BuildingsView.OfType<SquareStatueBuildingView>().Select(static view => view.GetAppliedStatue()).First(static one => one is not null)!;
        EnterBuilding(BuildingType.COLLECTION);
        RunUntil(static () => World.Current.Scenes.Find<CollectionsBuildingMenu>() is { isInitialized: true });
        Send(new OnAllCollectionRewardsCollected(statue.statueConfigId));
        RunUntilPopupOpens(DecorationPageNames.StatueIsReady);
        RunSeconds(1);
        var button = World.Scenes.FindObject("put_up")!;
        Assert.Equal("Recast it", button.GetInBranch<Text>()!.Content);
        Press(button.GetInBranch<Button>()!);
        RunUntil(static () => Pages.currentPage == "IN_STATUE_SQUARE");
        Assert.Equal(statue, ((SquareStatueBuildingView)City.SelectedBuilding!).GetAppliedStatue());
    }

    [Theory]
    [InlineData("stays")]
    [InlineData("starts anew")]
    [InlineData("comes from an auction")]
    [InlineData("is refused")]
    public void Last_item_completes_the_monument_and_pays_its_reward_once(string incident)
    {
        StartGame();
        WaitForCityAndClosePopups();
        DisableNetworthPopups();
        var monument = (StatueBuildingView)City.GetStatueBuildingByConfigId("lost_temple")!;
        Assert.Equal(4, monument.GetPlacedItems());
        var coins = Player.playerWallet.Coins;
        if (incident == "comes from an auction")
            EnterAuction();
        WaitForTask(GameData.Collections.AddItemCollection("lost_temple", 5, isBigFive: true));
        if (incident == "starts anew")
        {
            ReopenGame();
            RunUntilCityLoaded();
            DisableNetworthPopups();
        }
        else
        {
            GameData.Collections.GetCollectionSaveByCollectionId("lost_temple")!.placedItemsSlot = [1, 2, 3, 4, 5];
            if (incident is "stays" or "is refused")
                Send(new TriggerChangePage(CityPages.Main));
        }

        PlayUntil(static () => Pages.IsTopPopup(DecorationPageNames.MonumentReward), static _ => false);
        RunSeconds(1);

        // the chest in front of the monument is the same as in the popup
        var chest = World.Scenes.FindObject("chest")!.Get<ModelView>()!.ModelName;
        Assert.Equal(Icons.GetPortrait(chest)!.Pixels, World.Scenes.Find<PopupCollectCollectionReward>()!.mysteryBoxIcon.Picture!.Pixels);

        // loads the collections again while the popup is open, which must not close it
        WaitForTask(GameData.Get<RuntimeCollectionsScriptable>().Load());
        RunSeconds(1);

        // presses the back key, which must open the reward instead of closing the popup
        GoBack();
        var popup = World.Scenes.Find<PopupCollectCollectionReward>()!;
        RunUntil(() => World.Scenes.FindObject("continue") is { IsActiveInHierarchy: true });
        RunSeconds(1);
        Assert.NotNull(popup.boxImage!.Picture); // the opened chest

        void GoOn() => Press(popup.Object.Find("continue")!.GetInBranch<Button>()!);

        if (incident == "is refused")
        {
            // lets the server refuse the finished monument, and restarts the game; the monument must then be complete, because its items are stored
            RunWithRefusal("statue/repair", GoOn);
            CloseAutomaticPopups();
            ReopenGame();
            RunUntilCityLoaded();
        }
        else
        {
            GoOn();
            RunUntilPopupOpens(DecorationPageNames.MonumentPhoto);
            RunSeconds(1);
            GoBack();
        }

        // closes the popup about a new net worth level, which the monument may have brought
        CloseAutomaticPopups();
        RunUntil(static () => IsCityIdle && !IsFeedbackRunning);
        monument = (StatueBuildingView)City.GetStatueBuildingByConfigId("lost_temple")!;
        Assert.Equal(BuildingStatus.NORMAL, monument.GetBuildingStatus());
        Assert.Equal(1, GameData.Collections.GetCollectionTimesCompleted("lost_temple"));
        coins += GameData.CollectionSettings
            .GetCollectionDataById("lost_temple")!.rewardsData
            .Where(static reward => reward.rewardSubType == CurrencyType.SC)
            .Sum(static reward => reward.value);
        Assert.Equal(coins, Player.playerWallet.Coins);
        Assert.Equal(coins, ServerPlayer.playerWallet.Coins);
        Assert.False(GameData.InputState.lockInputs);
        Assert.Equal(BuildingStatus.NORMAL, ServerPlayer.playerCity.GetStatueSaveDataByConfigId("lost_temple")!.cityBuildingStatus);
    }

    [Fact]
    public void Game_recovers_if_the_server_does_not_know_the_completed_monument()
    {
        expectsErrors = true;
        StartGame();
        WaitForCityAndClosePopups();
        DisableNetworthPopups();

        // opens and closes an error popup first, because it must not affect the following steps
        Send(new TriggerOpenPopup(GenericErrorPopup.PageName));
        RunSeconds(1);
        GoBack();
        var restore = CreateBackup();
        WaitForTask(GameData.Collections.AddItemCollection("lost_temple", 5, isBigFive: true));
        GameData.Collections.GetCollectionSaveByCollectionId("lost_temple")!.placedItemsSlot = [1, 2, 3, 4, 5];
        Send(new TriggerChangePage(CityPages.Main));
        RunUntilPopupOpens(DecorationPageNames.MonumentReward);
        RunSeconds(1);
        restore();
        for (var (town, times) = (World.Scenes.Find(GameSceneNames.City), 0); World.Scenes.Find(GameSceneNames.City) == town; times++)
        {
            Assert.True(times < 100, "the city was not loaded again after 100 presses of Escape");
            Press(Key.Escape, stepsAfterwards: 30);
        }

        WaitForCityAndClosePopups();
        Assert.Equal(4, ((StatueBuildingView)City.GetStatueBuildingByConfigId("lost_temple")!).GetPlacedItems());
    }

    [Fact]
    public void Opening_a_statue_square_upgrades_the_statue_to_its_collection_level()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var square = FindSquare("nursery_heroes");
        OpenSquarePage(square);
        Assert.Equal(3, square.GetAppliedStatue()!.level);
        Assert.Equal(StatuesLevel.GOLD, square.GetAppliedStatue()!.GetStatueLevel());
        RunSeconds(2);
        Assert.Equal(StatuesLevel.GOLD, square.squareStatueModel!.currentLevel);
        GoBack();
        RunUntil(static () => IsCityIdle && !IsFeedbackRunning);
    }

    [Fact]
    public void Tapping_a_ready_statue_collects_its_net_worth()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var square = FindSquare("analog_age");
        var worth = Player.playerStatus.statueSquareNetWorth;
        Tap(square);
        RunUntil(() => Player.playerStatus.statueSquareNetWorth == worth + 75);
        RunSteps(100);
        Assert.False(square.CanCollect());
        Assert.Equal(worth + 75, ServerPlayer.playerStatus.statueSquareNetWorth);
    }

    /// <summary>Opens the list of statues for a square that is still empty.</summary>
    (SquareStatueBuildingView Square, SquareStatueBuildingMenu Menu) OpenStatueSelection()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var square = City.BuildingsView.OfType<SquareStatueBuildingView>().First(static view => view.GetAppliedStatue() is null);
        OpenSquarePage(square);
        var menu = World.Scenes.Find<SquareStatueBuildingMenu>()!;
        menu.OnClickEditStatue();
        RunSteps(40);
        return (square, menu);
    }

    [Fact]
    public void Previewed_statue_disappears_when_the_statue_list_is_closed()
    {
        var (square, menu) = OpenStatueSelection();
        // previews a statue that can't be placed yet; when the list is closed, the square must be empty again
        menu.selectStatueMenu.PreviewStatue("garage_band");
        RunSeconds(1.5f);
        Assert.Equal("garage_band", square.loadingStatueId);
        Assert.Null(square.GetAppliedStatue());
        menu.CloseSelectStatueMenu();
        RunSteps(40);
        Assert.True(square.IsEmpty);
        menu.OnClickEditStatue();
        RunSteps(40);
        menu.selectStatueMenu.PreviewStatue("garage_band");
        StepWorld(3);
        menu.selectStatueMenu.PreviewStatue("opera_night");
        RunUntil(() => square.GetAppliedStatue()?.statueConfigId == "opera_night");
        RunSeconds(2);
        Assert.Equal("opera_night", square.squareStatueModel!.Object.Name);
        Assert.Single(square.Object.GetAllInBranch<SquareStatueModelComponent>());
        menu.selectStatueMenu.PreviewStatue(null);
        RunUntil(() => square.GetAppliedStatue() is null);
        RunSeconds(1);
        GoBack();
        GoBack();
        RunUntil(static () => IsCityIdle);
        Assert.DoesNotContain(ServerPlayer.playerCity.statueSquareData, statue => statue.placementBuildingId == square.GetPlayerBuildingId());
    }

    [Fact]
    public void Changing_the_language_removes_a_previewed_statue()
    {
        var (square, menu) = OpenStatueSelection();
        menu.selectStatueMenu.PreviewStatue("garage_band");
        RunSeconds(1.5f);
        ChangeLanguage();
        RunSeconds(1);
        Assert.True(square.IsEmpty);
    }

    [Fact]
    public void Statue_changes_refused_by_the_server_are_undone()
    {
        var (square, menu) = OpenStatueSelection();
        foreach (var (path, statue, remainingStatue) in ((string, string?, string?)[])[("statue/add", "opera_night", null),
            ("statue/remove", null, "opera_night")])
        {
            for (var times = 0; times < 2; times++)
                RunWithRefusal(path, () => menu.selectStatueMenu.PreviewStatue(statue));
            RunSteps(200);
            Assert.Equal(remainingStatue is null, square.IsEmpty);
            Assert.Equal(remainingStatue, square.squareStatueModel.NullIfDestroyed()?.Object.Name);
            menu.selectStatueMenu.PreviewStatue(statue);
            RunUntil(() => square.GetAppliedStatue()?.statueConfigId == statue);
            RunSeconds(2);
        }
        GoBack();
        GoBack();
        RunUntil(static () => IsCityIdle);

        // upgrades a statue while the server refuses it, and tries again
        square = FindSquare("nursery_heroes");
        var level = square.GetAppliedStatue()!.level;
        RunWithRefusal("statue/upgrade", square.OnTapBuilding);
        RunUntil(static () => IsCityIdle);
        square.OnTapBuilding();
        RunUntil(() => square.GetAppliedStatue()!.level > level);
    }
}
