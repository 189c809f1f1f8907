using Vantor.DialogSystem;

namespace Vantor.Tutorial;

/// <summary>A tutorial step that plays a scripted conversation. Its lines can point at objects.</summary>
public class DialogueTutorialState : TutorialStateBase, ISetTargetReference
{
    /// <summary>The objects that a scene has sent for the lines of the conversation, by the id of the line.</summary>
    readonly Dictionary<string, List<TargetReferencesSettings>> dialogueTargets = [];

    public DialogSystem.DialogSettings dialogueSettings = new();

    public void SetTargetReference(TargetReferenceTutorial reference) => dialogueTargets[reference.dialogueId] = [.. reference.targets];

    public override void Enter()
    {
        base.Enter();
        dialogueSettings.OnSetDialogueEvent += OnSetDialogue;
        StartRoutine(Play());
    }

    IEnumerator Play()
    {
        var dialog = new TriggerDialog(dialogueSettings);
        dialog.Dispatch();
        yield return dialog.WaitDialogueClose();
        End(TriggerNextStateType.Automatic);
    }

    /// <summary>Called just before a line of the conversation is shown.</summary>
    void OnSetDialogue(Dialogue line)
    {
        var isTargetUnknown = line.IsWaitingTarget;
        if (isTargetUnknown)
            StartRoutine(SetTargetsWhenReceived(line));

        // such a line would never end without its target
        var endsOnlyByTapOnTarget = line is { hasTarget: true, triggerType: TriggerDialogType.TARGET };
        if (endsOnlyByTapOnTarget)
            StartRoutine(CompleteStageIfTargetIsMissing(line));
    }

    /// <summary>Completes the tutorial stage if the object at which the line points isn't found in time.</summary>
    IEnumerator CompleteStageIfTargetIsMissing(Dialogue line) => WaitForCondition(() => HasFoundTarget(line));

    bool HasFoundTarget(Dialogue line)
    {
        var effectsController = tutorialController.World.Scenes.Find<ObjectEffectsController>();
        return effectsController?.GetRequestTargets(line.targetsSettings).Count > 0;
    }

    /// <summary>Waits until a scene has sent the objects for a line, and passes them to the line's effects.</summary>
    IEnumerator SetTargetsWhenReceived(Dialogue line)
    {
        while (!dialogueTargets.ContainsKey(line.dialogueId))
            yield return null;
        line.targetsSettings.SetTargetReferences(dialogueTargets[line.dialogueId]);
    }

    public override void Exit()
    {
        base.Exit();
        EventManager.InstanceOrNull?.DispatchEvent(new TriggerStopDialogue(dialogueSettings));
        dialogueSettings.OnSetDialogueEvent -= OnSetDialogue;
    }
}
