namespace Vantor.BigTasks;

/// <summary>Presents one of the long goals before a great find.</summary>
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
