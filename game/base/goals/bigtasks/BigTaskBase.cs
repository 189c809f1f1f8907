namespace Vantor.BigTasks;

/// <summary>Describes a big task, which is one step towards a very valuable item, and takes the player to the place where it is done.</summary>
public abstract class BigTaskBase
{
    public SettingsBigTasksData bigTaskData { get; private set; } = null!;

    protected string FirstParameter => bigTaskData.parameters.FirstOrDefault() ?? "";

    protected string GoalText => HelperConvertAndFormat.FormatNumber(bigTaskData.goal);

    public BigTaskBase SetTask(SettingsBigTasksData task)
    {
        bigTaskData = task;
        return this;
    }

    protected static string FormatText(string key, params ReadOnlySpan<object?> arguments) =>
        TextFormat.FillPlaceholders(StringTables.Get(TextTables.Tasks, key), arguments);

    public abstract string GetTaskDescription();

    public virtual bool HasGoTo() => true;

    public abstract void GoTo();
}
