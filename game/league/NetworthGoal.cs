using Vantor.NetworthViews;

namespace Vantor.BigTasks;

[GoalType(BigTaskType.REACH_N_NW_MILESTONE_LEVEL)]
public sealed class ReachNWMilestoneLevel : BigTaskBase
{
    // adds the level's title, because other pages show only the title and not the number
    public override string GetTaskDescription() =>
        FormatText("big_tasks_05", GoalText, StringTables.Get(TextTables.NetworthLevels, $"networth_level{bigTaskData.goal}"));

    public override void GoTo() => NetworthMenu.OpenPage();
}
