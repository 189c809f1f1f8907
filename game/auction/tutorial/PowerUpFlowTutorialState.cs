namespace Vantor.Tutorial;

/// <summary>Points at a help for as long as the unit is for sale.</summary>
public class PowerUpFlowTutorialState : ObjectEffectTutorialState
{
    readonly Listeners listeners = new();

    /// <summary>The step that follows when the hammer fell first.</summary>
    public string nextStepCaseDontUseThePowerUp = "";

    public override void Enter()
    {
        listeners.Add<OnAuctionClosed>(_ => End(TriggerNextStateType.Automatic, nextStepCaseDontUseThePowerUp));
        base.Enter();
    }

    public override void Exit()
    {
        listeners.RemoveAll();
        base.Exit();
    }
}
