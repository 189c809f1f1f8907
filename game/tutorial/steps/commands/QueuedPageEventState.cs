namespace Vantor.Tutorial;

/// <summary>A tutorial step that adds a page to the queue of pages that open automatically, or removes it from there.</summary>
public class QueuedPageEventState : ImmediatelyEndingTutorialState
{
    public string targetPage = "";
    public bool cancel, canAccumulate, ignoreTutorial;

    protected override void RunCommand()
    {
        if (cancel)
            Send(new TriggerCancelQueuedUIPage(targetPage));
        else
            Send(new TriggerQueuedUIPage(targetPage, canAccumulate, ignoreTutorial));
    }
}
