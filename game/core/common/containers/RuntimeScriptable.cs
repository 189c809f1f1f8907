namespace Vantor;

/// <summary>Base class of containers for the game's current state. Their data starts with default values.</summary>
public abstract class RuntimeScriptable<T> : BaseScriptableObject, IRuntimeScriptable, IRecordContainer where T : new()
{
    public T Data = new();

    object IRecordContainer.Record { get => Data!; set => Data = (T)value; }

    public virtual void ResetScriptable() => Data = new T();
}
