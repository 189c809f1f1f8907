namespace Vantor.Tutorial;

public class PageEventState : InstantTutorialState
{
    public string targetPage = "";

    protected override void RunCommand() => Send(new TriggerChangePage(targetPage));
}
