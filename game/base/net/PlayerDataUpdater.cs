using System.Reflection;

namespace Vantor;

/// <summary>Updates one player record in the client when a server response contains the changed record. Subclasses are found by reflection.</summary>
public abstract class PlayerDataUpdater
{
    public abstract string RecordName { get; }

    public abstract void ApplyRecord(object record);
}

public abstract class PlayerDataUpdater<T> : PlayerDataUpdater where T : class
{
    public sealed override string RecordName { get; } = typeof(T).GetCustomAttribute<PlayerRecordAttribute>()!.Name;

    public sealed override void ApplyRecord(object record) => Update(record as T ?? ((JsonElement)record).Deserialize<T>(GameJson.Options)!);

    /// <summary>Updates the client's data with the record. Called when the game starts, and whenever the server has changed the record.</summary>
    protected abstract void Update(T record);
}
