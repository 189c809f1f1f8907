using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

/// <summary>Shows effects on a target until the player has done what the step asks for.</summary>
public class ObjectEffectTutorialState : TutorialStateBase, ISetTargetReference
{
    /// <summary>Seconds after which the stage returns to its first open step, if the player has gone elsewhere.</summary>
    const float Astray = 1.5f;

    /// <summary>Seconds to wait after the language has changed, until all pages are built again.</summary>
    const float Rebuilding = 0.5f;

    TriggerObjectEffect? triggerObjectEffect;

    /// <summary>False to end the step at once. Its effects stay until they end by themselves, or with the stage.</summary>
    public bool waitEffectEnd = true;
    public TargetObjectsSettings targetObjectsSettings = new();

    /// <summary>True to end only this step if its target is missing, false to complete the whole stage.</summary>
    public bool isOptional;

    /// <summary>
    /// Returns whether the target should be visible now. While it returns false, no effects are shown, and the stage soon returns to its first open step.
    /// </summary>
    public Func<bool>? isDue;

    bool hasShown;

    /// <summary>True if the step has ended and its target never appeared.</summary>
    public bool HasMissed => tutorialStateExecution == TutorialStateExecution.End && !hasShown;

    public void SetTargetReference(TargetReferenceTutorial reference) => targetObjectsSettings.Take([.. reference.targets]);

    public override void Enter()
    {
        base.Enter();
        hasShown = isDone?.Invoke() == true;
        if (hasShown)
            return;
        if (waitEffectEnd)
        {
            StartRoutine(Present());
            return;
        }
        tutorialStage.Borrow(targetObjectsSettings, () => EventManager.InstanceOrNone?.DispatchEvent(new TriggerRemoveObjectEffect(targetObjectsSettings)));
        new TriggerObjectEffect(targetObjectsSettings).DispatchEvent();
        End(TriggerNextStateType.Automatic);
    }

    IEnumerator Present()
    {
        var time = tutorialController.World.Time;
        while (true)
        {
            for (var since = time.Now; isDue?.Invoke() == false;)
            {
                yield return null;
                // the player hasn't gone elsewhere while a loading screen is shown
                if (WaitRequirementScreen.IsCovered)
                    since = time.Now;
                if (time.Now - since > Astray && tutorialStage.Restart())
                    yield break;
            }
            var effect = triggerObjectEffect = new TriggerObjectEffect(targetObjectsSettings, OnEffectEnd);
            effect.DispatchEvent();
            var language = StringTables.Language;
            for (var since = time.Now; isDue?.Invoke() != false && language == StringTables.Language;)
            {
                yield return null;
                hasShown |= effect.isShown;
                // the target isn't missing while a loading screen is shown
                if (!effect.isShown && WaitRequirementScreen.IsCovered)
                    since = time.Now;
                if (effect.isShown || time.Now - since <= Patience)
                    continue;
                if (isOptional)
                    End(TriggerNextStateType.Automatic);
                else
                    tutorialStage.Complete();
                yield break;
            }
            Hide();
            if (language != StringTables.Language)
                yield return new WaitSeconds(Rebuilding);
        }
    }

    protected virtual void OnEffectEnd()
    {
        if (triggerObjectEffect is not null)
            End(TriggerNextStateType.Automatic);
    }

    void Hide()
    {
        var effect = triggerObjectEffect;
        triggerObjectEffect = null;
        if (effect is { effectIsEnded: false } && EventManager.InstanceOrNone is not null)
            effect.ReleaseEffect();
    }

    public override void Exit()
    {
        base.Exit();
        Hide();
    }
}
