namespace Vantor.UI;

/// <summary>One page or popup that may open by itself.</summary>
/// <param name="priority">The lowest opens first.</param>
/// <param name="pagesQueueCanRun">Where it may open, besides where all may.</param>
/// <param name="ignoreTutorial">Also while a stage of the tutorial runs.</param>
public record QueuedPageData(
    string page, bool isPopup, int priority, IReadOnlyList<string> pagesQueueCanRun, bool ignoreTutorial = false)
{
    /// <summary>What the player has earned, or has to know, comes before this priority; news, offers and questions have it, or a higher one.</summary>
    public const int Unasked = 50;

    /// <summary>From here on come seasons and leagues, which have gone on without the player.</summary>
    public const int News = 33;

    public bool IsUnasked => priority >= Unasked;

    public bool IsNews => priority >= News;

    /// <summary>What the player was owed comes first among the news; the rest is as good on another day.</summary>
    public bool CanWait => priority > News;

    /// <summary>What became of a season or a league without the player.</summary>
    public bool IsOutcome => IsNews && !IsUnasked;
}
