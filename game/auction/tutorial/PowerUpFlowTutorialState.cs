namespace Vantor.Tutorial;

/// <summary>The tutorial step that points at a power-up until the player uses it or the storage unit is sold.</summary>
public class PowerUpFlowTutorialState : ObjectEffectTutorialState
{
    readonly Listeners listeners = new();

    /// <summary>The name of the step that follows if the storage unit is sold before the player has used the power-up.</summary>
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
