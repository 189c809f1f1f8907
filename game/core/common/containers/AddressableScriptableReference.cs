namespace Vantor;

/// <summary>Refers to a data container by its id, and looks it up on first use.</summary>
public class AddressableScriptableReference<T> where T : BaseScriptableObject
{
    /// <summary>Id of the data container. It is the name of the type if there is only one container of that type.</summary>
    public string scriptableId = typeof(T).Name;

    /// <summary>The data container. Null until it has been looked up.</summary>
    public T? scriptable { get; set; }

    /// <summary>Returns the data container, or null if no container has the id in <see cref="scriptableId"/>.</summary>
    /// <param name="ignoreError">If false, a missing container is logged as an error.</param>
    public T? Get(bool ignoreError = false) => scriptable ??= FindContainer(ignoreError);

    T? FindContainer(bool ignoreError)
    {
        var isOnlyContainerOfItsType = scriptableId == typeof(T).Name;
        if (isOnlyContainerOfItsType)
            return ScriptableObjectsLocatorManager.Instance.GetScriptable<T>();

        return (T?)ScriptableObjectsLocatorManager.Instance.GetScriptable(scriptableId, ignoreError);
    }

    /// <summary>The data container. Throws an exception if no container has the id in <see cref="scriptableId"/>.</summary>
    public T Value => Get() ?? throw new InvalidOperationException($"there is no container \"{scriptableId}\"");

    /// <summary>Looks up the data container with the given id. If a container has already been found, returns that one and ignores the id.</summary>
    public T? GetWithID(string id, bool ignoreError = false)
    {
        if (scriptable is null)
            scriptableId = id;
        return Get(ignoreError);
    }
}
