namespace Vantor.UI;

/// <summary>What the game knows of a page or popup before it is built.</summary>
/// <param name="Name">Opens it, such as "IN_BUY_LOT".</param>
/// <param name="Build">Builds it, hidden, on the canvas that it is given. The page opens on its name even if nobody says so there.</param>
public sealed record PagePlan(string Name, Func<SceneObject, UIBasePage> Build)
{
    /// <summary>The scene over which it lies.</summary>
    public string Scene { get; init; } = GameScenes.City;

    /// <summary>Opens over whatever page is shown; one of the town also over every other scene.</summary>
    public bool IsPopup { get; init; }

    /// <summary>Level and balances stay in view, since the player pays or gains something there.</summary>
    public bool KeepsTopBar { get; init; }

    /// <summary>It covers the town, and its title or first row lies where toasts come in: they wait until the player is done with it.</summary>
    public bool IsFull { get; init; }

    /// <summary>It has to hear events before it opens, and is built with its own scene. All others are built when they first open.</summary>
    public bool HearsEvents { get; init; }

    /// <summary>Lets it open by itself (<see cref="TriggerQueuedUIPage"/>): its kind says when, and of those that wait the lowest number comes first. None for pages that are only opened by the player.</summary>
    public (QueueKind Kind, int Priority)? Queue { get; init; }
}
