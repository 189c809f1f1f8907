namespace Vantor;

/// <summary>The short way to the one container of a kind.</summary>
public static class Containers
{
    public static T Get<T>() where T : BaseScriptableObject => ScriptableObjectsLocatorManager.Instance.GetScriptable<T>();
}
