namespace Vantor.Tutorial;

/// <summary>A tutorial step that allows the game to celebrate the next net-worth level although a tutorial is running.</summary>
public class NetworthTutorialState : ImmediatelyEndingTutorialState
{
    public bool ignoreTutorial = true;

    protected override void RunCommand()
    {
        if (ignoreTutorial)
            Send(new TriggerNetworthIgnoreTutorial());
    }
}
