namespace Vantor.UI;

/// <summary>One page or popup that may open by itself.</summary>
/// <param name="priority">The lowest opens first.</param>
/// <param name="pagesQueueCanRun">Where it may open, besides where all may.</param>
/// <param name="ignoreTutorial">Also while a stage of the tutorial runs.</param>
public record QueuedPageData(
    string page, bool isPopup, int priority, IReadOnlyList<string> pagesQueueCanRun, bool ignoreTutorial = false);
