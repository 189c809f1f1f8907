using static Vantor.UI.UILoadingScreen;

namespace Vantor.Events;

/// <summary>Base of the scene commands; it is never sent itself.</summary>
/// <param name="changeScenes">The player goes from one scene to another, behind an overlay.</param>
public abstract record TriggerSceneBase(
    string sceneName, LoadingScreenType loadingScreenType = LoadingScreenType.FULL_SCREEN, bool changeScenes = true) : GameEvent
{
    readonly TaskCompletionSource<bool> taskCompleteSceneOperation = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public event Action? OnCompleteOperation;

    /// <summary>Ends with true once the scene has been loaded or unloaded, with false when that failed.</summary>
    public Task<bool> Task => taskCompleteSceneOperation.Task;

    /// <summary>Called by the one who carried the command out.</summary>
    public void TriggerOnCompleteOperation(bool succeeded = true)
    {
        if (taskCompleteSceneOperation.TrySetResult(succeeded))
            OnCompleteOperation?.Invoke();
    }
}

/// <param name="isFirstLoad">The scene that start-up leads to.</param>
public record TriggerLoadScene(
    string sceneName,
    LoadSceneMode loadSceneMode,
    bool isFirstLoad,
    LoadingScreenType loadingScreenType = LoadingScreenType.FULL_SCREEN,
    bool changeScenes = true,
    bool tetrahedralizeLights = true,
    bool enableLoadingView = false) : TriggerSceneBase(sceneName, loadingScreenType, changeScenes);

public record TriggerUnloadScene(
    string sceneName, LoadingScreenType loadingScreenType = LoadingScreenType.FULL_SCREEN, bool changeScenes = true)
    : TriggerSceneBase(sceneName, loadingScreenType, changeScenes);

public record OnSceneLoaded(string sceneName, bool isFirstLoad) : GameEvent;

public record OnSceneUnloaded(string sceneName) : GameEvent;

/// <summary>The city was kept in the background and is shown again.</summary>
public record OnReactivatedCityBuilding : GameEvent;

public record TriggerLoadObjCity(string cityObjectId) : GameEvent;

/// <summary>Whether a scene replaces those that stand or comes beside them.</summary>
public enum LoadSceneMode
{
    Single = 0,
    Additive = 1,
}
