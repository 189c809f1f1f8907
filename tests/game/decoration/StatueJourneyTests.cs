using Tests.Game.Auction;
using Tests.Game.City;

namespace Tests.Game.Decoration;

/// <summary>Tests statues in the city. The player's monument lacks one item, and the statue squares are in every state.</summary>
public sealed class StatueJourneyTests() : AuctionGameTest(SamplePlayerProgress.Full)
{
    static bool IsFeedbackRunning => GameData.CityAnimation.IsRunning;

    static IEnumerable<SquareStatueBuildingView> StatueSquares => City.BuildingsView.OfType<SquareStatueBuildingView>();

    static StatueBuildingView Monument => (StatueBuildingView)City.GetStatueBuildingByConfigId("lost_temple")!;

    static SquareStatueBuildingView FindSquare(string statueId) =>
        StatueSquares.First(square => square.GetAppliedStatue()?.statueConfigId == statueId);

    /// <summary>Returns the id of the statue that a square shows or loads. It may only be a preview.</summary>
    internal static string GetShownStatueId(SquareStatueBuildingView square) => square.loadingStatueId;

    /// <summary>Opens the page of a square, and waits until its statue is upgraded if this is possible.</summary>
    void OpenSquarePage(SquareStatueBuildingView square)
    {
        square.OnTapBuilding();
        RunUntil(static () => Pages.currentPage == "IN_STATUE_SQUARE"
            && World.Current.Scenes.Find<SquareStatueBuildingMenu>()!.interactableCanvas.IsInteractable);
        RunSteps(40);
    }

    [Fact]
    public void Placed_statue_is_unchanged_after_a_double_tap_on_choose_statue_and_a_preview()
    {
        StartGame();
        WaitForCityAndClosePopups();
        DisableNetworthPopups();
        var square = StatueSquares.First(static square => square.GetAppliedStatue() is not null);
        var placedStatueId = square.GetAppliedStatue()!.statueConfigId;
        OpenSquarePage(square);

        // the first tap opens a list of statues at this position; the second one must choose no statue from it
        var chooseButton = World.Scenes.FindObject("choose statue")!;
        TapTwice(chooseButton.Rect!.WorldBounds.Centre, stepsBetween: 20);
        RunSeconds(2);
        Assert.Equal(placedStatueId, square.GetAppliedStatue()?.statueConfigId);

        // the list must say why another statue can't be placed yet
        Assert.Contains("The Garage Band: not full yet", World.Scenes.FindAll<Text>().Select(static text => text.Content));

        AssertPreviewLeavesNoCloth(square);
    }

    /// <summary>Previews a statue, which first appears under a cloth, and leaves the page. The cloth must then be gone from the square.</summary>
    void AssertPreviewLeavesNoCloth(SquareStatueBuildingView square)
    {
        World.Scenes.Find<SquareStatueBuildingMenu>()!.selectStatueMenu.PreviewStatue("garage_band");
        RunSeconds(1.5f);

        // leaves the page for the map, as a goal on the notice board leads there, and returns to the city
        HubTasksController.CloseAndGo(static () => HelperCore.GoToMap());
        WaitForPage(MapPageNames.Map);
        HelperCity.GoToCityPage();
        RunUntil(static () => IsCityIdle);

        var shownModels = square.Object.GetAllInBranch<ModelView>().Select(static view => view.ModelName);
        Assert.DoesNotContain("statue_cloth", shownModels);
    }

    [Fact]
    public void Completing_a_collection_again_offers_to_recast_its_placed_statue()
    {
        StartGame();
        WaitForCityAndClosePopups();
        DisableNetworthPopups();
        var placedStatue = StatueSquares.Select(static square => square.GetAppliedStatue()).First(static statue => statue is not null)!;
        EnterBuilding(BuildingType.COLLECTION);
        RunUntil(static () => World.Current.Scenes.Find<CollectionsBuildingMenu>() is { isInitialized: true });

        // reports that the player has collected the rewards of this statue's collection once more
        Send(new OnAllCollectionRewardsCollected(placedStatue.statueConfigId));
        RunUntilPopupOpens(DecorationPageNames.StatueIsReady);
        RunSeconds(1);

        // the button that puts up a new statue must offer to recast this one instead
        var button = World.Scenes.FindObject("put_up")!;
        Assert.Equal("Recast it", button.GetInBranch<Text>()!.Content);

        // the button must lead to the square on which the statue stands
        Press(button.GetInBranch<Button>()!);
        RunUntil(static () => Pages.currentPage == "IN_STATUE_SQUARE");
        var openSquare = (SquareStatueBuildingView)City.SelectedBuilding!;
        Assert.Equal(placedStatue, openSquare.GetAppliedStatue());
    }

