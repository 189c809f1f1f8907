using Tests.Game.City;
using Vantor.BigTasks;
using Vantor.DailyTasks;
using Vantor.Missions;

namespace Tests.Game.Goals;

/// <summary>Checks for each type of goal that it has a text in both languages, and that its button "Go there" leads to the right place.</summary>
public sealed class GoalKindsTests() : CityGameTest(SamplePlayerProgress.Full)
{
    static SettingsMissionsData Missions => GameData.MissionSettings;

    /// <summary>Creates each mission of the settings, and returns it with the text that describes it to the player.</summary>
    static IEnumerable<(MissionBase Mission, string Text)> AllMissions()
    {
        foreach (var chapter in Missions.chapters)
            foreach (var missionSettings in chapter.missions)
            {
                var mission = MissionFactory.CreateMission(record: new(), chapter, missionSettings);
                yield return (mission, mission.GetMissionDescriptionText());
            }
    }

    /// <summary>Creates each possible task, and returns it with the text that describes it to the player. There is a task for each subject, such as a category
    /// of items. Each of them occurs with the goals 1 and 3, because the text may have a singular and a plural.</summary>
    static IEnumerable<(TaskBase Task, string Text)> AllTasks()
    {
        var settings = GameData.Get<SettingsTaskScriptable>().Data;
        foreach (var config in settings.tasksData)
            foreach (var subject in settings.GetPossibleSubjects(config))
                foreach (var goal in (int[])[1, 3])
                {
                    var taskData = new TaskSaveData { taskConfigId = config.id, extra = subject, goal = goal };
                    var task = PlayerTasksFactory.CreateTask(taskData, config);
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
        changesOnlyClientData = true; // the server doesn't know the task that OpenNotificationText completes
        StartInCity();
        StringTables.Language = language;

        // the text of each goal must be complete
        string[] descriptions =
        [
            .. AllMissions().Select(static mission => mission.Text),
            .. AllTasks().Select(static entry => entry.Text),
            .. AllDailyTasks().Select(static dailyTask => dailyTask.GetDailyTaskDescription()),
            .. AllBigTasks().Select(static bigTask => bigTask.GetTaskDescription()),
        ];
        Assert.All(descriptions, AssertIsComplete);
        AssertDifferentMissionsHaveDifferentTexts();

        // a character says the context of each mission in a speech bubble with little space
        string[] missionContexts = [.. AllMissions().Select(static mission => mission.Mission.GetMissionContextText())];
        Assert.All(missionContexts, AssertIsComplete);
        Assert.All(missionContexts, static text => Assert.InRange(text.Length, 10, 90));

        // goals about net worth levels must contain the level's title, because other pages show only the titles
        var title = StringTables.Get(TextTables.NetworthLevels, "networth_level17");
        Assert.Contains(AllBigTasks(), task => task.GetTaskDescription().Contains(title, StringComparison.Ordinal));

        // each text must fit into the small notification about a goal
        var notificationText = OpenNotificationText();
        Assert.All(descriptions, text => AssertFits(text, notificationText));

        // the settings must contain a goal of each type
        AssertEachTypeOccurs(AllMissions().Select(static mission => mission.Mission.settingsMissionData.type));
        AssertEachTypeOccurs(AllTasks().Select(static entry => entry.Task.taskConfigData.type));
        AssertEachTypeOccurs(AllBigTasks().Select(static bigTask => bigTask.bigTaskData.bigTaskType));
    }

    static void AssertEachTypeOccurs<T>(IEnumerable<T> usedTypes) where T : struct, Enum
    {
        // the first type means that there is no goal
        var expectedCount = Enum.GetValues<T>().Length - 1;
        Assert.Equal(expectedCount, usedTypes.Distinct().Count());
    }

    /// <summary>Checks that a text contains no placeholder and no text key.</summary>
    static void AssertIsComplete(string text)
    {
        Assert.True(text.Length > 5, text);
        Assert.DoesNotContain('{', text);
        Assert.DoesNotContain('_', text);
        Assert.DoesNotContain('[', text);
    }

    /// <summary>Checks that two missions only have the same text, apart from its numbers, if they ask for the same thing.</summary>
    static void AssertDifferentMissionsHaveDifferentTexts()
    {
        var missionsByText = AllMissions().GroupBy(static mission => RemoveNumbers(mission.Text));
        foreach (var missionsWithSameText in missionsByText)
        {
            var aims = missionsWithSameText.Select(static mission => DescribeAim(mission.Mission.settingsMissionData));
            Assert.Single(aims.Distinct());
        }

        static string RemoveNumbers(string text) => string.Concat(text.Where(static letter => !char.IsDigit(letter) && letter is not (',' or '.')));

        static string DescribeAim(MissionData mission) => $"{mission.type} {string.Join(' ', mission.@params)}";
    }

    /// <summary>Opens the small notification about a goal, and returns its text.</summary>
    Text OpenNotificationText()
    {
        // completes a daily task, and reports this
        var task = Player.playerDailyTasks.tasks[0];
        task.progress = task.goal;
        task.status = DailyTaskStatus.COMPLETED;
        Send(new TriggerToastNotification(new DailyTaskToastNotificationData(task, previousProgress: 0)));

        var notification = World.Scenes.Find<ToastNotificationController>()!.toastsView[ToastNotificationType.DAILY_TASKS];
        RunUntil(() => notification.Object.IsActiveInHierarchy);
        RunSeconds(1);
        return notification.Object.Find("about")!.GetInBranch<Text>()!;
    }

    /// <summary>Checks that a text wouldn't be cut off if another one, which is on the screen, were replaced by it.</summary>
    static void AssertFits(string content, Text shownText)
    {
        var layout = TextLayout.Create(content, shownText.Style, shownText.Rect.Size);
        Assert.False(layout.Runs[^1].Letters.EndsWith('…'), content);
    }

    /// <summary>The button "Go there" of a goal.</summary>
    /// <param name="Press">Does the same as a tap on the button.</param>
    /// <param name="IsShown">Returns whether the goal has this button now. Inside the right building, for example, it has none.</param>
    sealed record GoThereButton(Type GoalType, Action Press, Func<bool> IsShown);

    static List<GoThereButton> GetAllGoThereButtons() =>
    [
        .. AllMissions().Select(static entry => new GoThereButton(entry.Mission.GetType(), entry.Mission.GoTo, entry.Mission.HasGoTo)),
        .. AllTasks().Select(static entry => new GoThereButton(entry.Task.GetType(), () => entry.Task.GoTo(playerLevel: 50), entry.Task.HasGoTo)),
        .. AllDailyTasks().Select(static task => new GoThereButton(task.GetType(), task.GoTo, task.HasGoTo)),
        .. AllBigTasks().Select(static task => new GoThereButton(task.GetType(), task.GoTo, task.HasGoTo)),
    ];

    [Fact]
    public void Go_there_button_opens_the_expected_page_for_each_type_of_goal()
    {
        StartInCity();

        // presses the button of one goal of each type, and records where it leads
        var reachedPages = new List<string>();
        var shownButtons = GetAllGoThereButtons().Where(static button => button.IsShown());
        foreach (var button in shownButtons.DistinctBy(static button => button.GoalType))
        {
            PressAndWaitForPage(button);

            // goals that need many items must not lead to the price quiz, in which the player wins single items
            var needsManyItems = button.GoalType.IsSubclassOf(typeof(WinItemsTaskBase));
            var leadsToPriceQuiz = GameData.Gameplay.selectedAuction.gameplayType == GameplayType.GUESS_THE_PRICE;
            Assert.False(needsManyItems && leadsToPriceQuiz);

            // inside the building where the player reaches the goal, the button is no longer shown; such pages aren't compared
            var isInBuildingOfGoal = !button.IsShown();
            if (!isInBuildingOfGoal)
                reachedPages.Add(DescribeLink(button.GoalType.Name, $"{Pages.currentPage} {Pages.GetCurrentPopup()}".Trim()));

            ReturnToCity();
        }

        Assert.Equal(GetExpectedPages().Order(StringComparer.Ordinal), reachedPages.Order(StringComparer.Ordinal));
    }

    static string DescribeLink(string goal, string page) => $"{goal} leads to {page}";

    /// <summary>Returns a text for each type of goal whose page is compared. Each feature lists the pages of its goals.</summary>
    static IEnumerable<string> GetExpectedPages()
    {
        foreach (var (page, goals) in GoalPageMap.AllGoalPages)
            foreach (var goal in goals.Split(' '))
                yield return DescribeLink(goal, page);
    }

    void PressAndWaitForPage(GoThereButton button)
    {
        button.Press();
        RunSeconds(0.5f);

        // the goal about vehicles opens no page, because it only moves the camera to the player's house
        if (button.GoalType == typeof(OwnXVehicles))
            RunSteps(300);
        else
            RunUntil(IsNewPageOpen);
        RunSeconds(2.5f);

        static bool IsNewPageOpen() => Pages.currentPage is not (CityPages.Main or CityPages.EmptyPage or "") || Pages.HasPopupOpen;
    }

    void ReturnToCity()
    {
        while (!IsCityIdle)
            GoBack();
        RunSeconds(0.5f);
    }
}
