using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

/// <summary>A tutorial step that points the player at an object until the player has done what the step asks for.</summary>
public class ObjectEffectTutorialState : TutorialStateBase, ISetTargetReference
{
    /// <summary>
    /// If the player leaves the page with the object at which the step points for this many seconds, the tutorial returns to its first unfinished step.
    /// </summary>
    const float SecondsBeforeStepReturn = 1.5f;

    /// <summary>
    /// The seconds to wait after the language has changed, because all pages are then built again and their objects are missing for a moment.
    /// </summary>
    const float LanguageChangeSeconds = 0.5f;

    TriggerObjectEffect? triggerObjectEffect;

    /// <summary>False to end the step immediately. Its effects can then stay visible until the stage ends.</summary>
    public bool waitEffectEnd = true;
    public TargetObjectsSettings targetObjectsSettings = new();

    /// <summary>
    /// True if only this step ends when the object at which it points doesn't appear. False if the whole tutorial stage is completed in this case.
    /// </summary>
    public bool isOptional;

    /// <summary>
    /// Returns whether the object at which the step points should be visible now. While this function returns false, the step shows no effects.
    /// </summary>
    public Func<bool>? isTargetExpected;

    bool hasShownTarget;

    /// <summary>True if the step has ended, and the object at which it should point never appeared.</summary>
    public bool HasNeverShownTarget => tutorialStateExecution == TutorialStateExecution.End && !hasShownTarget;

    public void SetTargetReference(TargetReferenceTutorial reference) => targetObjectsSettings.SetTargetReferences([.. reference.targets]);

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
            for (var startTime = time.ScaledSeconds; isTargetExpected?.Invoke() == false;)
            {
                yield return null;
                // don't count the time with a loading screen: the object at which the step points is then missing, although the player hasn't left the page
                if (WaitRequirementNoLoadingScreen.IsLoadingScreenShown)
                    startTime = time.ScaledSeconds;
                if (time.ScaledSeconds - startTime > SecondsBeforeStepReturn && tutorialStage.ReturnToUnfinishedStep())
                    yield break;
            }

            var effect = triggerObjectEffect = new TriggerObjectEffect(targetObjectsSettings, OnEffectEnd);
            effect.DispatchEvent();
            var language = StringTables.Language;
            for (var startTime = time.ScaledSeconds; isTargetExpected?.Invoke() != false && language == StringTables.Language;)
            {
                yield return null;
                hasShownTarget |= effect.isShown;

                // don't count the time with a loading screen, because the object at which the step points can't appear before the loading screen has closed
                if (!effect.isShown && WaitRequirementNoLoadingScreen.IsLoadingScreenShown)
                    startTime = time.ScaledSeconds;
                if (effect.isShown || time.ScaledSeconds - startTime <= MaxWaitSeconds)
                    continue;
                if (isOptional)
                    End(TriggerNextStateType.Automatic);
                else
                    tutorialStage.CompleteStage();
                yield break;
            }

            HideEffects();
            if (language != StringTables.Language)
                yield return new WaitSeconds(LanguageChangeSeconds);
        }
    }

    protected virtual void OnEffectEnd()
    {
        if (triggerObjectEffect is not null)
            End(TriggerNextStateType.Automatic);
    }

    void HideEffects()
    {
        var effect = triggerObjectEffect;
        triggerObjectEffect = null;
        if (effect is { effectIsEnded: false } && EventManager.InstanceOrNull is not null)
            effect.ReleaseEffect();
    }

    public override void Exit()
    {
        base.Exit();
        HideEffects();
    }
}
