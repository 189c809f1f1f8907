namespace Vantor.UI;

/// <summary>One page or popup that may open by itself.</summary>
/// <param name="priority">The lowest opens first.</param>
/// <param name="pagesQueueCanRun">Where it may open, besides where all may.</param>
/// <param name="ignoreTutorial">Also while a stage of the tutorial runs.</param>
/// <param name="canAccumulate">It shows another thing each time.</param>
public record QueuedPageData(
    string page, bool isPopup, int priority, IReadOnlyList<string> pagesQueueCanRun, bool ignoreTutorial = false, QueueKind kind = QueueKind.Due, bool canAccumulate = false)
{
    public bool IsUnasked => kind == QueueKind.Unasked;

    public bool IsNews => kind != QueueKind.Due;

    /// <summary>What became of a season or a league without the player.</summary>
    public bool IsOutcome => kind is QueueKind.Owed or QueueKind.Outcome;
}
