namespace Vantor.Web;

/// <summary>Marks the requests that the game sends without an action of the player. They show no loading screen, and their failures show no error.</summary>
public sealed class SilentRequestScope
{
    public bool IsActive { get; private set; }

    /// <summary>Starts a task. The requests that it sends before its first await are marked as background requests.</summary>
    public static T Run<T>(Func<T> work) where T : Task
    {
        // a request reads this flag when it is created
        var scope = World.Current.GetSingleton<SilentRequestScope>();
        scope.IsActive = true;
        try
        {
            return work();
        }
        finally
        {
            scope.IsActive = false;
        }
    }
}
