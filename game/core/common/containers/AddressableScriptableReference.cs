namespace Vantor;

/// <summary>Refers to a data container by its id, and looks it up on first use.</summary>
public class AddressableScriptableReference<T> where T : BaseScriptableObject
{
    /// <summary>The container's id. It is the name of the type if there is only one container of that type.</summary>
    public string scriptableId = typeof(T).Name;

    /// <summary>The container, or null before it was looked up.</summary>
    public T? scriptable { get; set; }

    public T? Get(bool ignoreError = false) => scriptable ??= scriptableId == typeof(T).Name
        ? ScriptableObjectsLocatorManager.Instance.GetScriptable<T>()
        : (T?)ScriptableObjectsLocatorManager.Instance.GetScriptable(scriptableId, ignoreError);

    /// <summary>The container. Throws if there is none with this id.</summary>
    public T Value => Get() ?? throw new InvalidOperationException($"there is no container \"{scriptableId}\"");

    /// <summary>Looks up the container by another id. If it was already found, the new id is ignored.</summary>
    public T? GetWithID(string id, bool ignoreError = false)
    {
        if (scriptable is null)
            scriptableId = id;
        return Get(ignoreError);
    }
}
