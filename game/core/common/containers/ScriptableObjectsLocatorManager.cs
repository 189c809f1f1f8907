using Engine;
using Oskel.Extensions;

namespace Vantor;

/// <summary>Knows every data container by its id.</summary>
public class ScriptableObjectsLocatorManager : Singleton<ScriptableObjectsLocatorManager>
{
    readonly Dictionary<string, BaseScriptableObject> dictionary = [];

    /// <summary>Registers a container, in place of one that has its id.</summary>
    public void AddScriptableObjectInRuntime(BaseScriptableObject scriptableObject) =>
        dictionary[scriptableObject.UniqueID] = scriptableObject;

    public BaseScriptableObject? GetScriptable(string uniqueID, bool ignoreError = false)
    {
        if (!dictionary.TryGetValue(uniqueID, out var container) && !ignoreError)
            Log.Error(uniqueID == "" ? "A reference to a data container has no id" : $"There is no data container \"{uniqueID}\"");
        return container;
    }
}
