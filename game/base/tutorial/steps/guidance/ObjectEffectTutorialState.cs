using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

/// <summary>Points the player at something, until he has done what it is about.</summary>
public class ObjectEffectTutorialState : TutorialStateBase, ISetTargetReference
{
    /// <summary>Who was elsewhere for so long has to find the way again.</summary>
    const float Astray = 1.5f;

    /// <summary>Another language has new pages. The old ones are gone after so many seconds.</summary>
    const float Rebuilding = 0.5f;

    TriggerObjectEffect? triggerObjectEffect;

    /// <summary>Else it is done at once, and the effects stay until their own end.</summary>
    public bool waitEffectEnd = true;
    public TargetObjectsSettings targetObjectsSettings = new();

    /// <summary>A missing target ends the step alone, not its stage.</summary>
    public bool isOptional;

    /// <summary>Where the target should be in sight. Elsewhere nothing is shown, and the stage soon looks for its first open deed again.</summary>
    public Func<bool>? isDue;

    bool hasShown;

    /// <summary>It is over, and its target was never there.</summary>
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
                // he hasn't left the way while he waits for an answer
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
                // what is being fetched isn't missing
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
