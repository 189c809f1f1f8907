namespace Vantor.UI;

/// <summary>Provides a method that adds a certain page to the page queue. Used as the click action of a button.</summary>
public class DoTriggerQueuedUIPage : Component
{
    public string targetPage = "";
    public bool canAccumulate;
    public bool ignoreTutorial;

    public void DispatchEvent() =>
        Send(new TriggerQueuedUIPage(targetPage, canAccumulate, ignoreTutorial));
}
