namespace Vantor;

/// <summary>Gives access to data containers of which there is only one.</summary>
public static class DataContainers
{
    public static T Get<T>() where T : BaseScriptableObject => ScriptableObjectsLocatorManager.Instance.GetScriptable<T>();
}
