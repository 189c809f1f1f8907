using static Vantor.UI.UILoadingScreen;

namespace Vantor.Events;

/// <summary>Base class of the events that load or unload a scene.</summary>
/// <param name="changeScenes">If false, the city stays in memory: unloading only hides it, and loading shows it again. Has no effect on other scenes.</param>
public abstract record TriggerSceneBase(
    string sceneName, LoadingScreenType loadingScreenType = LoadingScreenType.FULL_SCREEN, bool changeScenes = true) : GameEvent
{
    readonly TaskCompletionSource<bool> taskCompleteSceneOperation = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public event Action? OnCompleteOperation;

    /// <summary>Completes with true once the scene has been loaded or unloaded, and with false if that failed.</summary>
    public Task<bool> Task => taskCompleteSceneOperation.Task;

    /// <summary>Marks the task of this event as completed. Called by the system that has loaded or unloaded the scene.</summary>
    public void TriggerOnCompleteOperation(bool succeeded = true)
    {
        if (taskCompleteSceneOperation.TrySetResult(succeeded))
            OnCompleteOperation?.Invoke();
    }
}

/// <param name="isFirstLoad">True for the scene that is opened at the end of the start-up.</param>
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

/// <summary>Sent when the city is shown again after it was kept in the background.</summary>
public record OnReactivatedCityBuilding : GameEvent;

public record TriggerLoadObjCity(string cityObjectId) : GameEvent;

/// <summary>Whether a scene replaces the loaded scenes or is added to them.</summary>
public enum LoadSceneMode
{
    Single = 0,
    Additive = 1,
}
