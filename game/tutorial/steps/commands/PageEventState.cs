namespace Vantor.Tutorial;

public class PageEventState : CommandTutorialState
{
    public string targetPage = "";

    protected override void RunCommand() => Send(new TriggerChangePage(targetPage));
}
