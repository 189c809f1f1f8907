namespace Vantor;

/// <summary>Knows every data container by its id.</summary>
public class ScriptableObjectsLocatorManager : Singleton<ScriptableObjectsLocatorManager>
{
    readonly Dictionary<string, BaseScriptableObject> dictionary = [];

    /// <summary>All settings are known from the start, so that each can take what the server sends.</summary>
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

    /// <summary>Registers a container, in place of one that has its id.</summary>
    public void AddScriptableObjectInRuntime(BaseScriptableObject scriptableObject) =>
        dictionary[scriptableObject.UniqueID] = scriptableObject;

    /// <summary>The one container of its kind; it is made when somebody first asks for it.</summary>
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

    /// <summary>All run-time containers that somebody has asked for: what a reset makes fresh.</summary>
    public IEnumerable<IRuntimeScriptable> RuntimeContainers => dictionary.Values.OfType<IRuntimeScriptable>();

    public BaseScriptableObject? GetScriptable(string uniqueID, bool ignoreError = false)
    {
        if (!dictionary.TryGetValue(uniqueID, out var container) && !ignoreError)
            VtrLogger.LogException(uniqueID == "" ? "Missing scriptable reference." : $"Addressable scriptable {uniqueID} not found.");
        return container;
    }
}
