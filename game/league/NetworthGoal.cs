namespace Vantor.BigTasks;

[Presents(BigTaskType.REACH_N_NW_MILESTONE_LEVEL)]
public sealed class ReachNWMilestoneLevel : BigTaskBase
{
    const string Page = "IN_NETWORTH_MENU";

    public override string GetTaskDescription() => Say("big_tasks_05", Goal);

    public override bool HasGoTo() => ScenePages.Has(Page);

    public override void GoTo() => Send(new TriggerChangePage(Page));
}
