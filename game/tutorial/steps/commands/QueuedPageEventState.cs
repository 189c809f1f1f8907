namespace Vantor.Tutorial;

/// <summary>A tutorial step that adds a page to the queue of pages that open automatically, or removes it from there.</summary>
public class QueuedPageEventState : ImmediatelyEndingTutorialState
{
    public string targetPage = "";

    /// <summary>True to remove the page from the queue, false to add it.</summary>
    public bool cancel;

    /// <summary>Passed to <see cref="TriggerQueuedUIPage"/>.</summary>
    public bool canAccumulate, ignoreTutorial;

    protected override void RunCommand()
    {
        if (cancel)
            Send(new TriggerCancelQueuedUIPage(targetPage));
        else
            Send(new TriggerQueuedUIPage(targetPage, canAccumulate, ignoreTutorial));
    }
}
