using Tests.Game.City;
using Vantor.BigTasks;
using Vantor.DailyTasks;
using Vantor.Missions;

namespace Tests.Game.Goals;

/// <summary>Checks for each type of goal that it has a text in both languages, and that its button "Go there" leads to the right place.</summary>
public sealed class GoalKindsTests() : CityGameTest(SamplePlayerProgress.Full)
{
    static SettingsMissionsData Missions => GameData.MissionSettings;

    static IEnumerable<(MissionBase Mission, string Text)> AllMissions() => from chapter in Missions.chapters
                                                                            from mission in chapter.missions
                                                                            let shown = MissionFactory.CreateMission(new(), chapter, mission)
                                                                            select (shown, shown.GetMissionDescriptionText());

    static IEnumerable<(TaskBase Task, string Text)> AllTasks()
    {
        var settings = GameData.Get<SettingsTaskScriptable>().Data;
        foreach (var config in settings.tasksData)
            foreach (var extra in settings.GetPossibleSubjects(config))
                foreach (var goal in (int[])[1, 3])
                {
                    var task = PlayerTasksFactory.CreateTask(new() { taskConfigId = config.id, goal = goal, extra = extra }, config);
                    yield return (task, task.GetTaskDescription());
                }
    }

    static IEnumerable<DailyTaskBase> AllDailyTasks() => GameData.Get<SettingsDailyTasksScriptable>().Data.dailyTasks[0].tasksData
        .Select(static task => DailyTasksFactory.CreateDailyTaskBase(new() { type = task.type, goal = task.goal, @params = task.@params }));

    static IEnumerable<BigTaskBase> AllBigTasks() => GameData.Get<SettingsAuctionBigTasksScriptable>().Data.bigTasks
        .SelectMany(static group => group.bigTasks).Select(static task => BigTasksFactory.CreateBigTask(task)!);

    [Theory]
    [InlineData("en")]
    [InlineData("de")]
    public void Every_goal_has_a_complete_text_that_fits_its_notification(string language)
    {
        changesOnlyClientData = true;
        StartInCity();
        StringTables.Language = language;
        string[] wishes =
        [
            .. AllMissions().Select(static mission => mission.Text), .. AllTasks().Select(static entry => entry.Text),
            .. AllDailyTasks().Select(static dailyTask => dailyTask.GetDailyTaskDescription()),
            .. AllBigTasks().Select(static bigTask => bigTask.GetTaskDescription()),
        ];
        string[] texts = [.. wishes, .. AllMissions().Select(static mission => mission.Mission.GetMissionContextText())];
        Assert.All(texts,
            static text => Assert.True(text.Length > 5 && !text.Contains('{') && !text.Contains('_') && !text.Contains("[", StringComparison.Ordinal), text));
        Assert.All(AllMissions(), static mission => Assert.InRange(mission.Mission.GetMissionContextText().Length, 10, 90));

        // the texts of two missions must differ in more than a number if the missions ask for different things
        Assert.All(
            AllMissions().GroupBy(static mission => string.Concat(mission.Text.Where(static letter => !char.IsDigit(letter) && letter is not (',' or '.')))),
            static group => Assert.Single(
                group.Select(static mission =>
                    $"{mission.Mission.settingsMissionData.type} {string.Join(' ', mission.Mission.settingsMissionData.@params)}").Distinct()));

        // other pages show only the titles of net worth levels
        var title = StringTables.Get(TextTables.NetworthLevels, "networth_level17");
        Assert.Contains(AllBigTasks(), task => task.GetTaskDescription().Contains(title, StringComparison.Ordinal));

        // opens the small notification about a goal, in which each of the texts must fit
        var task = Player.playerDailyTasks.tasks[0];
        task.progress = task.goal;
        task.status = DailyTaskStatus.COMPLETED;
        Send(new TriggerToastNotification(new DailyTaskToastNotificationData(task, 0)));
        var slip = World.Scenes.Find<ToastNotificationController>()!.toastsView[ToastNotificationType.DAILY_TASKS];
        RunUntil(() => slip.Object.IsActiveInHierarchy);
        RunSeconds(1);
        var line = slip.Object.Find("about")!.GetInBranch<Text>()!;
        Assert.All(wishes, text => Assert.False(TextLayout.Create(text, line.Style, line.Rect.Size).Runs[^1].Letters.EndsWith('…'), text));
        Assert.Equal(Enum.GetValues<MissionType>().Length - 1,
            AllMissions().Select(static mission => mission.Mission.settingsMissionData.type).Distinct().Count());
        Assert.Equal(Enum.GetValues<TaskType>().Length - 1, AllTasks().Select(static entry => entry.Task.taskConfigData.type).Distinct().Count());
        Assert.Equal(Enum.GetValues<BigTaskType>().Length - 1, AllBigTasks().Select(static bigTask => bigTask.bigTaskData.bigTaskType).Distinct().Count());
    }

    [Fact]
    public void Go_there_button_opens_the_expected_page_for_each_type_of_goal()
    {
        StartInCity();
        List<(Type Kind, Action Go, Func<bool> HasGoTo)> goals =
        [
            .. AllMissions().Select(static mission => (mission.Mission.GetType(), (Action)mission.Mission.GoTo, (Func<bool>)mission.Mission.HasGoTo)),
            .. AllTasks().Select(static task => (task.Task.GetType(), (Action)(() => task.Task.GoTo(50)), (Func<bool>)task.Task.HasGoTo)),
            .. AllDailyTasks().Select(static task => (task.GetType(), (Action)task.GoTo, (Func<bool>)task.HasGoTo)),
            .. AllBigTasks().Select(static task => (task.GetType(), (Action)task.GoTo, (Func<bool>)task.HasGoTo)),
        ];
        var ends = new Dictionary<string, string>();
        foreach (var (kind, go, hasGoTo) in goals.Where(static goal => goal.HasGoTo()).DistinctBy(static goal => goal.Kind))
        {
            go();
            RunSeconds(0.5f);

            // waits for a new page; for the goal about vehicles it waits only 300 steps, because the camera just moves to the player's house
            var steps = kind == typeof(OwnXVehicles) ? 300 : int.MaxValue;
            RunUntil(() => steps-- <= 0 || Pages.currentPage is not (CityPages.Main or CityPages.Transition or "") || Pages.HasPopupOpen);
            RunSeconds(2.5f);

            // goals that need many items must not lead to the price quiz, in which the player wins single items
            Assert.False(kind.IsSubclassOf(typeof(WinItemsTaskBase))
                && GameData.Gameplay.selectedAuction.gameplayType == GameplayType.GUESS_THE_PRICE);

            // remembers the page, unless the goal's button has disappeared because the player is already at the right place
            if (hasGoTo())
                ends.Add(kind.Name, $"{Pages.currentPage} {Pages.GetCurrentPopup()}".Trim());
            while (!IsCityIdle)
                GoBack();
            RunSeconds(0.5f);
        }
        Assert.Equal(
            from place in GoalPageMap.AllGoalPages from name in place.Goals.Split(' ') orderby name select $"{name} leads to {place.Page}",
            from end in ends orderby end.Key select $"{end.Key} leads to {end.Value}");
    }
}
