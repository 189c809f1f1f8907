namespace Vantor.App;

/// <summary>The steps to a page, or to a state of a page, that the city can't open by name. <c>./play --page NAME</c> follows them.</summary> <param
/// name="Go">The steps, starting in the player's city. They may wait as long as they like. Null for a page that opens by itself once a prepared player is in
/// the city.</param>
public sealed record PageWay(string Name, Func<Task>? Go = null)
{
    /// <summary>Changes the player's record on the server before the player enters the city.</summary>
    public Action<PlayerData>? Prepare { get; init; }

    /// <summary>How many days ago the player started to play, unless the command line sets it.</summary>
    public double Days { get; init; }

    /// <summary>Runs a single action as all the steps of a route.</summary>
    public static Task Do(Action step)
    {
        step();
        return Task.CompletedTask;
    }

    /// <summary>Returns an object that the route needs, or throws <see cref="TooEarly"/> if the player doesn't have it yet.</summary>
    public static T Need<T>(T? thing) where T : class => thing ?? throw new TooEarly();
}

/// <summary>Thrown when the player hasn't progressed far enough for a route.</summary>
public sealed class TooEarly : Exception;

/// <summary>The page routes of a feature. All implementations are found automatically.</summary>
public interface IPageWays
{
    IEnumerable<PageWay> Ways { get; }

    /// <summary>Prevents popups and effects that would cover the page.</summary>
    void Settle() { }
}
