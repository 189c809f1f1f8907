namespace Vantor.RuntimeData;

/// <summary>Holds the scenes that are being loaded.</summary>
public class RuntimeSceneLoadingScriptable : RuntimeScriptable<SceneLoadingData>;

/// <summary>The scenes that are being loaded, by name. Loaded scenes stay in the list until they are unloaded.</summary>
public class SceneLoadingData
{
    readonly Dictionary<string, SceneLoadOperation> sceneOperations = [];

    public bool TryGetSceneOperationData(string sceneName, out SceneLoadOperation? operation) => sceneOperations.TryGetValue(sceneName, out operation);

    /// <summary>Adds a scene that is being loaded. It replaces an earlier entry for the same scene.</summary>
    public void AddSceneOperation(SceneLoadOperation operation) => sceneOperations[operation.SceneName] = operation;

    public void RemoveSceneOperation(string sceneName) => sceneOperations.Remove(sceneName);
}
