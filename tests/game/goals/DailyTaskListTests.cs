using Tests.Game.City;
using Vantor.DailyTasks;
using Vantor.UI;

namespace Tests.Game.Goals;

/// <summary>Tests the list of daily tasks while the notice board is opened, closed and opened again.</summary>
public sealed class DailyTaskListTests() : CityGameTest(SamplePlayerProgress.Middle)
{
    /// <summary>Opens the notice board with the daily tasks, and waits until its animations have ended.</summary>
    void OpenTasks()
    {
        HubTasksController.OpenBoard(HubTasksTab.TASKS);
        RunSteps(100);
    }

    /// <summary>Changes the tab of the open notice board, and waits until the animations have ended.</summary>
    void SwitchToTab(HubTasksTab tab)
    {
        var tabs = World.Scenes.Find<HubTasksController>()!.tabGroup;
        tabs.SetSelectedTab(tabs.GetTab(HubTasksPageDefinition.GetTabPageName(tab))!, forceRefresh: false);
        RunSteps(100);
    }

    [Fact]
    public void Uncollected_mystery_box_rattles_again_when_the_tasks_tab_is_reopened()
    {
        StartGame();
        WaitForCityAndClosePopups();

        // the mystery box must rattle when the tasks are opened for the first time
        var hasRattled = false;
        EventManager.Instance.AddListener<TriggerAudio>(sound => hasRattled |= sound.data.audioClip == AudioList.GOALS_RATTLE);
        OpenTasks();
        Assert.True(hasRattled);

        // it must rattle again when the player returns from another tab
        SwitchToTab(HubTasksTab.MISSIONS);
        hasRattled = false;
        SwitchToTab(HubTasksTab.TASKS);
        Assert.True(hasRattled);

        // the player opens the first box; its content covers the notice board, where no box must rattle any more
        Press(World.Scenes.FindAll<BoxTrailCheckItem>().Find(static box => box.index == 0)!);
        RunSeconds(1);
        hasRattled = false;
        RunSeconds(5);
        Assert.False(hasRattled);
    }

    [Fact]
    public void Only_one_mystery_box_shows_its_contents_at_a_time()
    {
        StartGame();
        WaitForCityAndClosePopups();

        // a box only shows its contents as long as the player hasn't enough points for it
        Player.playerDailyTasks.points = 0;
        Player.playerDailyTasks.tierCollected = [];
        OpenTasks();
        BoxTrailCheckItem[] boxes = [.. World.Scenes.FindAll<BoxTrailCheckItem>().OrderBy(static box => box.index)];

        // a tap on the first box must show its contents
        TapBox(0);
        Assert.Equal([0], FindOpenBoxes());

        // a tap on the second box must show its contents instead of those of the first one
        TapBox(1);
        Assert.Equal([1], FindOpenBoxes());

        // another tap on the same box must hide its contents
        TapBox(1);
        Assert.Empty(FindOpenBoxes());

        void TapBox(int index)
        {
            Press(boxes[index]);
            RunSteps(20);
        }

        int[] FindOpenBoxes() => [.. boxes.Where(ShowsContents).Select(static box => box.index)];

        static bool ShowsContents(BoxTrailCheckItem box) => box.Object.Find("holds")!.Get<GroupTransition>()!.hasEntered;
    }

    [Fact]
    public void Reopened_task_list_scrolls_back_to_the_collectable_rewards()
    {
        StartGame();
        WaitForCityAndClosePopups();

        // only the first task in the list has a reward that can be collected
        foreach (var task in Player.playerDailyTasks.tasks)
        {
            var isFirstTask = task.type == DailyTaskType.DAILY_LOGIN;
            task.status = isFirstTask ? DailyTaskStatus.COMPLETED : DailyTaskStatus.ONGOING;
        }

        OpenTasks();

        // drags the list upwards until this task is no longer visible
        var list = World.Scenes.Find<DailyTasksMenu>()!.dailyTaskScrollView;
        Drag(list.scrollView.Rect.WorldBounds.Centre, offset: new(0, 120));
        RunSeconds(1);

        // a change of the tasks must not scroll the list while the player reads it
        Send(new OnUpdateDailyTasks());
        RunSeconds(1);
        Assert.False(CanTapFirstTask());

        // when the player returns from another tab, the first task must be visible again
        SwitchToTab(HubTasksTab.MISSIONS);
        SwitchToTab(HubTasksTab.TASKS);
        Assert.True(CanTapFirstTask());

        bool CanTapFirstTask()
        {
            var firstTask = list.GetCells()[0].Object;
            return firstTask.GetAllInBranch<Button>().Exists(static button => button.CanBeTapped);
        }
    }

    [Fact]
    public void Daily_tasks_are_visible_after_their_renewal_animation_was_interrupted()
    {
        StartGame();
        WaitForCityAndClosePopups();
        OpenTasks();

        // a new day brings tasks with other ids; an animation begins in which a sponge wipes the old tasks away
        Player.playerDailyTasks.tasks.ForEach(static task => task.id += " of the next day");
        Send(new OnUpdateDailyTasks());
        RunSteps(20);
        var page = World.Scenes.Find<DailyTasksMenu>()!;
        Assert.True(page.spongeObject.IsActiveSelf);

        // the player closes the notice board during this animation; the new tasks must count as seen nevertheless
        Send(new TriggerClosePopup());
        RunSteps(100);
        Assert.All(Player.playerDailyTasks.tasks, static task => Assert.False(task.IsNew()));

        // when the notice board opens again, it must show the tasks, without the sponge
        OpenTasks();
        Assert.Equal(1, page.slateContentGroup.Alpha);
        Assert.False(page.spongeObject.IsActiveSelf);
    }

    [Fact]
    public void Go_there_button_of_the_city_gift_task_closes_the_season_page()
    {
        StartGame();
        WaitForCityAndClosePopups();

        // waits until a gift has appeared in the city, which the player gets for watching an ad
        RunUntil(static () => World.Current.Scenes.Find<RewardedVideoCityObjView>() is not null);

        // opens the season page
        var seasonPage = Vantor.CurrentSeason.SeasonPageName;
        CityPages.OpenPage(seasonPage);
        WaitForPage(seasonPage);

        // this daily task asks the player to watch the ad for this gift
        var giftTask = DailyTasksFactory.CreateDailyTaskBase(new() { type = DailyTaskType.DIRECT_AD_CONTROL, @params = [AdLocationIds.CityGift] });

        // does the same as the button "Go there" of the task, which must lead to the city
        HubTasksController.CloseAndGo(giftTask.GoTo);
        WaitForPage(CityPages.Main);
    }
}
