namespace Vantor;

/// <summary>Shows the goal that the player must reach at a map pin to unlock the next one, with the player's progress.</summary>
public class ComponentPreAuctionGoalsView : Component
{
    public SceneObject groupCompleted = null!, groupNotCompleted = null!;
    public Text taskText = null!;
    public FillBar completionBar = null!;
    public SceneObject thisVisual = null!;

    public void Fill(string pinId)
    {
        var goal = GameData.MapPinSettings.GetGameplayPinDataById(pinId)?.levelGoal;
        var hasGoal = goal is not null && goal.requirementSubType != RequirementsType.NONE;
        SetVisualState(shown: hasGoal);
        if (!hasGoal)
            return;

        var pinState = GameData.Player.mapPinsData.GetMapPinStateData(pinId);
        var isCompleted = pinState?.hasCompletedGoals == true;
        groupCompleted.SetActive(isCompleted);
        groupNotCompleted.SetActive(!isCompleted);

        var target = ParseTarget(goal!.value);
        var savedProgress = pinState?.progress ?? 0;
        var progress = isCompleted ? target : savedProgress;
        ShowProgress(GetTaskText(goal, pinId), progress, target);
    }

    /// <summary>Returns the number that the player must reach, or 0 if the settings contain no valid number.</summary>
    static int ParseTarget(string value) => int.TryParse(value, CultureInfo.InvariantCulture, out var target) ? target : 0;

    void ShowProgress(string task, int progress, int target)
    {
        // for example "Goal: Play 5 auctions here 2/5"
        var title = StringTables.Get(TextTables.Common, "level_goals");
        var progressText = $"{HelperConvertAndFormat.FormatNumber(progress)}/{HelperConvertAndFormat.FormatNumber(target)}";
        taskText.Content = $"{title} {task} {progressText}";

        // without a target, the bar is full
        var completedFraction = target == 0 ? 1 : (float)progress / target;
        completionBar.SetTargetFillValue(completedFraction, force: true);
    }

    /// <summary>Returns the description of a goal. Logs an error and returns an empty text if the type of the goal is unknown.</summary>
    static string GetTaskText(RequirementData goal, string pinId)
    {
        var key = goal.requirementSubType switch
        {
            RequirementsType.GOAL_PLAY_X_TIMES => "pin_tasks_01",
            RequirementsType.GOAL_ACCUMULATE_X_SC_HERE => "pin_tasks_02",
            RequirementsType.GOAL_WIN_X_UNITS => "pin_tasks_03",
            RequirementsType.GOAL_OBTAIN_X_ITEMS => "pin_tasks_04",
            _ => null,
        };
        if (key is not null)
            return TextFormat.FillPlaceholders(StringTables.Get(TextTables.Tasks, key), HelperConvertAndFormat.FormatNumber(goal.GetIntValue()));

        VtrLogger.LogException($"Unknown level goal type {goal.requirementSubType} for pin {pinId}");
        return "";
    }

    /// <summary>Shows or hides this whole part of the panel.</summary>
    public void SetVisualState(bool shown) => thisVisual.SetActive(shown);

    public static ComponentPreAuctionGoalsView Build(SceneObject parent)
    {
        var root = parent.AddColumn(spacing: 5, padding: new Insets(Theme.SpacingS, Theme.SpacingXS), name: "goals");
        root.Add<BoxGraphic>(static shape => shape.Style = Theme.SunkenArea);
        return root.Add<ComponentPreAuctionGoalsView>(goals =>
        {
            goals.thisVisual = root;
            goals.taskText = root.AddEmptyText(Theme.CardName with { FontSize = 15, Align = TextAlign.Left });
            goals.groupNotCompleted = root.AddColumn(spacing: 0, name: "under way");
            goals.completionBar = goals.groupNotCompleted.AddAnimatedProgressBar(Theme.Orange, Theme.OrangeBottom, height: 14);
            goals.groupCompleted = AddCompletedNote(root);
        });
    }

    /// <summary>Adds a check mark with a text, which replaces the bar when the goal is completed.</summary>
    static SceneObject AddCompletedNote(SceneObject parent)
    {
        var note = parent.AddRow(spacing: Theme.SpacingXS, name: "done");
        note.AddIcon("check_circle", 22);
        note.AddText(new LocalizedText(TextTables.Map, "goals_done"), Theme.Label);
        return note.CentreChildrenVertically();
    }
}
