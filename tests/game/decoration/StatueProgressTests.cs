using Tests.Game.Collections;

namespace Tests.Game.Decoration;

/// <summary>Tests how collections become statues: the player completes collections and places the statues in the city.</summary>
public sealed class StatueProgressTests : CollectionsGameTest
{
    const string MonumentId = "lost_temple";

    /// <summary>Starts the game in the city, with these items in the player's storage.</summary>
    void StartWithItems(params string[] itemConfigIds) => StartInCityWith(state =>
    {
        state.playerStatus.level = 14;
        state.playerInventory.itemsLimitCount += itemConfigIds.Length;
        foreach (var itemConfigId in itemConfigIds)
            state.playerInventory.itemsData.Add(new()
            {
                playerItemId = $"my {itemConfigId}",
                itemConfigId = itemConfigId,
                price = 10,
                networth = 10,
                appraisalStatus = AppraisalStatus.AUTHENTIC,
            });
    });

    /// <summary>The monument of a collection that lacks three of its five items.</summary>
    static BuildingView Monument => City.GetStatueBuildingByConfigId(MonumentId)!;

    static int CompletedStageCount => Monument.NullIfDestroyed()?.Object.GetInBranch<StatueModelComponent>()?.GetPartsStatueRepaired() ?? 0;

    [Fact]
    public void Placed_items_add_monument_stages_and_the_last_one_pays_a_reward()
    {
        StartWithItems("rune_tablet", "bronze_scarab", "jade_frog");
        DisableNetworthPopups();

        // two of the five items were placed before; each of the next two must add a stage
        Assert.Equal(2, CompletedStageCount);
        PlaceItemAndCheckThatMonumentGrows("rune_tablet");
        Assert.Equal(3, CompletedStageCount);
        PlaceItemAndCheckThatMonumentGrows("bronze_scarab");
        Assert.Equal(4, CompletedStageCount);

        // the last item completes the monument, which must pay a reward
        var coinsBefore = Player.playerWallet.Coins;
        PlaceItemInMonument("jade_frog");
        CollectMonumentRewardAfterRefusal();
        Assert.True(Player.playerWallet.Coins > coinsBefore);
        Assert.Equal(ServerPlayer.playerWallet.Coins, Player.playerWallet.Coins);
        Assert.Equal(1, Collections.GetCollectionTimesCompleted(MonumentId));
        Assert.False(HasCrane());

        // the monument must still be complete after a restart
        RestartGame();
        Assert.Equal(BuildingStatus.NORMAL, Monument.GetBuildingStatus());
        Assert.Equal(StatueModelComponent.StageCount, CompletedStageCount);
        AssertDataMatchesServer();
    }

    /// <summary>Collects the reward in the popup that opens when the monument is complete. The server refuses the first attempt.</summary>
    void CollectMonumentRewardAfterRefusal()
    {
        RunUntilPopupOpens(DecorationPageNames.MonumentReward);
        RunSeconds(1);
        RunWithRefusal("collection/collect", GoBack);

        // tries again, and waits until the reward is shown
        GoBack();
        RunUntil(() => World.Scenes.FindObject("continue") is { IsActiveInHierarchy: true });
        RunSeconds(1);

        // a popup with a photo of the monument follows
        GoBack();
        RunUntilPopupOpens(DecorationPageNames.MonumentPhoto);
        RunSeconds(1);
        GoBack();
        CloseAutomaticPopups();
    }

    /// <summary>Places an item in the monument's collection, and returns to the city.</summary>
    void PlaceItemInMonument(string itemConfigId)
    {
        var menu = EnterCollections();
        OpenCollection(menu, MonumentId);
        PlaceItem(menu, itemConfigId);
        ClosePlacedItemPage(menu);
    }

    /// <summary>Places an item in the monument's collection, which must add a stage to the monument. The sign above the monument must move up, too.</summary>
    void PlaceItemAndCheckThatMonumentGrows(string itemConfigId)
    {
        var signHeightBefore = Monument.uIBuildingView!.SignHeight;
        var expectedStageCount = CompletedStageCount + 1;

        // the new stage appears with an animation
        PlaceItemInMonument(itemConfigId);
        RunUntil(() => CompletedStageCount == expectedStageCount);
        RunUntil(static () => IsCityIdle);
        RunSeconds(1);
        Assert.True(Monument.uIBuildingView!.SignHeight > signHeightBefore);

        // the crane must wait for the next stage
        Assert.True(HasCrane());
    }

    static bool HasCrane() =>
        Monument.Object.GetAllInBranch<ModelView>().Exists(static view => view.ModelName == "monument_crane");