    [Theory]
    [InlineData("player stays in the city")]
    [InlineData("game is restarted")]
    [InlineData("player is in an auction")]
    [InlineData("server refuses the monument")]
    public void Last_item_completes_the_monument_and_pays_its_reward_once(string incident)
    {
        StartGame();
        WaitForCityAndClosePopups();
        DisableNetworthPopups();
        Assert.Equal(4, Monument.GetPlacedItems());
        var coinsBefore = Player.playerWallet.Coins;

        if (incident == "player is in an auction")
            EnterAuction();
        PlaceLastItem();
        if (incident == "game is restarted")
        {
            ReopenGame();
            RunUntilCityLoaded();
            DisableNetworthPopups();
        }
        else if (incident is "player stays in the city" or "server refuses the monument")
            Send(new TriggerChangePage(CityPages.Main));

        // the reward's popup opens when the player is in the city. If necessary, this plays the auction to its end
        PlayUntil(static () => Pages.IsTopPopup(DecorationPageNames.MonumentReward));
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

        var continueButton = popup.Object.Find("continue")!.GetInBranch<Button>()!;
        if (incident == "server refuses the monument")
        {
            // the monument must be complete after a restart of the game, because the server has stored its items
            RunWithRefusal("statue/repair", () => Press(continueButton));
            CloseAutomaticPopups();
            ReopenGame();
            RunUntilCityLoaded();
        }
        else
        {
            Press(continueButton);
            RunUntilPopupOpens(DecorationPageNames.MonumentPhoto);
            RunSeconds(1);
            GoBack();
        }

        // closes the popup about a new net worth level, which the monument may have brought
        CloseAutomaticPopups();
        RunUntil(static () => IsCityIdle && !IsFeedbackRunning);
        Assert.False(GameData.InputState.lockInputs);
        Assert.Equal(1, GameData.Collections.GetCollectionTimesCompleted("lost_temple"));
        Assert.Equal(BuildingStatus.NORMAL, Monument.GetBuildingStatus());
        Assert.Equal(BuildingStatus.NORMAL, ServerPlayer.playerCity.GetStatueSaveDataByConfigId("lost_temple")!.cityBuildingStatus);

        // the reward must be paid exactly once
        var rewards = GameData.CollectionSettings.GetCollectionDataById("lost_temple")!.rewardsData;
        var coinReward = rewards.Where(static reward => reward.rewardSubType == CurrencyType.SC).Sum(static reward => reward.value);
        Assert.Equal(coinsBefore + coinReward, Player.playerWallet.Coins);
        Assert.Equal(coinsBefore + coinReward, ServerPlayer.playerWallet.Coins);
    }

    /// <summary>Places the last item in the monument's collection, on the server and in the game's record.</summary>
    void PlaceLastItem()
    {
        WaitForTask(GameData.Collections.AddItemCollection("lost_temple", 5, isBigFive: true));
        GameData.Collections.GetCollectionSaveByCollectionId("lost_temple")!.placedItemsSlot = [1, 2, 3, 4, 5];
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

        // saves a backup of the server's data, in which the last item of the monument is missing
        var restoreBackup = CreateBackup();

        // completes the monument, and restores the backup while the popup with the reward is open
        PlaceLastItem();
        Send(new TriggerChangePage(CityPages.Main));
        RunUntilPopupOpens(DecorationPageNames.MonumentReward);
        RunSeconds(1);
        restoreBackup();

        // the player must be able to leave the popup. The game then loads the city again
        var cityScene = World.Scenes.Find(GameSceneNames.City);
        for (var times = 0; World.Scenes.Find(GameSceneNames.City) == cityScene; times++)
        {
            Assert.True(times < 100, "the city was not loaded again after 100 presses of Escape");
            Press(Key.Escape, stepsAfterwards: 30);
        }

        WaitForCityAndClosePopups();
        Assert.Equal(4, Monument.GetPlacedItems());
    }

    [Fact]
    public void Opening_a_statue_square_upgrades_the_statue_to_its_collection_level()
    {
        StartGame();
        WaitForCityAndClosePopups();

        // the collection of this statue has already reached the third level, which is golden, but the statue hasn't
        const int collectionLevel = 3;
        var square = FindSquare("nursery_heroes");
        Assert.True(square.GetAppliedStatue()!.level < collectionLevel);

        // when the page of its square opens, the statue must reach this level, too
        OpenSquarePage(square);
        Assert.Equal(collectionLevel, square.GetAppliedStatue()!.level);
        Assert.Equal(StatuesLevel.GOLD, square.GetAppliedStatue()!.GetStatueLevel());

        // at the end of an animation, the statue must look golden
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

        // this statue has earned some net worth, which the player hasn't collected yet
        const int earnedNetworth = 75;
        var square = FindSquare("analog_age");
        Assert.True(square.CanCollect());
        var expectedNetworth = Player.playerStatus.statueSquareNetWorth + earnedNetworth;

        // after a tap, the player must have this net worth in the game and on the server
        Tap(square);
        RunUntil(() => Player.playerStatus.statueSquareNetWorth == expectedNetworth);
        RunSteps(100);
        Assert.False(square.CanCollect());
        Assert.Equal(expectedNetworth, ServerPlayer.playerStatus.statueSquareNetWorth);
    }

