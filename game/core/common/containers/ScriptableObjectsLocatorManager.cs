namespace Vantor;

/// <summary>Finds data containers by their id.</summary>
public class ScriptableObjectsLocatorManager : Singleton<ScriptableObjectsLocatorManager>
{
    readonly Dictionary<string, BaseScriptableObject> dictionary = [];

    /// <summary>Registers the containers of all settings, so that values from the server can be stored in them.</summary>
    public ScriptableObjectsLocatorManager()
    {
        var settings = new DatabaseGlobalSettingsScriptable(
            new SettingsFolder(ContentFolder.GetSubfolderPath("settings"), ReportSettingsError), ReportSettingsError);
        AddScriptableObjectInRuntime(settings);
        foreach (var part in settings.SettingsParts)
            AddScriptableObjectInRuntime((BaseScriptableObject)part);
    }

    static void ReportSettingsError(string message, Exception? exception)
    {
        if (exception is null)
            Log.Error(message);
        else
            Log.Exception(exception, message);
    }

    /// <summary>Registers a data container. If another container has the same id, it is replaced.</summary>
    public void AddScriptableObjectInRuntime(BaseScriptableObject scriptableObject) =>
        dictionary[scriptableObject.UniqueID] = scriptableObject;

    /// <summary>Returns the only data container of a type. It is created on first use.</summary>
    public T GetScriptable<T>() where T : BaseScriptableObject => (T)GetScriptable(typeof(T));

    /// <summary>Returns the only data container of a type. It is created on first use.</summary>
    public BaseScriptableObject GetScriptable(Type type)
    {
        if (dictionary.TryGetValue(type.Name, out var existing))
            return existing;

        var container = (BaseScriptableObject)Activator.CreateInstance(type)!;
        container.UniqueID = type.Name;
        AddScriptableObjectInRuntime(container);
        return container;
    }

    /// <summary>All containers for the current state of the game that have been created so far. A restart of the game resets them.</summary>
    public IEnumerable<IRuntimeScriptable> RuntimeContainers => dictionary.Values.OfType<IRuntimeScriptable>();

    /// <summary>Returns the data container with an id, or null if there is none.</summary>
    /// <param name="ignoreError">If false, a missing container is logged as an error.</param>
    public BaseScriptableObject? GetScriptable(string uniqueID, bool ignoreError = false)
    {
        var container = dictionary.GetValueOrDefault(uniqueID);
        if (container is null && !ignoreError)
            VtrLogger.LogException(uniqueID == "" ? "Missing scriptable reference." : $"Addressable scriptable {uniqueID} not found.");
        return container;
    }
}
