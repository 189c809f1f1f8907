namespace Vantor.App;

/// <summary>Opens a page, or shows it in a certain state, for <c>./play --page NAME</c>. Needed for pages that can't be opened by their name alone.</summary>
/// <param name="OpenPage">Opens the page from the player's city. Null if the page opens by itself when the player enters the city.</param>
public sealed record PageRoute(string Name, Func<Task>? OpenPage = null)
{
    /// <summary>Changes the player's record on the server before the player enters the city.</summary>
    public Action<PlayerData>? PrepareTestPlayer { get; init; }

    /// <summary>The number of days since the player started to play. The command line can set another number.</summary>
    public double DaysSinceTestPlayerJoined { get; init; }

    /// <summary>Opens a page with a single action. Returns a completed task, because <see cref="OpenPage"/> must return a task.</summary>
    public static Task OpenPageWithAction(Action action)
    {
        action();
        return Task.CompletedTask;
    }

    /// <summary>Returns an object without which a page can't be opened. Throws <see cref="PlayerNotReadyException"/> if the object is null.</summary>
    public static T GetOrThrowIfNull<T>(T? requiredObject) where T : class => requiredObject ?? throw new PlayerNotReadyException();
}

/// <summary>Thrown when a page can't be opened because the player hasn't progressed far enough.</summary>
public sealed class PlayerNotReadyException : Exception;

/// <summary>Describes how <c>./play --page NAME</c> opens the pages of a feature. All implementations are found automatically.</summary>
public interface IPageRoutes
{
    IEnumerable<PageRoute> Routes { get; }

    /// <summary>Prevents the feature's own popups from covering the opened page. Does nothing by default, because most features have no such popups.</summary>
    void PreventPopupsCoveringPage() { }
}
