namespace Vantor.Tutorial;

/// <summary>Adds a page to the queue of pages that open automatically, or removes it.</summary>
public class QueuedPageEventState : CommandTutorialState
{
    public string targetPage = "";
    public bool cancel, canAccumulate, ignoreTutorial;

    protected override void Command()
    {
        if (cancel)
            Send(new TriggerCancelQueuedUIPage(targetPage));
        else
            Send(new TriggerQueuedUIPage(targetPage, canAccumulate, ignoreTutorial));
    }
}
