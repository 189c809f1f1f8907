namespace Vantor.SceneLoading;

/// <summary>A loading operation whose progress is shown while the player waits.</summary>
public abstract class SceneLoadingInfoBase
{
    /// <summary>Returns whether the operation has ended. Called in each frame until this is true.</summary>
    public abstract bool IsLoaded();

    /// <summary>Returns the text that is shown during the operation. Called in each frame.</summary>
    public abstract string GetDescription();

    /// <summary>Returns the progress, from 0 to 1. Called in each frame.</summary>
    public abstract float GetProgressBarValue();
}

/// <summary>A scene that is being loaded while the player waits.</summary>
public sealed class LoadingInfoScene(string sceneName, RuntimeSceneLoadingScriptable sceneLoadingScriptable) : SceneLoadingInfoBase
{
    const string LOADING_LOCALIZATION = "loading";

    // the progress of a scene that is loaded but hasn't started yet
    const float BuiltProgress = 0.9f;

    readonly string description = StringTables.Get(TextTables.Common, LOADING_LOCALIZATION) + "...";

    /// <summary>The running operation, or null if the scene isn't being loaded yet.</summary>
    Engine.SceneLoadOperation? Operation => sceneLoadingScriptable.Data.TryGetSceneOperationData(sceneName, out var operation) ? operation : null;

    // a scene that failed to load also counts as loaded, because waiting wouldn't help
    public override bool IsLoaded() => Operation?.IsDone ?? false;

    public override string GetDescription() => description;

    public override float GetProgressBarValue() => Math.Min(1, (Operation?.Progress ?? 0) / BuiltProgress);
}
