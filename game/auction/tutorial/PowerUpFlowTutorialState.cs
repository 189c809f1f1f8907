namespace Vantor.Tutorial;

/// <summary>Points at a power-up until the unit is sold.</summary>
public class PowerUpFlowTutorialState : ObjectEffectTutorialState
{
    readonly Listeners listeners = new();

    /// <summary>The step that follows if the unit is sold before the power-up was used.</summary>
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
