namespace Vantor.Tutorial;

/// <summary>Lets the next celebration of net worth open while the lesson runs.</summary>
public class NetworthTutorialState : CommandTutorialState
{
    public bool ignoreTutorial = true;

    protected override void Command()
    {
        if (ignoreTutorial)
            Send(new TriggerNetworthIgnoreTutorial());
    }
}
