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
    public void Uncollected_mystery_box_rattles_again_when_the_tasks_tab_is_reopened()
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
    public void Only_one_mystery_box_shows_its_contents_at_a_time()
    {
        StartGame();
        WaitForCityAndClosePopups();
        Player.playerDailyTasks.points = 0;
        Player.playerDailyTasks.tierCollected = [];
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
    public void Reopened_task_list_scrolls_back_to_the_collectable_rewards()
    {
        StartGame();
        WaitForCityAndClosePopups();
        Player.playerDailyTasks.tasks.ForEach(static task =>
            task.status = task.type == DailyTaskType.DAILY_LOGIN ? DailyTaskStatus.COMPLETED : DailyTaskStatus.ONGOING);
        HubTasksController.OpenBoard(HubTasksTab.TASKS);
        RunSteps(100);
        var list = World.Scenes.Find<DailyTasksMenu>()!.dailyTaskScrollView;
        Drag(list.scrollView.Rect.WorldBounds.Centre, new(0, 120));
        RunSeconds(1);

        // reports a change of the tasks, which must not scroll the list while the player reads it
        Send(new OnUpdateDailyTasks());
        RunSeconds(1);
        Assert.False(CanCollect());
        SelectTab(HubTasksTab.MISSIONS);
        RunSteps(100);
        SelectTab(HubTasksTab.TASKS);
        RunSteps(100);
        Assert.True(CanCollect());

        bool CanCollect() => list.GetCells()[0].Object.GetAllInBranch<Button>().Exists(static button => button.CanBeTapped);
    }

    [Fact]
    public void Daily_tasks_are_visible_after_their_renewal_animation_was_interrupted()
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
        Assert.Equal(1, slate.slateContentGroup.Alpha);
        Assert.False(slate.spongeObject.IsActiveSelf);
    }

    [Fact]
    public void Go_there_button_of_the_city_gift_task_closes_the_season_page()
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
