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
    public bool isSkippedWithoutTarget;

    /// <summary>
    /// Returns whether the object at which the step points should be visible now. While this function returns false, the step shows no effects.
    /// </summary>
    public Func<bool>? isTargetExpected;

    /// <summary>True from the start of the step until the object at which it points appears.</summary>
    bool isWaitingForTarget = true;

    /// <summary>True if the step has ended, and the object at which it should point never appeared.</summary>
    public bool HasEndedWithoutTarget => tutorialStateExecution == TutorialStateExecution.End && isWaitingForTarget;

    bool IsTargetExpectedNow => isTargetExpected?.Invoke() != false;

    public void SetTargetReference(TargetReferenceTutorial reference) => targetObjectsSettings.SetTargetReferences([.. reference.targets]);

    public override void Enter()
    {
        base.Enter();

        // the stage skips a step whose task is already done, and no target is needed then
        var isSkipped = HasPlayerDoneTask;
        isWaitingForTarget = !isSkipped;
        if (isSkipped)
            return;

        if (waitEffectEnd)
            StartRoutine(ShowUntilDone());
        else
            ShowUntilStageEnds();
    }

    /// <summary>Shows the effects and ends the step at once. The effects are removed when they end by themselves or, at the latest, with the stage.</summary>
    void ShowUntilStageEnds()
    {
        tutorialStage.EnsureUndoAction(targetObjectsSettings,
            () => EventManager.InstanceOrNull?.DispatchEvent(new TriggerRemoveObjectEffect(targetObjectsSettings)));
        new TriggerObjectEffect(targetObjectsSettings).DispatchEvent();
        End(TriggerNextStateType.Automatic);
    }

    /// <summary>Shows the effects whenever the object at which they point should be visible. The end of the step also stops this routine.</summary>
    IEnumerator ShowUntilDone()
    {
        while (true)
        {
            yield return WaitUntilTargetIsExpected();
            yield return ShowWhileTargetIsExpected();
        }
    }

    /// <summary>Waits until the object should be visible. If the player stays on another page, returns to the first unfinished step instead.</summary>
    IEnumerator WaitUntilTargetIsExpected()
    {
        var time = tutorialController.World.Time;
        var startTime = time.ScaledSeconds;
        while (!IsTargetExpectedNow)
        {
            yield return null;

            // the time begins again after a loading screen
            if (WaitRequirementNoLoadingScreen.IsLoadingScreenShown)
                startTime = time.ScaledSeconds;

            var secondsOnOtherPage = time.ScaledSeconds - startTime;
            if (secondsOnOtherPage <= SecondsBeforeStepReturn)
                continue;

            // no other step starts if this one is itself the first unfinished step, which then goes on waiting
            var hasOtherStepStarted = tutorialStage.ReturnToUnfinishedStep();
            if (hasOtherStepStarted)
                yield break;
        }
    }

    /// <summary>
    /// Shows the effects until their object shouldn't be visible any more, or until the player changes the language. If the object doesn't appear in time, ends
    /// the step or the whole stage.
    /// </summary>
    IEnumerator ShowWhileTargetIsExpected()
    {
        var effect = new TriggerObjectEffect(targetObjectsSettings, OnEffectEnd);
        triggerObjectEffect = effect;
        effect.DispatchEvent();

        var time = tutorialController.World.Time;
        var startTime = time.ScaledSeconds;
        var languageAtStart = StringTables.Language;
        while (IsTargetExpectedNow && !HasLanguageChanged())
        {
            yield return null;
            if (effect.isShown)
            {
                isWaitingForTarget = false;
                continue;
            }

            // the object can't appear behind a loading screen, so the time begins again after it
            if (WaitRequirementNoLoadingScreen.IsLoadingScreenShown)
                startTime = time.ScaledSeconds;

            var hasWaitedTooLong = time.ScaledSeconds - startTime > MaxWaitSeconds;
            if (hasWaitedTooLong)
            {
                EndWithoutTarget();
                yield break;
            }
        }

        HideEffects();
        if (HasLanguageChanged())
            yield return new WaitSeconds(LanguageChangeSeconds);

        bool HasLanguageChanged() => StringTables.Language != languageAtStart;
    }

    void EndWithoutTarget()
    {
        if (isSkippedWithoutTarget)
            End(TriggerNextStateType.Automatic);
        else
            tutorialStage.CompleteStage();
    }

    /// <summary>Called when the effects have ended by themselves, for example because the player has tapped the object. Ends the step.</summary>
    protected virtual void OnEffectEnd()
    {
        if (triggerObjectEffect is not null)
            End(TriggerNextStateType.Automatic);
    }

    void HideEffects()
    {
        // set the field to null first, so that OnEffectEnd doesn't end the step
        var effect = triggerObjectEffect;
        triggerObjectEffect = null;
        effect?.ReleaseIfRunning();
    }

    public override void Exit()
    {
        base.Exit();
        HideEffects();
    }
}
