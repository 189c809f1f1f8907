using System.Reflection;

namespace Vantor;

/// <summary>Updates one player record in the client when a server response contains the changed record. Subclasses are found by reflection.</summary>
public abstract class PlayerDataUpdater
{
    public abstract string PlayerRecordName { get; }

    public abstract void UpdateFromRecord(object playerRecord);
}

public abstract class PlayerDataUpdater<T> : PlayerDataUpdater where T : class
{
    public sealed override string PlayerRecordName { get; } = typeof(T).GetCustomAttribute<PlayerRecordAttribute>()!.Name;

    public sealed override void UpdateFromRecord(object playerRecord) =>
        Update(playerRecord as T ?? ((JsonElement)playerRecord).Deserialize<T>(GameJson.Options)!);

    /// <summary>Updates the client's data with the record. Called when the game starts, and whenever the server has changed the record.</summary>
    protected abstract void Update(T record);
}
