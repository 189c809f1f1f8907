namespace Vantor.RuntimeData;

/// <summary>Holds the scenes that are on their way.</summary>
public class RuntimeSceneLoadingScriptable : RuntimeScriptable<SceneLoadingData>;

/// <summary>The scenes that are on their way, by name; those that have arrived stay listed until they are unloaded.</summary>
public class SceneLoadingData
{
    readonly Dictionary<string, SceneLoad> sceneOperations = [];

    public bool TryGetSceneOperationData(string sceneName, out SceneLoad? operation) => sceneOperations.TryGetValue(sceneName, out operation);

    /// <summary>A new load of a scene takes the place of an earlier one.</summary>
    public void AddSceneOperation(SceneLoad operation) => sceneOperations[operation.Name] = operation;

    public void RemoveSceneOperation(string sceneName) => sceneOperations.Remove(sceneName);
}
