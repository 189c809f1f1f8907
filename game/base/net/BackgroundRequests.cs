namespace Vantor.Web;

/// <summary>Marks requests that the game sends on its own. They show no loading screen, and their failures show no error.</summary>
public sealed class BackgroundRequests
{
    public bool IsActive { get; private set; }

    /// <summary>Runs a task and marks the requests that it sends before its first await.</summary>
    public static T Run<T>(Func<T> work) where T : Task
    {
        var requests = World.Current.GetSingleton<BackgroundRequests>();
        requests.IsActive = true;
        try
        {
            return work();
        }
        finally
        {
            requests.IsActive = false;
        }
    }
}
