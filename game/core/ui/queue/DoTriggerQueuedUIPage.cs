namespace Vantor.UI;

/// <summary>Queues a page when a button calls it.</summary>
public class DoTriggerQueuedUIPage : Component
{
    public string targetPage = "";
    public bool canAccumulate;
    public bool ignoreTutorial;

    public void DispatchEvent() =>
        Send(new TriggerQueuedUIPage(targetPage, canAccumulate, ignoreTutorial));
}
