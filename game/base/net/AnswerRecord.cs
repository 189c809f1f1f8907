using System.Reflection;

namespace Vantor;

/// <summary>
/// Takes over player data that the server adds to its responses (see <see cref="PlayerRecordAttribute.JoinsAnswers"/>). Subclasses are found by reflection.
/// </summary>
public abstract class AnswerRecord
{
    public abstract string Name { get; }

    public abstract void Take(object record);
}

public abstract class AnswerRecord<T> : AnswerRecord where T : class
{
    public sealed override string Name { get; } = typeof(T).GetCustomAttribute<PlayerRecordAttribute>()!.Name;

    public sealed override void Take(object record) => Update(record as T ?? ((JsonElement)record).Deserialize<T>(GameJson.Options)!);

    /// <summary>Called at the start, and whenever the server has changed the data.</summary>
    protected abstract void Update(T record);
}
