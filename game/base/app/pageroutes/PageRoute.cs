namespace Vantor.App;

/// <summary>Opens a page, or shows it in a certain state, for <c>./play --page NAME</c>. Needed for pages that can't be opened by their name alone.</summary>
/// <param name="OpenPage">Opens the page from the player's city. Null if the page opens by itself when the player enters the city.</param>
public sealed record PageRoute(string Name, Func<Task>? OpenPage = null)
{
    /// <summary>Changes the player's record on the server before the player enters the city.</summary>
    public Action<PlayerData>? PrepareTestPlayer { get; init; }

    /// <summary>The number of days since the player started to play. The command line can set another number.</summary>
    public double DaysSinceTestPlayerJoined { get; init; }

    /// <summary>Runs an action and returns a completed task, for routes with a single step.</summary>
    public static Task RunSingleStepRoute(Action action)
    {
        action();
        return Task.CompletedTask;
    }

    /// <summary>Returns an object that the route needs, or throws <see cref="PlayerNotReadyException"/> if the player doesn't have it yet.</summary>
    public static T RequireObjectForRoute<T>(T? requiredObject) where T : class => requiredObject ?? throw new PlayerNotReadyException();
}

/// <summary>Thrown when the player hasn't progressed far enough to open the page of a route.</summary>
public sealed class PlayerNotReadyException : Exception;

/// <summary>The page routes of a feature. All implementations are found automatically.</summary>
public interface IPageRoutes
{
    IEnumerable<PageRoute> Routes { get; }

    /// <summary>Prevents popups and effects that would cover the page.</summary>
    void PreventPopupsCoveringPage() { }
}
