namespace Vantor.Tutorial;

/// <summary>Puts a page into the queue of those that open by themselves, or takes it out.</summary>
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
