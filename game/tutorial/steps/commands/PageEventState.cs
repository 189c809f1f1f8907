namespace Vantor.Tutorial;

public class PageEventState : ImmediatelyEndingTutorialState
{
    public string targetPage = "";

    protected override void RunCommand() => Send(new TriggerChangePage(targetPage));
}
