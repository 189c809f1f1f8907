namespace Vantor.Tutorial.Requirements;

/// <summary>Condition for a step of the tutorial: the player's level is high enough for a certain kind of tasks.</summary>
public class WaitRequirementTasks : WaitRequirementsBase
{
    TasksConfig? config;

    public TaskConfigType taskConfigType;

    public override void Initialize(WaitRequirements requirements) =>
        config = GameData.TaskSettings.GetTaskConfigByType(taskConfigType);

    protected override bool CheckRequirementIsComplete() => config is not null && GameData.PlayerStatus.level >= config.unlockLevel;
}
