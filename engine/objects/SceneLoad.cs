namespace Engine;

/// <summary>A scene on its way: how far it is, and how it ended.</summary>
public sealed class SceneLoad(string name)
{
    readonly TaskCompletionSource<Scene?> end = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public string Name { get; } = name;

    /// <summary>0 to 0.9 while building, 1 when the scene stands.</summary>
    public float Progress { get; internal set; }

    /// <summary>Clear it to keep a built scene waiting at 0.9 until it is set again.</summary>
    public bool MayActivate { get; set; } = true;

    public bool IsDone => end.Task.IsCompleted;
    public Exception? Failure { get; private set; }

    /// <summary>Ends with the scene, or with null when it failed.</summary>
    public Task<Scene?> Task => end.Task;

    internal void Finish(Scene scene)
    {
        Progress = 1;
        end.TrySetResult(scene);
    }

    internal void Fail(Exception failure)
    {
        Failure = failure;
        Log.Exception(failure, $"scene \"{Name}\"");
        end.TrySetResult(null);
    }
}
