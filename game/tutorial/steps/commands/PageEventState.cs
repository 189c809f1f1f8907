namespace Vantor.Tutorial;

/// <summary>A tutorial step that opens a page.</summary>
public class PageEventState : ImmediatelyEndingTutorialState
{
    public string targetPage = "";

    protected override void RunCommand() => Send(new TriggerChangePage(targetPage));
}
