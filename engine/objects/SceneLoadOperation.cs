namespace Engine;

/// <summary>The loading of a scene, with its progress and its result.</summary>
public sealed class SceneLoadOperation(string name)
{
    internal const float ProgressWhenBuilt = 0.9f;
    const float ProgressPerPart = 0.1f;

    readonly TaskCompletionSource<Scene?> completion = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public string SceneName { get; } = name;

    /// <summary>From 0 to 0.9 while the scene is built; 1 once it is loaded.</summary>
    public float Progress { get; internal set; }

    /// <summary>False to keep the scene hidden after it is built. <see cref="Progress"/> then stays at 0.9 until this property becomes true.</summary>
    public bool IsActivationAllowed { get; set; } = true;

    public bool IsDone => completion.Task.IsCompleted;
    public Exception? Failure { get; private set; }

    /// <summary>A task that completes when the scene is loaded. Its result is the scene, or null if loading has failed.</summary>
    public Task<Scene?> Task => completion.Task;

    /// <summary>Increases <see cref="Progress"/> by a fixed amount, because the total number of parts isn't known.</summary>
    internal void CountBuiltPart() => Progress = Math.Min(ProgressWhenBuilt, Progress + ProgressPerPart);

    internal void Complete(Scene scene)
    {
        Progress = 1;
        completion.TrySetResult(scene);
    }

    internal void Fail(Exception failure)
    {
        Failure = failure;
        Log.Exception(failure, $"scene \"{SceneName}\"");
        completion.TrySetResult(null);
    }
}
