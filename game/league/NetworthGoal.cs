using Vantor.NetworthViews;

namespace Vantor.BigTasks;

[GoalType(BigTaskType.REACH_N_NW_MILESTONE_LEVEL)]
public sealed class ReachNWMilestoneLevel : BigTaskBase
{
    public override string GetTaskDescription()
    {
        // adds the level's title, because other pages show only the title and not the number
        var levelTitle = StringTables.Get(TextTables.NetworthLevels, $"networth_level{bigTaskData.goal}");
        return FormatText("big_tasks_05", GoalText, levelTitle);
    }

    public override void GoTo() => NetworthMenu.OpenPage();
}
