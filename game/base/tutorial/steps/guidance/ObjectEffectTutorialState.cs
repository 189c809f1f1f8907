using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

/// <summary>Shows effects on a target until the player has done what the step asks for.</summary>
public class ObjectEffectTutorialState : TutorialStateBase, ISetTargetReference
{
    /// <summary>Seconds after which the stage returns to its first open step, if the player has gone elsewhere.</summary>
    const float SecondsBeforeReturn = 1.5f;

    /// <summary>Seconds to wait after the language has changed, until all pages are built again.</summary>
    const float LanguageChangeSeconds = 0.5f;

    TriggerObjectEffect? triggerObjectEffect;

    /// <summary>False to end the step at once. Its effects stay until they end by themselves, or with the stage.</summary>
    public bool waitEffectEnd = true;
    public TargetObjectsSettings targetObjectsSettings = new();

    /// <summary>True to end only this step if its target is missing, false to complete the whole stage.</summary>
    public bool isOptional;

    /// <summary>
    /// Returns whether the target should be visible now. While it returns false, no effects are shown, and the stage soon returns to its first open step.
    /// </summary>
    public Func<bool>? isTargetExpected;

    bool hasShownTarget;

    /// <summary>True if the step has ended and its target never appeared.</summary>
    public bool HasNeverShownTarget => tutorialStateExecution == TutorialStateExecution.End && !hasShownTarget;

    public void SetTargetReference(TargetReferenceTutorial reference) => targetObjectsSettings.PassObjects([.. reference.targets]);

    public override void Enter()
    {
        base.Enter();
        hasShownTarget = isDone?.Invoke() == true;
        if (hasShownTarget)
            return;
        if (waitEffectEnd)
        {
            StartRoutine(ShowUntilDone());
            return;
        }
        tutorialStage.AddUndoAction(targetObjectsSettings,
            () => EventManager.InstanceOrNull?.DispatchEvent(new TriggerRemoveObjectEffect(targetObjectsSettings)));
        new TriggerObjectEffect(targetObjectsSettings).DispatchEvent();
        End(TriggerNextStateType.Automatic);
    }

    IEnumerator ShowUntilDone()
    {
        var time = tutorialController.World.Time;
        while (true)
        {
            for (var since = time.Now; isTargetExpected?.Invoke() == false;)
            {
                yield return null;
                // the player hasn't gone elsewhere while a loading screen is shown
                if (WaitRequirementNoLoadingScreen.IsLoadingScreenShown)
                    since = time.Now;
                if (time.Now - since > SecondsBeforeReturn && tutorialStage.ReturnToOpenStep())
                    yield break;
            }
            var effect = triggerObjectEffect = new TriggerObjectEffect(targetObjectsSettings, OnEffectEnd);
            effect.DispatchEvent();
            var language = StringTables.Language;
            for (var since = time.Now; isTargetExpected?.Invoke() != false && language == StringTables.Language;)
            {
                yield return null;
                hasShownTarget |= effect.isShown;
                // the target isn't missing while a loading screen is shown
                if (!effect.isShown && WaitRequirementNoLoadingScreen.IsLoadingScreenShown)
                    since = time.Now;
                if (effect.isShown || time.Now - since <= MaxWaitSeconds)
                    continue;
                if (isOptional)
                    End(TriggerNextStateType.Automatic);
                else
                    tutorialStage.Complete();
                yield break;
            }
            Hide();
            if (language != StringTables.Language)
                yield return new WaitSeconds(LanguageChangeSeconds);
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
        if (effect is { effectIsEnded: false } && EventManager.InstanceOrNull is not null)
            effect.ReleaseEffect();
    }

    public override void Exit()
    {
        base.Exit();
        Hide();
    }
}