    [Fact]
    public void New_monument_stage_appears_after_a_visit_to_another_building()
    {
        // the monument has two stages at the start; the placed item will add a third one
        const int stagesAtStart = 2;
        StartWithItems("rune_tablet");
        DisableNetworthPopups();
        var menu = EnterCollections();
        OpenCollection(menu, MonumentId);
        PlaceItem(menu, "rune_tablet");

        // goes directly from the collections to the laundry, and waits there
        HelperCity.GoToBuilding(BuildingType.CLEANING, enterBuildingDirectly: true);
        WaitForPage(BuildingPageRegistry.GetPageName(BuildingType.CLEANING));
        RunSeconds(2);

        // the new stage must not have appeared yet when the player returns to the city
        Press(Key.Escape, stepsAfterwards: 0);
        RunUntil(static () => Pages.currentPage == CityPages.Main);
        Assert.Equal(stagesAtStart, CompletedStageCount);

        // now the player stays in the city, so the new stage must appear
        RunUntil(static () => CompletedStageCount == stagesAtStart + 1 && IsCityIdle);
    }

    [Fact]
    public void Statue_becomes_silver_when_its_collection_is_completed_again()
    {
        // at first, the collection lacks only the item in its last slot; its first completion brings a bronze statue
        StartWithItems("acoustic_guitar", "snare_drum", "alto_saxophone", "stage_microphone", "squeezebox");
        CompleteCollection(missingSlots: 5);
        PlaceStatueOnSquare();
        CollectNetworthOfBronzeStatue();

        // the collection is empty again; its second completion must not change the statue yet
        CompleteCollection(missingSlots: [1, 2, 3, 4, 5]);
        Assert.Equal(StatuesLevel.BRONZE, ActiveSquare.squareStatueModel!.currentLevel);

        // the statue must become silver when the player opens the page of its square
        OpenSquare();
        RunUntil(() => ActiveSquare.squareStatueModel!.currentLevel == StatuesLevel.SILVER);
        GoBack();
        RunUntil(static () => IsCityIdle);

        // the statue must still be silver after a restart
        RestartGame();
        Assert.Equal("garage_band", ActiveSquare.squareStatueModel!.Object.Name);
        Assert.Equal(StatuesLevel.SILVER, ActiveSquare.squareStatueModel.currentLevel);
    }

    /// <summary>The first statue square that isn't a ruin.</summary>
    static SquareStatueBuildingView ActiveSquare =>
        City.BuildingsView.OfType<SquareStatueBuildingView>().First(static view => view.GetBuildingStatus() == BuildingStatus.NORMAL);

    void OpenSquare()
    {
        Tap(ActiveSquare);
        WaitForPage("IN_STATUE_SQUARE");
    }

    /// <summary>Chooses the statue of the completed collection on the page of a square, and returns to the city.</summary>
    void PlaceStatueOnSquare()
    {
        OpenSquare();
        var page = World.Scenes.Find<SquareStatueBuildingMenu>()!;

        // presses the button that opens the list of statues
        page.OnClickEditStatue();
        RunSeconds(1);

        // the player owns this statue, so the preview also places it
        page.selectStatueMenu.PreviewStatue("garage_band");
        RunUntil(() => ActiveSquare.GetAppliedStatue() is not null);
        RunSeconds(1);

        // closes the list of statues, and then the page
        GoBack();
        GoBack();
        RunUntil(static () => IsCityIdle);
    }

    /// <summary>Waits until the statue has earned all its net worth, which takes four hours, and collects it with a tap.</summary>
    void CollectNetworthOfBronzeStatue()
    {
        const int earnedNetworth = 15;
        SpendTimeInBackground(TimeSpan.FromHours(4.1));
        var networthBefore = Player.playerStatus.statueSquareNetWorth;
        Tap(ActiveSquare);
        RunUntil(() => Player.playerStatus.statueSquareNetWorth == networthBefore + earnedNetworth);
        RunSeconds(2);
    }

    /// <summary>Places the missing items in the statue's collection, collects its reward, and restarts the game in the city.</summary>
    void CompleteCollection(params int[] missingSlots)
    {
        foreach (var slot in missingSlots)
            WaitForTask(Collections.AddItemCollection("garage_band", slot, isBigFive: false));
        WaitForTask(Collections.CollectRewardCollection("garage_band"));
        RestartGame();
    }

    void RestartGame()
    {
        ReopenGame();
        RunUntilCityLoaded();
        CloseAutomaticPopups();
        DisableNetworthPopups();
        RunSeconds(1);
    }
}
