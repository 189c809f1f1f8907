namespace Vantor;

/// <summary>Returns data containers by their type. For types that have only one container.</summary>
public static class DataContainers
{
    public static T Get<T>() where T : BaseScriptableObject => ScriptableObjectsLocatorManager.Instance.GetScriptable<T>();
}
