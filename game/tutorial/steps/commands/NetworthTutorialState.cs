namespace Vantor.Tutorial;

/// <summary>Allows the next net worth celebration to open although the tutorial is running.</summary>
public class NetworthTutorialState : CommandTutorialState
{
    public bool ignoreTutorial = true;

    protected override void Command()
    {
        if (ignoreTutorial)
            Send(new TriggerNetworthIgnoreTutorial());
    }
}
