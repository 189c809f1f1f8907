using System.Reflection;

namespace Vantor;

/// <summary>Takes a player's record that joins the answers (<see cref="PlayerRecordAttribute.JoinsAnswers"/>). Each feature's are found by themselves.</summary>
public abstract class AnswerRecord
{
    public abstract string Name { get; }

    public abstract void Take(object record);
}

public abstract class AnswerRecord<T> : AnswerRecord where T : class
{
    public sealed override string Name { get; } = typeof(T).GetCustomAttribute<PlayerRecordAttribute>()!.Name;

    public sealed override void Take(object record) => Update(record as T ?? ((JsonElement)record).Deserialize<T>(GameJson.Options)!);

    /// <summary>Called at the start, and whenever the server has changed the record.</summary>
    protected abstract void Update(T record);
}
