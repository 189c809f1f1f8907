using Vantor.NetworthViews;

namespace Vantor.BigTasks;

[GoalType(BigTaskType.REACH_N_NW_MILESTONE_LEVEL)]
public sealed class ReachNWMilestoneLevel : BigTaskBase
{
    public override string GetTaskDescription() => FormatText("big_tasks_05", GoalText);

    public override void GoTo() => NetworthMenu.OpenPage();
}
