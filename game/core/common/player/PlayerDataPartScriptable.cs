namespace Vantor.RuntimeData;

/// <summary>Container for one part of the player's data.
/// It reads the part from the current <see cref="PlayerData"/> each time, because updates can replace that object.</summary>
public abstract class PlayerDataPartScriptable<T>(Func<PlayerData, T> read, Action<PlayerData, T> write)
    : BaseScriptableObject, IRuntimeScriptable, IRecordContainer
    where T : new()
{
    RuntimePlayerDataScriptable? playerDataScriptable;

    RuntimePlayerDataScriptable PlayerDataContainer => playerDataScriptable ??= GameData.Get<RuntimePlayerDataScriptable>();

    public T Data
    {
        get => read(PlayerDataContainer.Data);
        set => write(PlayerDataContainer.Data, value);
    }

    object IRecordContainer.Record { get => Data!; set => Data = (T)value; }

    public void Initialize(RuntimePlayerDataScriptable playerData) => playerDataScriptable = playerData;

    public virtual void ResetScriptable() => Data = new T();
}
