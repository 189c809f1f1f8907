namespace Vantor.App;

/// <summary>The way to a page, or to a state of one, that the city doesn't open by its name: <c>./play --page NAME</c> goes it.</summary>
/// <param name="Go">Its steps, from the player's city on. Waiting costs nothing: nobody watches. None for what opens by itself once a prepared player is home.</param>
public sealed record PageWay(string Name, Func<Task>? Go = null)
{
    /// <summary>Changes the player on his server before he comes home.</summary>
    public Action<PlayerData>? Prepare { get; init; }

    /// <summary>How many days ago he began, unless the command line says so.</summary>
    public double Days { get; init; }

    /// <summary>A way of one step.</summary>
    public static Task Do(Action step)
    {
        step();
        return Task.CompletedTask;
    }

    /// <summary>Something of the player's that the way leads over; for who hasn't got it yet, the way ends here.</summary>
    public static T Need<T>(T? thing) where T : class => thing ?? throw new TooEarly();
}

/// <summary>The player hasn't come far enough to go a way.</summary>
public sealed class TooEarly : Exception;

/// <summary>The ways that a feature knows. It lies with the feature, and is found by itself.</summary>
public interface IPageWays
{
    IEnumerable<PageWay> Ways { get; }

    /// <summary>Keeps away what would lay itself over the pages that are looked at.</summary>
    void Settle() { }
}
