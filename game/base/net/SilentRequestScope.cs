namespace Vantor.Web;

/// <summary>Marks the requests that the game sends without an action of the player. They show no loading screen, and their failures show no error.</summary>
public sealed class SilentRequestScope
{
    public bool IsActive { get; private set; }

    /// <summary>Starts a task. The requests that it sends before its first await are marked as background requests.</summary>
    public static T Run<T>(Func<T> work) where T : Task
    {
        var requests = World.Current.GetSingleton<SilentRequestScope>();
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
