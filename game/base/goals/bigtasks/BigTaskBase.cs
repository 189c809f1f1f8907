namespace Vantor.BigTasks;

/// <summary>Describes a big task, which is one step towards a very valuable item, and takes the player to the place where it is done.</summary>
public abstract class BigTaskBase
{
    public SettingsBigTasksData bigTaskData { get; private set; } = null!;

    protected string Parameter => bigTaskData.parameters.FirstOrDefault() ?? "";

    protected string Goal => HelperConvertAndFormat.FormatNumber(bigTaskData.goal);

    public BigTaskBase Fill(SettingsBigTasksData task)
    {
        bigTaskData = task;
        return this;
    }

    protected static string Say(string key, params ReadOnlySpan<object?> arguments) => TextFormat.Fill(StringTables.Get(Texts.Tasks, key), arguments);

    public abstract string GetTaskDescription();

    public virtual bool HasGoTo() => true;

    public abstract void GoTo();
}
