namespace Vantor.UI;

/// <summary>A page or popup that can open by itself.</summary>
/// <param name="priority">The page with the lowest number opens first.</param>
/// <param name="pagesQueueCanRun">Names of the pages over which it may open, in addition to <see cref="PageQueue.pagesQueueCanRun"/>.</param>
/// <param name="ignoreTutorial">True if the page opens even while a tutorial stage is running.</param>
/// <param name="canAccumulate">True if the page can be in the queue several times, because it shows something else each time.</param>
public record QueuedPageData(
    string page, bool isPopup, int priority, IReadOnlyList<string> pagesQueueCanRun,
    bool ignoreTutorial = false, QueuedPageKind kind = QueuedPageKind.Important, bool canAccumulate = false)
{
    public bool IsUnsolicited => kind == QueuedPageKind.Unsolicited;

    public bool CanWait => kind != QueuedPageKind.Important;

    /// <summary>True for rewards and results of past seasons and leagues, and for the announcement of a new season.</summary>
    public bool IsAboutSeason => kind is QueuedPageKind.MissedRewards or QueuedPageKind.MissedResults;
}
