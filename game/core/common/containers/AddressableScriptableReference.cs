namespace Vantor;

/// <summary>Names a data container by its id and finds it when it is first needed.</summary>
public class AddressableScriptableReference<T> where T : BaseScriptableObject
{
    /// <summary>Of kinds of which there is one container, its id is the kind's name.</summary>
    public string scriptableId = typeof(T).Name;

    /// <summary>The container, once it was found.</summary>
    public T? scriptable { get; set; }

    public T? Get(bool ignoreError = false) => scriptable ??= scriptableId == typeof(T).Name
        ? ScriptableObjectsLocatorManager.Instance.GetScriptable<T>()
        : (T?)ScriptableObjectsLocatorManager.Instance.GetScriptable(scriptableId, ignoreError);

    /// <summary>The container, where there must be one.</summary>
    public T Value => Get() ?? throw new InvalidOperationException($"there is no container \"{scriptableId}\"");

    /// <summary>The same for another id, unless a container was found already.</summary>
    public T? GetWithID(string id, bool ignoreError = false)
    {
        if (scriptable is null)
            scriptableId = id;
        return Get(ignoreError);
    }
}
