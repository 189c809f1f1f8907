using Tests.Game.Collections;

namespace Tests.Game.Decoration;

/// <summary>Tests how collections become statues: the player completes collections and places the statues in the city.</summary>
public sealed class StatueLifeTests : CollectionsGameTest
{
    void BeginWithFinds(params string[] itemConfigIds) => StartInCityWith(state =>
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

    static int Stages => Monument.OrNull()?.Object.GetInBranch<StatueModelComponent>()?.GetPartsStatueRepaired() ?? 0;

    [Fact]
    public void Each_great_find_raises_its_monument_by_a_stage_and_the_last_one_pays()
    {
        BeginWithFinds("rune_tablet", "bronze_scarab", "jade_frog");
        DisableNetworthPopups();
        var stages = Stages;
        Assert.Equal(2, stages);
        foreach (var itemConfigId in (string[])["rune_tablet", "bronze_scarab"])
        {
            var menu = Enter();
            Open(menu, "lost_temple");
            Place(menu, itemConfigId);
            ClosePlacedItemPage(menu);
            stages++;
            RunUntil(() => Stages == stages);
            RunUntil(static () => IsCityFree);
            RunSteps(60);
        }
        var (last, coins) = (Enter(), Player.playerWallet.sc);
        Open(last, "lost_temple");
        Place(last, "jade_frog");
        ClosePlacedItemPage(last);
        RunUntil(static () => Pages.GetCurrentPopup() == DecorationPages.CollectReward);
        RunSteps(60);
        // collects the reward while the server refuses it, and tries again
        RunWithRefusal("collection/collect", GoBack);
        GoBack();
        RunUntil(() => World.Scenes.FindObject("continue") is { ActiveInHierarchy: true });
        RunSteps(60);
        GoBack();
        RunUntil(static () => Pages.GetCurrentPopup() == DecorationPages.Congratulation);
        RunSteps(60);
        GoBack();
        CloseAllPopups();
        Assert.True(Player.playerWallet.sc > coins);
        Assert.Equal((ServerPlayer.playerWallet.sc, 1), (Player.playerWallet.sc, Collections.GetCollectionTimesCompleted("lost_temple")));

        Restart();
        Assert.Equal((BuildingStatus.NORMAL, StatueModelComponent.Stages), (Monument.GetBuildingStatus(), Stages));
        AssertServerAgrees();
    }

    [Fact]
    public void Whoever_goes_on_from_the_room_arrives_and_sees_the_new_stage_when_he_comes_home()
    {
        BeginWithFinds("rune_tablet");
        DisableNetworthPopups();
        var menu = Enter();
        Open(menu, "lost_temple");
        Place(menu, "rune_tablet");
        HelperCity.GoToBuilding(BuildingType.CLEANING, enterBuildingDirectly: true);
        WaitFor(BuildingInteriors.GetPageName(BuildingType.CLEANING));
        RunSteps(120);
        GoBack();
        RunUntil(static () => Pages.currentPage == CityPages.Main);
        Assert.Equal(2, Stages);
        RunUntil(static () => Stages == 3 && IsCityFree);
    }

    [Fact]
    public void A_set_becomes_a_statue_that_earns_and_turns_silver_with_its_next_completion()
    {
        BeginWithFinds("acoustic_guitar", "snare_drum", "alto_saxophone", "stage_microphone", "squeezebox");
        CompleteBand(5);
        OpenSquare();
        var page = World.Scenes.Find<SquareStatueBuildingMenu>()!;
        page.OnClickEditStatue();
        RunSteps(60);
        page.selectStatueMenu.PreviewStatue("garage_band");
        RunUntil(() => Square.GetAppliedStatue() is not null);
        RunSteps(60);
        GoBack();
        GoBack();
        RunUntil(static () => IsCityFree);

        SpendTimeInBackground(TimeSpan.FromHours(4.1));
        var worth = Player.playerStatus.statueSquareNetWorth;
        Tap(Square);
        RunUntil(() => Player.playerStatus.statueSquareNetWorth == worth + 15);
        RunSteps(120);

        CompleteBand(1, 2, 3, 4, 5);
        Assert.Equal(StatuesLevel.BRONZE, Square.squareStatueModel!.currentLevel);
        OpenSquare();
        RunUntil(() => Square.squareStatueModel!.currentLevel == StatuesLevel.SILVER);
        GoBack();
        RunUntil(static () => IsCityFree);

        Restart();
        Assert.Equal(("garage_band", StatuesLevel.SILVER), (Square.squareStatueModel!.Object.Name, Square.squareStatueModel.currentLevel));
    }

    static SquareStatueBuildingView Square =>
        City.BuildingsView.OfType<SquareStatueBuildingView>().First(static view => view.GetBuildingStatus() == BuildingStatus.NORMAL);

    void OpenSquare()
    {
        Tap(Square);
        WaitFor("IN_STATUE_SQUARE");
    }

    /// <summary>Places these missing items in the collection, collects its reward, and restarts the game in the city.</summary>
    void CompleteBand(params int[] slotNumbers)
    {
        foreach (var slot in slotNumbers)
            Run(Collections.AddItemCollection("garage_band", slot, isBigFive: false));
        Run(Collections.CollectRewardCollection("garage_band"));
        Restart();
    }

    void Restart()
    {
        World.Post(HelperCore.ResetGame);
        RunUntilCity();
        CloseAllPopups();
        DisableNetworthPopups();
        RunSteps(60);
    }
}
