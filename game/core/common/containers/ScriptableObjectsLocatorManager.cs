namespace Vantor;

/// <summary>Finds data containers by their id.</summary>
public class ScriptableObjectsLocatorManager : Singleton<ScriptableObjectsLocatorManager>
{
    readonly Dictionary<string, BaseScriptableObject> dictionary = [];

    /// <summary>Registers all settings at the start, so that values from the server can be stored in each of them.</summary>
    public ScriptableObjectsLocatorManager()
    {
        var settings = new DatabaseGlobalSettingsScriptable(new SettingsFolder(ContentFolder.Find("settings"), Report), Report);
        AddScriptableObjectInRuntime(settings);
        foreach (var part in settings.Parts)
            AddScriptableObjectInRuntime((BaseScriptableObject)part);
    }

    static void Report(string fault, Exception? failure)
    {
        if (failure is null)
            Log.Error(fault);
        else
            Log.Exception(failure, fault);
    }

    /// <summary>Registers a container. It replaces an earlier one with the same id.</summary>
    public void AddScriptableObjectInRuntime(BaseScriptableObject scriptableObject) =>
        dictionary[scriptableObject.UniqueID] = scriptableObject;

    /// <summary>Returns the only container of a type. It is created on first use.</summary>
    public T GetScriptable<T>() where T : BaseScriptableObject => (T)GetScriptable(typeof(T));

    public BaseScriptableObject GetScriptable(Type kind)
    {
        if (dictionary.TryGetValue(kind.Name, out var known))
            return known;
        var made = (BaseScriptableObject)Activator.CreateInstance(kind)!;
        made.UniqueID = kind.Name;
        AddScriptableObjectInRuntime(made);
        return made;
    }

    /// <summary>All containers of current state that have been used so far. A restart of the game resets them.</summary>
    public IEnumerable<IRuntimeScriptable> RuntimeContainers => dictionary.Values.OfType<IRuntimeScriptable>();

    public BaseScriptableObject? GetScriptable(string uniqueID, bool ignoreError = false)
    {
        if (!dictionary.TryGetValue(uniqueID, out var container) && !ignoreError)
            VtrLogger.LogException(uniqueID == "" ? "Missing scriptable reference." : $"Addressable scriptable {uniqueID} not found.");
        return container;
    }
}
