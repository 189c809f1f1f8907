namespace Vantor.SettingsData;

/// <summary>One kind of task that the server may set.</summary>
public class TaskConfigData
{
    public string id = "";
    public TaskType type;

    /// <summary>The list from which the task's extra is drawn; empty or "NONE" for none.</summary>
    public string generate = "";
    public string param = "";

    /// <summary>The set of rewards for each difficulty.</summary>
    public Dictionary<Difficult, string> rewards = [];

    /// <summary>By <see cref="Difficult"/>.</summary>
    public int[] goalPerDifficulty = [];

    public int GetGoalByDifficult(Difficult difficult) => goalPerDifficulty[(int)difficult];

    /// <summary>The key of its text.</summary>
    public string GetTaskLocalizationId() => type.ToString().ToLowerInvariant();
}
