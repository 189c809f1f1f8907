using Tests.Game.City;
using Vantor.DailyTasks;
using Vantor.UI;

namespace Tests.Game.Goals;

/// <summary>Tests the list of daily tasks while the notice board is opened, closed and opened again.</summary>
public sealed class DailyTaskListTests() : CityGameTest(SamplePlayerProgress.Middle)
{
    static void SelectTab(HubTasksTab tab)
    {
        var tabs = World.Current.Scenes.Find<HubTasksController>()!.tabGroup;
        tabs.SetSelectedTab(tabs.GetTab(HubTasksPageDefinition.GetTabPageName(tab))!, forceRefresh: false);
    }

    [Fact]
    public void A_box_that_waits_rattles_again_when_the_player_comes_back()
    {
        StartGame();
        WaitForCityAndClosePopups();
        var rattles = 0;
        EventManager.Instance.AddListener<TriggerAudio>(sound => rattles += sound.data.audioClip == AudioList.GOALS_RATTLE ? 1 : 0);
        HubTasksController.OpenBoard(HubTasksTab.TASKS);
        RunSteps(100);
        Assert.True(rattles > 0);
        SelectTab(HubTasksTab.MISSIONS);
        RunSteps(100);
        rattles = 0;
        SelectTab(HubTasksTab.TASKS);
        RunSteps(100);
        Assert.True(rattles > 0);
    }

    [Fact]
    public void Who_compares_the_boxes_reads_of_one_at_a_time_and_a_second_tap_closes_it()
    {
        StartGame();
        WaitForCityAndClosePopups();
        (Player.playerDailyTasks.points, Player.playerDailyTasks.tierCollected) = (0, []);
        HubTasksController.OpenBoard(HubTasksTab.TASKS);
        RunSteps(100);
        BoxTrailCheckItem[] boxes = [.. World.Scenes.FindAll<BoxTrailCheckItem>().OrderBy(static box => box.index)];
        foreach (var (tapped, read) in ((int, int[])[])[(0, [0]), (1, [1]), (1, [])])
        {
            Press(boxes[tapped]);
            RunSteps(20);
            Assert.Equal(read, from box in boxes where box.Object.Find("holds")!.Get<GroupTransition>()!.hasEntered select box.index);
        }
    }

    [Fact]
    public void Who_comes_back_sees_what_he_can_collect_wherever_he_has_left_the_list()
    {
        StartGame();
        WaitForCityAndClosePopups();
        Player.playerDailyTasks.tasks.ForEach(static task =>
            task.status = task.type == DailyTaskType.DAILY_LOGIN ? DailyTaskStatus.COMPLETED : DailyTaskStatus.ONGOING);
        HubTasksController.OpenBoard(HubTasksTab.TASKS);
        RunSteps(100);
        var list = World.Scenes.Find<DailyTasksMenu>()!.dailyTaskScrollView;
        Drag(list.scrollView.Rect.WorldBounds.Centre, new(0, 120));
        RunSteps(60);
        // reports a change of the tasks, which must not scroll the list while the player reads it
        Send(new OnUpdateDailyTasks());
        RunSteps(60);
        Assert.False(CanCollect());
        SelectTab(HubTasksTab.MISSIONS);
        RunSteps(100);
        SelectTab(HubTasksTab.TASKS);
        RunSteps(100);
        Assert.True(CanCollect());

        bool CanCollect() => list.GetCells()[0].Object.GetAllInBranch<Button>().Exists(static button => button.CanBeTapped);
    }

    [Fact]
    public void A_slate_that_was_left_while_it_was_wiped_can_be_read()
    {
        StartGame();
        WaitForCityAndClosePopups();
        HubTasksController.OpenBoard(HubTasksTab.TASKS);
        RunSteps(100);
        Player.playerDailyTasks.tasks.ForEach(static task => task.id += " of the next day");
        Send(new OnUpdateDailyTasks());
        RunSteps(20);
        var slate = World.Scenes.Find<DailyTasksMenu>()!;
        Assert.True(slate.spongeObject.IsActiveSelf);
        Send(new TriggerClosePopup());
        RunSteps(100);
        Assert.All(Player.playerDailyTasks.tasks, static task => Assert.False(task.IsNew()));
        HubTasksController.OpenBoard(HubTasksTab.TASKS);
        RunSteps(100);
        Assert.Equal((1, false), (slate.slateContentGroup.Alpha, slate.spongeObject.IsActiveSelf));
    }

    [Fact]
    public void The_way_to_the_gift_in_town_leaves_the_page_before_which_the_board_hung()
    {
        StartGame();
        WaitForCityAndClosePopups();
        RunUntil(static () => World.Current.Scenes.Find<RewardedVideoCityObjView>() is not null);
        CityPages.OpenPage(Vantor.CurrentSeason.SeasonPageName);
        WaitForPage(Vantor.CurrentSeason.SeasonPageName);
        HubTasksController.CloseAndGo(
            DailyTasksFactory.CreateDailyTaskBase(new() { type = DailyTaskType.DIRECT_AD_CONTROL, @params = [AdLocationIds.CityGift] }).GoTo);
        WaitForPage(CityPages.Main);
    }
}
