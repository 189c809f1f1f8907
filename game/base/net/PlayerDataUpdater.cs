using System.Reflection;

namespace Vantor;

/// <summary>Updates one player record in the client when a server response contains the changed record. Subclasses are found by reflection.</summary>
public abstract class PlayerDataUpdater
{
    /// <summary>The name under which a response contains the record.</summary>
    public abstract string PlayerRecordName { get; }

    /// <param name="playerRecord">The record as an object of its class, or as JSON if it comes from a response's text.</param>
    public abstract void UpdateFromRecord(object playerRecord);
}

/// <summary>Updates the player record of type <typeparamref name="T"/>. Features derive from this class.</summary>
public abstract class PlayerDataUpdater<T> : PlayerDataUpdater where T : class
{
    public sealed override string PlayerRecordName { get; } = typeof(T).GetCustomAttribute<PlayerRecordAttribute>()!.Name;

    public sealed override void UpdateFromRecord(object playerRecord)
    {
        var record = playerRecord as T ?? ((JsonElement)playerRecord).Deserialize<T>(GameJson.Options)!;
        Update(record);
    }

    /// <summary>Updates the client's data with the record. Called when the game starts, and whenever the server has changed the record.</summary>
    protected abstract void Update(T record);
}
