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

        // the mystery box must rattle when the tasks are opened for the first time
        var hasRattled = false;
        EventManager.Instance.AddListener<TriggerAudio>(sound => hasRattled |= sound.data.audioClip == AudioList.GOALS_RATTLE);
        HubTasksController.OpenBoard(HubTasksTab.TASKS);
        RunSteps(100);
        Assert.True(hasRattled);

        // it must rattle again when the player returns from another tab
        SelectTab(HubTasksTab.MISSIONS);
        RunSteps(100);
        hasRattled = false;
        SelectTab(HubTasksTab.TASKS);
        RunSteps(100);
        Assert.True(hasRattled);
    }

    [Fact]
    public void Only_one_mystery_box_shows_its_contents_at_a_time()
    {
        StartGame();
        WaitForCityAndClosePopups();

        // locks all boxes, because only locked ones show their contents
        Player.playerDailyTasks.points = 0;
        Player.playerDailyTasks.tierCollected = [];
        HubTasksController.OpenBoard(HubTasksTab.TASKS);
        RunSteps(100);
        BoxTrailCheckItem[] boxes = [.. World.Scenes.FindAll<BoxTrailCheckItem>().OrderBy(static box => box.index)];

        // a tap on a box must show its contents, and hide those of the other box
        Assert.Equal([0], TapAndFindOpenBoxes(0));
        Assert.Equal([1], TapAndFindOpenBoxes(1));

        // a second tap on the same box must hide its contents
        Assert.Empty(TapAndFindOpenBoxes(1));

        int[] TapAndFindOpenBoxes(int tappedIndex)
        {
            Press(boxes[tappedIndex]);
            RunSteps(20);
            return [.. boxes.Where(ShowsContents).Select(static box => box.index)];
        }

        static bool ShowsContents(BoxTrailCheckItem box) => box.Object.Find("holds")!.Get<GroupTransition>()!.hasEntered;
    }

    [Fact]
    public void Reopened_task_list_scrolls_back_to_the_collectable_rewards()
    {
        StartGame();
        WaitForCityAndClosePopups();

        // makes one reward collectable, which is then the first in the list
        foreach (var task in Player.playerDailyTasks.tasks)
            task.status = task.type == DailyTaskType.DAILY_LOGIN ? DailyTaskStatus.COMPLETED : DailyTaskStatus.ONGOING;
        HubTasksController.OpenBoard(HubTasksTab.TASKS);
        RunSteps(100);

        // scrolls the list until this reward is no longer visible
        var list = World.Scenes.Find<DailyTasksMenu>()!.dailyTaskScrollView;
        Drag(list.scrollView.Rect.WorldBounds.Centre, new(0, 120));
        RunSeconds(1);

        // reports a change of the tasks, which must not scroll the list while the player reads it
        Send(new OnUpdateDailyTasks());
        RunSeconds(1);
        Assert.False(IsFirstRewardVisible());

        // when the player returns from another tab, the reward must be visible again
        SelectTab(HubTasksTab.MISSIONS);
        RunSteps(100);
        SelectTab(HubTasksTab.TASKS);
        RunSteps(100);
        Assert.True(IsFirstRewardVisible());

        bool IsFirstRewardVisible() => list.GetCells()[0].Object.GetAllInBranch<Button>().Exists(static button => button.CanBeTapped);
    }

    [Fact]
    public void Daily_tasks_are_visible_after_their_renewal_animation_was_interrupted()
    {
        StartGame();
        WaitForCityAndClosePopups();
        HubTasksController.OpenBoard(HubTasksTab.TASKS);
        RunSteps(100);

        // simulates the tasks of a new day, and closes the notice board during the animation that wipes the old ones away
        Player.playerDailyTasks.tasks.ForEach(static task => task.id += " of the next day");
        Send(new OnUpdateDailyTasks());
        RunSteps(20);
        var page = World.Scenes.Find<DailyTasksMenu>()!;
        Assert.True(page.spongeObject.IsActiveSelf);
        Send(new TriggerClosePopup());
        RunSteps(100);
        Assert.All(Player.playerDailyTasks.tasks, static task => Assert.False(task.IsNew()));

        // when the notice board opens again, it must show the new tasks, without the sponge of the animation
        HubTasksController.OpenBoard(HubTasksTab.TASKS);
        RunSteps(100);
        Assert.Equal(1, page.slateContentGroup.Alpha);
        Assert.False(page.spongeObject.IsActiveSelf);
    }

    [Fact]
    public void Go_there_button_of_the_city_gift_task_closes_the_season_page()
    {
        StartGame();
        WaitForCityAndClosePopups();

        // opens the season page when the gift has appeared in the city
        RunUntil(static () => World.Current.Scenes.Find<RewardedVideoCityObjView>() is not null);
        CityPages.OpenPage(Vantor.CurrentSeason.SeasonPageName);
        WaitForPage(Vantor.CurrentSeason.SeasonPageName);

        // does the same as the button of the task, which must lead to the city
        var task = DailyTasksFactory.CreateDailyTaskBase(new() { type = DailyTaskType.DIRECT_AD_CONTROL, @params = [AdLocationIds.CityGift] });
        HubTasksController.CloseAndGo(task.GoTo);
        WaitForPage(CityPages.Main);
    }
}
