using Tests.Game.Collections;

namespace Tests.Game.Decoration;

/// <summary>Tests how collections become statues: the player completes collections and places the statues in the city.</summary>
public sealed class StatueProgressTests : CollectionsGameTest
{
    void StartWithItems(params string[] itemConfigIds) => StartInCityWith(state =>
    {
        state.playerStatus.level = 14;
        state.playerInventory.itemsLimitCount += itemConfigIds.Length;
        for (var index = 0; index < itemConfigIds.Length; index++)
            state.playerInventory.itemsData.Add(
                new()
                {
                    playerItemId = $"find {index}",
                    itemConfigId = itemConfigIds[index],
                    price = 10,
                    networth = 10,
                    appraisalStatus = AppraisalStatus.AUTHENTIC,
                });
    });

    static BuildingView Monument => City.GetStatueBuildingByConfigId("lost_temple")!;

    static int CompletedStageCount => Monument.NullIfDestroyed()?.Object.GetInBranch<StatueModelComponent>()?.GetPartsStatueRepaired() ?? 0;

    [Fact]
    public void Placed_items_add_monument_stages_and_the_last_one_pays_a_reward()
    {
        StartWithItems("rune_tablet", "bronze_scarab", "jade_frog");
        DisableNetworthPopups();
        var stages = CompletedStageCount;
        Assert.Equal(2, stages);
        foreach (var itemConfigId in (string[])["rune_tablet", "bronze_scarab"])
        {
            var signHeight = Monument.uIBuildingView!.SignHeight;
            var menu = EnterCollections();
            OpenCollection(menu, "lost_temple");
            PlaceItem(menu, itemConfigId);
            ClosePlacedItemPage(menu);
            stages++;
            RunUntil(() => CompletedStageCount == stages);
            RunUntil(static () => IsCityIdle);
            RunSeconds(1);
            Assert.True(Monument.uIBuildingView!.SignHeight > signHeight);
        }

        var last = EnterCollections();
        var coins = Player.playerWallet.Coins;
        OpenCollection(last, "lost_temple");
        PlaceItem(last, "jade_frog");
        ClosePlacedItemPage(last);
        RunUntilPopupOpens(DecorationPageNames.MonumentReward);
        RunSeconds(1);

        // collects the reward while the server refuses it, and tries again
        RunWithRefusal("collection/collect", GoBack);
        GoBack();
        RunUntil(() => World.Scenes.FindObject("continue") is { IsActiveInHierarchy: true });
        RunSeconds(1);
        GoBack();
        RunUntilPopupOpens(DecorationPageNames.MonumentPhoto);
        RunSeconds(1);
        GoBack();
        CloseAutomaticPopups();
        Assert.True(Player.playerWallet.Coins > coins);
        Assert.Equal(ServerPlayer.playerWallet.Coins, Player.playerWallet.Coins);
        Assert.Equal(1, Collections.GetCollectionTimesCompleted("lost_temple"));

        RestartGame();
        Assert.Equal(BuildingStatus.NORMAL, Monument.GetBuildingStatus());
        Assert.Equal(StatueModelComponent.StageCount, CompletedStageCount);
        AssertDataMatchesServer();
    }

    [Fact]
    public void New_monument_stage_appears_after_a_visit_to_another_building()
    {
        StartWithItems("rune_tablet");
        DisableNetworthPopups();
        var menu = EnterCollections();
        OpenCollection(menu, "lost_temple");
        PlaceItem(menu, "rune_tablet");
        HelperCity.GoToBuilding(BuildingType.CLEANING, enterBuildingDirectly: true);
        WaitForPage(BuildingPageRegistry.GetPageName(BuildingType.CLEANING));
        RunSeconds(2);
        GoBack();
        RunUntil(static () => Pages.currentPage == CityPages.Main);
        Assert.Equal(2, CompletedStageCount);
        RunUntil(static () => CompletedStageCount == 3 && IsCityIdle);
    }

    [Fact]
    public void Statue_becomes_silver_when_its_collection_is_completed_again()
    {
        StartWithItems("acoustic_guitar", "snare_drum", "alto_saxophone", "stage_microphone", "squeezebox");
        CompleteCollection(5);
        OpenSquare();
        var page = World.Scenes.Find<SquareStatueBuildingMenu>()!;
        page.OnClickEditStatue();
        RunSeconds(1);
        page.selectStatueMenu.PreviewStatue("garage_band");
        RunUntil(() => ActiveSquare.GetAppliedStatue() is not null);
        RunSeconds(1);
        GoBack();
        GoBack();
        RunUntil(static () => IsCityIdle);

        SpendTimeInBackground(TimeSpan.FromHours(4.1));
        var worth = Player.playerStatus.statueSquareNetWorth;
        Tap(ActiveSquare);
        RunUntil(() => Player.playerStatus.statueSquareNetWorth == worth + 15);
        RunSeconds(2);

        CompleteCollection(1, 2, 3, 4, 5);
        Assert.Equal(StatuesLevel.BRONZE, ActiveSquare.squareStatueModel!.currentLevel);
        OpenSquare();
        RunUntil(() => ActiveSquare.squareStatueModel!.currentLevel == StatuesLevel.SILVER);
        GoBack();
        RunUntil(static () => IsCityIdle);

        RestartGame();
        Assert.Equal("garage_band", ActiveSquare.squareStatueModel!.Object.Name);
        Assert.Equal(StatuesLevel.SILVER, ActiveSquare.squareStatueModel.currentLevel);
    }

    static SquareStatueBuildingView ActiveSquare =>
        City.BuildingsView.OfType<SquareStatueBuildingView>().First(static view => view.GetBuildingStatus() == BuildingStatus.NORMAL);

    void OpenSquare()
    {
        Tap(ActiveSquare);
        WaitForPage("IN_STATUE_SQUARE");
    }

    /// <summary>Places these missing items in the collection, collects its reward, and restarts the game in the city.</summary>
    void CompleteCollection(params int[] slotNumbers)
    {
        foreach (var slot in slotNumbers)
            WaitForTask(Collections.AddItemCollection("garage_band", slot, isBigFive: false));
        WaitForTask(Collections.CollectRewardCollection("garage_band"));
        RestartGame();
    }

    void RestartGame()
    {
        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityLoaded();
        CloseAutomaticPopups();
        DisableNetworthPopups();
        RunSeconds(1);
    }
}
