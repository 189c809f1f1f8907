namespace Vantor.BigTasks;

/// <summary>Describes a big task, which is one step towards a very valuable item, and takes the player to the place where it is done.</summary>
public abstract class BigTaskBase
{
    public SettingsBigTasksData bigTaskData { get; private set; } = null!;

    /// <summary>The first parameter of the task, or an empty text.</summary>
    protected string FirstParameter => bigTaskData.parameters.FirstOrDefault() ?? "";

    protected string GoalText => HelperConvertAndFormat.FormatNumber(bigTaskData.goal);

    public BigTaskBase SetTask(SettingsBigTasksData task)
    {
        bigTaskData = task;
        return this;
    }

    /// <summary>Returns one of the tasks' texts with its arguments filled in.</summary>
    protected static string FormatText(string key, params ReadOnlySpan<object?> arguments) =>
        TextFormat.FillPlaceholders(StringTables.Get(TextTables.Tasks, key), arguments);

    /// <summary>Returns the text that tells the player what to do.</summary>
    public abstract string GetTaskDescription();

    /// <summary>Returns whether the task has a button that leads to the place where it is done. Called when the task is shown.</summary>
    public virtual bool HasGoTo() => true;

    /// <summary>Takes the player to the place where the task is done. Called when the player taps the task's button.</summary>
    public abstract void GoTo();
}
