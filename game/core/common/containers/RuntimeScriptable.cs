namespace Vantor;

/// <summary>Holds one record that begins fresh.</summary>
public abstract class RuntimeScriptable<T> : BaseScriptableObject, IRuntimeScriptable, IRecordContainer where T : new()
{
    public T Data = new();

    object IRecordContainer.Record { get => Data!; set => Data = (T)value; }

    public virtual void ResetScriptable() => Data = new T();
}
