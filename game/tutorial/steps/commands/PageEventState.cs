namespace Vantor.Tutorial;

public class PageEventState : CommandTutorialState
{
    public string targetPage = "";

    protected override void Command() => Send(new TriggerChangePage(targetPage));
}