    /// <summary>Starts the game, and opens the list of statues for a square that is still empty.</summary>
    (SquareStatueBuildingView Square, SquareStatueBuildingMenu Menu) StartAndOpenStatueList()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var emptySquare = StatueSquares.First(static square => square.GetAppliedStatue() is null);
        OpenSquarePage(emptySquare);

        var menu = World.Scenes.Find<SquareStatueBuildingMenu>()!;
        OpenStatueList(menu);
        return (emptySquare, menu);
    }

    void OpenStatueList(SquareStatueBuildingMenu menu)
    {
        menu.OnClickEditStatue();
        RunSteps(40);
    }

    [Fact]
    public void Previewed_statue_disappears_when_the_statue_list_is_closed()
    {
        var (square, menu) = StartAndOpenStatueList();

        // previews a statue that can't be placed yet
        menu.selectStatueMenu.PreviewStatue("garage_band");
        RunSeconds(1.5f);
        Assert.Equal("garage_band", GetShownStatueId(square));
        Assert.Null(square.GetAppliedStatue());

        // the square must be empty again when the list is closed
        menu.CloseSelectStatueMenu();
        RunSteps(40);
        Assert.True(square.IsEmpty);

        // previews the same statue again. While its model is still being loaded, selects one that can be placed. Only this one must remain
        OpenStatueList(menu);
        menu.selectStatueMenu.PreviewStatue("garage_band");
        StepWorld(3);
        menu.selectStatueMenu.PreviewStatue("opera_night");
        RunUntil(() => square.GetAppliedStatue()?.statueConfigId == "opera_night");
        RunSeconds(2);
        Assert.Equal("opera_night", square.squareStatueModel!.Object.Name);
        Assert.Single(square.Object.GetAllInBranch<SquareStatueModelComponent>());

        // removes the placed statue
        menu.selectStatueMenu.PreviewStatue(statueId: null);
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
        // the player can't place this statue yet, so it is only previewed
        var (square, menu) = StartAndOpenStatueList();
        menu.selectStatueMenu.PreviewStatue("garage_band");
        RunSeconds(1.5f);
        Assert.Equal("garage_band", GetShownStatueId(square));

        ChangeLanguage();
        RunSeconds(1);
        Assert.True(square.IsEmpty);
    }

    [Fact]
    public void Statue_changes_refused_by_the_server_are_undone()
    {
        var (square, menu) = StartAndOpenStatueList();

        // places a statue. While the server refuses this, the square must stay empty
        ChangeStatueWithRefusals("opera_night", "statue/add");
        Assert.True(square.IsEmpty);
        Assert.Null(square.squareStatueModel.NullIfDestroyed());
        ChangeStatue("opera_night");

        // removes the statue. While the server refuses this, the statue must stay
        ChangeStatueWithRefusals(statueId: null, refusedPath: "statue/remove");
        Assert.False(square.IsEmpty);
        Assert.Equal("opera_night", square.squareStatueModel.NullIfDestroyed()?.Object.Name);
        ChangeStatue(statueId: null);
        GoBack();
        GoBack();
        RunUntil(static () => IsCityIdle);

        // upgrades a statue while the server refuses it, and tries again
        var upgradableSquare = FindSquare("nursery_heroes");
        var levelBefore = upgradableSquare.GetAppliedStatue()!.level;
        RunWithRefusal("statue/upgrade", upgradableSquare.OnTapBuilding);
        RunUntil(static () => IsCityIdle);
        upgradableSquare.OnTapBuilding();
        RunUntil(() => upgradableSquare.GetAppliedStatue()!.level > levelBefore);

        void ChangeStatueWithRefusals(string? statueId, string refusedPath)
        {
            for (var times = 0; times < 2; times++)
                RunWithRefusal(refusedPath, () => menu.selectStatueMenu.PreviewStatue(statueId));
            RunSteps(200);
        }

        void ChangeStatue(string? statueId)
        {
            menu.selectStatueMenu.PreviewStatue(statueId);
            RunUntil(() => square.GetAppliedStatue()?.statueConfigId == statueId);
            RunSeconds(2);
        }
    }
}
