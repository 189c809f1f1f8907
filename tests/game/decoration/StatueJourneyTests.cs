using Tests.Game.Auction;
using Tests.Game.City;

namespace Tests.Game.Decoration;

/// <summary>Tests statues in the city. The player's monument lacks one item, and the statue squares are in every state.</summary>
public sealed class StatueJourneyTests() : AuctionGameTest(SamplePlayerProgress.Full)
{
    const string MonumentId = "lost_temple";

    static bool IsFeedbackRunning => GameData.CityAnimation.IsRunning;

    static IEnumerable<SquareStatueBuildingView> StatueSquares => City.BuildingsView.OfType<SquareStatueBuildingView>();

    static StatueBuildingView Monument => (StatueBuildingView)City.GetStatueBuildingByConfigId(MonumentId)!;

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

        // until the camera has arrived and the panel is visible
        RunSteps(60);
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

        AssertPreviewLeavesNothingBehind(square);
        Assert.Equal(placedStatueId, square.GetAppliedStatue()?.statueConfigId);
    }

    /// <summary>Previews a statue, which first appears under a cloth, and leaves the page. The cloth must then be gone from the square.</summary>
    void AssertPreviewLeavesNothingBehind(SquareStatueBuildingView square)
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
        WaitForPopup(DecorationPageNames.StatueIsReady);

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

        // the popup with the reward must open as soon as the player is in the city
        PlaceLastItemAndReturnToCity(incident);

        // the popup must show the same chest as the one in front of the monument
        var chest = World.Scenes.FindObject("chest")!.Get<ModelView>()!.ModelName;
        Assert.Equal(Icons.GetModelPicture(chest)!.Pixels, RewardPopup.mysteryBoxIcon.Picture!.Pixels);

        // the popup must stay open when the collections are loaded again
        WaitForTask(GameData.Get<RuntimeCollectionsScriptable>().Load());
        RunSeconds(1);

        // the back key must open the chest instead of closing the popup
        GoBack();
        RunUntil(() => World.Scenes.FindObject("continue") is { IsActiveInHierarchy: true });
        RunSeconds(1);
        var openChestPicture = RewardPopup.boxImage!.Picture;
        Assert.NotNull(openChestPicture);

        if (incident == "server refuses the monument")
            RepairMonumentWithRefusal();
        else
            RepairMonument();

        // the monument must be complete, and its reward must have been paid exactly once
        Assert.False(GameData.InputState.lockInputs);
        Assert.Equal(1, GameData.Collections.GetCollectionTimesCompleted(MonumentId));
        Assert.Equal(BuildingStatus.NORMAL, Monument.GetBuildingStatus());
        Assert.Equal(BuildingStatus.NORMAL, ServerPlayer.playerCity.GetStatueSaveDataByConfigId(MonumentId)!.cityBuildingStatus);
        Assert.Equal(coinsBefore + MonumentRewardCoins, Player.playerWallet.Coins);
        Assert.Equal(coinsBefore + MonumentRewardCoins, ServerPlayer.playerWallet.Coins);
    }

    PopupCollectCollectionReward RewardPopup => World.Scenes.Find<PopupCollectCollectionReward>()!;

    static int MonumentRewardCoins
    {
        get
        {
            var rewards = GameData.CollectionSettings.GetCollectionDataById(MonumentId)!.rewardsData;
            return rewards.Where(static reward => reward.rewardSubType == CurrencyType.SC).Sum(static reward => reward.value);
        }
    }

    /// <summary>Places the monument's last item, and waits in the city until the popup with the reward opens.</summary>
    /// <param name="incident">What happens meanwhile, such as "player is in an auction".</param>
    void PlaceLastItemAndReturnToCity(string incident)
    {
        switch (incident)
        {
            case "player is in an auction":
                EnterAuction();
                PlaceLastItem();
                break;
            case "game is restarted":
                PlaceLastItem();
                ReopenGame();
                RunUntilCityLoaded();
                DisableNetworthPopups();
                break;
            default:
                PlaceLastItem();
                Send(new TriggerChangePage(CityPages.Main));
                break;
        }

        // if the player is in an auction, this plays it to its end
        PlayUntil(static () => Pages.IsTopPopup(DecorationPageNames.MonumentReward));
        RunSeconds(1);
    }

    /// <summary>Leads on from the opened chest to the photo of the complete monument, and back to the city.</summary>
    void RepairMonument()
    {
        Press(ContinueButton);
        WaitForPopup(DecorationPageNames.MonumentPhoto);
        GoBack();
        WaitUntilMonumentIsShown();
    }

    /// <summary>Leads on from the opened chest while the server refuses to complete the monument. Then restarts the game, which must complete it, because the
    /// server has stored its items.</summary>
    void RepairMonumentWithRefusal()
    {
        RunWithRefusal("statue/repair", () => Press(ContinueButton));
        CloseAutomaticPopups();
        ReopenGame();
        RunUntilCityLoaded();
        WaitUntilMonumentIsShown();
    }

    Button ContinueButton => RewardPopup.Object.Find("continue")!.GetInBranch<Button>()!;

    /// <summary>Closes the popup about a new net worth level, which the monument may have brought, and waits for the end of all animations.</summary>
    void WaitUntilMonumentIsShown()
    {
        CloseAutomaticPopups();
        RunUntil(static () => IsCityIdle && !IsFeedbackRunning);
    }

    /// <summary>Places the last item in the monument's collection, on the server and in the game's record.</summary>
    void PlaceLastItem()
    {
        WaitForTask(GameData.Collections.AddItemCollection(MonumentId, 5, isBigFive: true));
        GameData.Collections.GetCollectionSaveByCollectionId(MonumentId)!.placedItemsSlot = [1, 2, 3, 4, 5];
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

        // completes the monument; while the popup with the reward is open, the server loses the last item
        var restoreBackup = CreateBackup();
        PlaceLastItem();
        Send(new TriggerChangePage(CityPages.Main));
        WaitForPopup(DecorationPageNames.MonumentReward);
        restoreBackup();

        // the player must be able to leave the popup; the game then loads the city again, with the data of the server
        PressEscapeUntilCityReloads();
        WaitForCityAndClosePopups();
        Assert.Equal(4, Monument.GetPlacedItems());
    }

    void PressEscapeUntilCityReloads()
    {
        var oldCity = World.Scenes.Find(GameSceneNames.City);
        for (var times = 0; World.Scenes.Find(GameSceneNames.City) == oldCity; times++)
        {
            Assert.True(times < 100, "the city was not loaded again after 100 presses of Escape");
            Press(Key.Escape, stepsAfterwards: 30);
        }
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

    /// <summary>Closes the list of statues, and then the page of the square.</summary>
    void CloseStatueListAndPage()
    {
        GoBack();
        GoBack();
        RunUntil(static () => IsCityIdle);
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
        RunSeconds(1);
        Assert.True(square.IsEmpty);

        // while the same statue is being loaded for another preview, selects one that can be placed; only this one must remain
        OpenStatueList(menu);
        menu.selectStatueMenu.PreviewStatue("garage_band");
        StepWorld(3);
        menu.selectStatueMenu.PreviewStatue("opera_night");
        RunUntil(() => square.GetAppliedStatue()?.statueConfigId == "opera_night");
        RunSeconds(2);
        Assert.Equal("opera_night", square.squareStatueModel!.Object.Name);
        Assert.Single(square.Object.GetAllInBranch<SquareStatueModelComponent>());

        // a pigeon must land on its head when the cloth is gone
        RunUntil(() => square.Object.GetAllInBranch<ModelView>().Any(static view => view.ModelName == "pigeon"));

        // removes the placed statue, which the server must know, too
        menu.selectStatueMenu.PreviewStatue(statueId: null);
        RunUntil(() => square.GetAppliedStatue() is null);
        RunSeconds(1);
        CloseStatueListAndPage();
        Assert.DoesNotContain(ServerPlayer.playerCity.statueSquareData, statue => statue.placementBuildingId == square.GetPlayerBuildingId());
    }

    [Fact]
    public void Statue_list_starts_anew_when_it_opens_for_another_square()
    {
        // opens the list for an empty square, scrolls to its end, and closes it
        var (_, menu) = StartAndOpenStatueList();
        var list = menu.selectStatueMenu.scrollView;
        var scroller = list.Object.Get<Scroller>()!;
        scroller.Position = scroller.TotalCount - 1;
        RunSeconds(1);
        CloseStatueListAndPage();

        // opens it for a square with a statue, over which no cloth may fall
        var square = FindSquare("nursery_heroes");
        OpenSquarePage(square);
        menu.OnClickEditStatue();
        var shownModels = square.Object.GetAllInBranch<ModelView>().Select(static view => view.ModelName);
        Assert.DoesNotContain("statue_cloth", shownModels);

        // the first entry removes the statue, so it must show an empty pedestal
        RunSeconds(1);
        var firstPicture = list.GetCellViews()[0].Object.GetInBranch<Image>()!.Picture!;
        Assert.Equal(Icons.GetModelPicture("pedestal_bronze")!.Pixels, firstPicture.Pixels);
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

        // while the server refuses to place a statue, the square must stay empty
        SelectStatueTwiceWithRefusal("opera_night", refusedPath: "statue/add");
        Assert.True(square.IsEmpty);
        Assert.Null(square.squareStatueModel.NullIfDestroyed());

        // while the server refuses to remove the statue, the statue must stay
        SelectStatue("opera_night");
        SelectStatueTwiceWithRefusal(statueId: null, refusedPath: "statue/remove");
        Assert.False(square.IsEmpty);
        Assert.Equal("opera_night", square.squareStatueModel.NullIfDestroyed()?.Object.Name);
        SelectStatue(statueId: null);
        CloseStatueListAndPage();

        // a tap on another square upgrades its statue; if the server refuses this, it must work at the next tap
        var upgradableSquare = FindSquare("nursery_heroes");
        var levelBefore = upgradableSquare.GetAppliedStatue()!.level;
        RunWithRefusal("statue/upgrade", upgradableSquare.OnTapBuilding);
        RunUntil(static () => IsCityIdle);
        upgradableSquare.OnTapBuilding();
        RunUntil(() => upgradableSquare.GetAppliedStatue()!.level > levelBefore);

        void SelectStatueTwiceWithRefusal(string? statueId, string refusedPath)
        {
            for (var times = 0; times < 2; times++)
                RunWithRefusal(refusedPath, () => menu.selectStatueMenu.PreviewStatue(statueId));
            RunSteps(200);
        }

        // places the statue, or removes the current one if the id is null
        void SelectStatue(string? statueId)
        {
            menu.selectStatueMenu.PreviewStatue(statueId);
            RunUntil(() => square.GetAppliedStatue()?.statueConfigId == statueId);
            RunSeconds(2);
        }
    }
}
