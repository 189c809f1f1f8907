namespace Vantor.SettingsData;

/// <summary>The settings of a task that the server can give to a player.</summary>
public class TaskConfigData
{
    public string id = "";
    public TaskType type;

    /// <summary>The key of the list from which the task's subject is chosen, such as "category". Empty or "NONE" for tasks without a subject.</summary>
    public string generate = "";
    public string param = "";

    /// <summary>The id of the rewards for each difficulty.</summary>
    public Dictionary<Difficult, string> rewards = [];

    /// <summary>The amounts that complete the task, such as the number of items to sell.
    /// There is one for each <see cref="Difficult" />, starting with EASY.</summary>
    public int[] goalPerDifficulty = [];

    public int GetGoalByDifficult(Difficult difficult) => goalPerDifficulty[(int)difficult];

    /// <summary>Returns the key of the task's text.</summary>
    public string GetTaskLocalizationId() => type.ToString().ToLowerInvariant();
}
