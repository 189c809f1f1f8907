namespace Vantor;

/// <summary>Holds one record that begins fresh.</summary>
public abstract class RuntimeScriptable<T> : BaseScriptableObject, IRuntimeScriptable where T : new()
{
    public T Data = new();

    public virtual void ResetScriptable() => Data = new T();
}
