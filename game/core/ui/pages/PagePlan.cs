namespace Vantor.UI;

/// <summary>What the game knows of a page or popup before it is built.</summary>
/// <param name="Name">Opens it, such as "IN_BUY_LOT".</param>
/// <param name="Build">Builds it, hidden, on the canvas that it is given. The page opens on its name even if nobody says so there.</param>
public sealed record PagePlan(string Name, Func<SceneObject, UIBasePage> Build)
{
    /// <summary>The scene over which it lies.</summary>
    public string Scene { get; init; } = GameScenes.City;

    /// <summary>Further scenes over which it opens as well.</summary>
    public string[] OtherScenes { get; init; } = [];

    /// <summary>Opens in each building's room too.</summary>
    public bool OpensInRooms { get; init; }

    /// <summary>Opens over whatever page is shown.</summary>
    public bool IsPopup { get; init; }

    /// <summary>Level and balances stay in view, since the player pays or gains something there.</summary>
    public bool KeepsTopBar { get; init; }

    /// <summary>It covers the town, and its title or first row lies where toasts come in: they wait until the player is done with it.</summary>
    public bool IsFull { get; init; }

    /// <summary>It has to hear events before it opens, and is built with its scene. All others are built when they first open.</summary>
    public bool HearsEvents { get; init; }

    /// <summary>Lets it open by itself (<see cref="TriggerQueuedUIPage"/>): the lowest first, and those from <see cref="QueuedPageData.Unasked"/> on seldom. None for pages that are only opened by the player.</summary>
    public int? QueuePriority { get; init; }

    /// <summary>Where it may open by itself, besides the city's own page.</summary>
    public string[] QueuesOn { get; init; } = [];
}
