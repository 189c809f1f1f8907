namespace Vantor.App;

/// <summary>The steps to a page, or to a state of a page, that the city can't open by name. <c>./play --page NAME</c> follows them.</summary>
/// <param name="OpenPage">Follows the steps, starting in the player's city. They may take any
/// time. Null for a page that opens by itself once a prepared player is in the city.</param>
public sealed record PageRoute(string Name, Func<Task>? OpenPage = null)
{
    /// <summary>Changes the player's record on the server before the player enters the city.</summary>
    public Action<PlayerData>? PreparePlayer { get; init; }

    /// <summary>How many days ago the player started to play, unless the command line sets it.</summary>
    public double DaysPlayed { get; init; }

    /// <summary>Runs an action and returns a completed task, for routes with a single step.</summary>
    public static Task RunStep(Action action)
    {
        action();
        return Task.CompletedTask;
    }

    /// <summary>Returns an object that the route needs, or throws <see cref="PlayerNotReadyException"/> if the player doesn't have it yet.</summary>
    public static T Require<T>(T? requiredObject) where T : class => requiredObject ?? throw new PlayerNotReadyException();
}

/// <summary>Thrown when the player hasn't progressed far enough for a route.</summary>
public sealed class PlayerNotReadyException : Exception;

/// <summary>The page routes of a feature. All implementations are found automatically.</summary>
public interface IPageRoutes
{
    IEnumerable<PageRoute> Routes { get; }

    /// <summary>Prevents popups and effects that would cover the page.</summary>
    void PreventPopups() { }
}
