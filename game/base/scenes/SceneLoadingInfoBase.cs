namespace Vantor.SceneLoading;

/// <summary>One thing that the player waits for.</summary>
public abstract class SceneLoadingInfoBase
{
    public abstract bool IsLoaded();

    public abstract string GetDescription();

    /// <summary>0 to 1.</summary>
    public abstract float GetProgressBarValue();
}

/// <summary>A scene that is loaded.</summary>
public sealed class LoadingInfoScene(string sceneName, RuntimeSceneLoadingScriptable sceneLoadingScriptable) : SceneLoadingInfoBase
{
    const string LOADING_LOCALIZATION = "loading";

    // what a scene has reached when only its start is missing
    const float BuiltProgress = 0.9f;

    readonly string description = StringTables.Get(Texts.Base, LOADING_LOCALIZATION) + "...";

    Engine.SceneLoad? Operation => sceneLoadingScriptable.Data.TryGetSceneOperationData(sceneName, out var operation) ? operation : null;

    // one that has failed is nothing to wait for either
    public override bool IsLoaded() => Operation?.IsDone ?? false;

    public override string GetDescription() => description;

    public override float GetProgressBarValue() => Math.Min(1, (Operation?.Progress ?? 0) / BuiltProgress);
}
