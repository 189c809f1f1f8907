namespace Vantor.Tutorial;

/// <summary>Points the player at something, until he has done what it is about.</summary>
public class ObjectEffectTutorialState : TutorialStateBase, ISetTargetReference
{
    /// <summary>What isn't there by then doesn't come.</summary>
    const float Patience = 5;

    TriggerObjectEffect? triggerObjectEffect;

    /// <summary>Else it is done at once, and the effects stay until their own end.</summary>
    public bool waitEffectEnd = true;
    public TargetObjectsSettings targetObjectsSettings = new();

    public void SetTargetReference(TargetReferenceTutorial reference) => targetObjectsSettings.Take([.. reference.targets]);

    public override void Enter()
    {
        base.Enter();
        var effect = triggerObjectEffect = new TriggerObjectEffect(targetObjectsSettings, waitEffectEnd ? OnEffectEnd : null);
        if (!waitEffectEnd)
            tutorialStage.Borrow(targetObjectsSettings, () => EventManager.InstanceOrNone?.DispatchEvent(new TriggerRemoveObjectEffect(targetObjectsSettings)));
        effect.DispatchEvent();
        if (waitEffectEnd)
            StartRoutine(WaitForTarget());
        else
            End(TriggerNextStateType.Automatic);
    }

    IEnumerator WaitForTarget()
    {
        for (var since = tutorialController.World.Time.Now; targetObjectsSettings.IsWaitingTarget;)
        {
            yield return null;
            if (tutorialController.World.Time.Now - since <= Patience)
                continue;
            tutorialStage.Complete();
            yield break;
        }
    }

    protected virtual void OnEffectEnd()
    {
        if (triggerObjectEffect is not null)
            End(TriggerNextStateType.Automatic);
    }

    public override void Exit()
    {
        var effect = triggerObjectEffect;
        triggerObjectEffect = null;
        base.Exit();
        if (waitEffectEnd && effect is { effectIsEnded: false } && EventManager.InstanceOrNone is not null)
            effect.ReleaseEffect();
    }
}
