namespace Vantor.UI;

/// <summary>Describes a page or popup, so that it can be created later.</summary>
/// <param name="Name">Name by which the page is opened, such as "IN_BUY_LOT".</param>
/// <param name="Build">Creates the page on the given canvas, hidden. It doesn't need to add the name to <see cref="UIBasePage.showOn"/>.</param>
public sealed record PageDefinition(string Name, Func<SceneObject, UIBasePage> Build)
{
    /// <summary>The scene in which the page opens.</summary>
    public string SceneName { get; init; } = GameSceneNames.City;

    /// <summary>True if this page is a popup, which opens on top of the current page. Popups of the city can also be opened in all other scenes.</summary>
    public bool IsPopup { get; init; }

    /// <summary>True if the top bar with the player's level and money stays visible.</summary>
    public bool KeepsTopBar { get; init; }

    /// <summary>True if the page covers the whole city. Toasts wait until it is closed, because they would cover its title.</summary>
    public bool CoversCity { get; init; }

    /// <summary>True if the page is created together with its scene, because it must receive events before it opens.
    /// Other pages are created when they are first opened.</summary>
    public bool IsCreatedInAdvance { get; init; }

    /// <summary>For pages that can open by themselves, see <see cref="TriggerQueuedUIPage"/>. The kind decides when the page may open.
    /// If several pages are waiting, the one with the lowest priority number opens first. Null for pages that only the player opens.</summary>
    public (QueuedPageKind Kind, int Priority)? QueueSettings { get; init; }
}
