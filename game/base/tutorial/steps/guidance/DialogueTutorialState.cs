using Vantor.DialogSystem;

namespace Vantor.Tutorial;

/// <summary>Plays a scripted conversation. Lines with a target wait until the target object exists.</summary>
public class DialogueTutorialState : TutorialStateBase, ISetTargetReference
{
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

    void OnSetDialogue(Dialogue line)
    {
        if (line.IsWaitingTarget)
            StartRoutine(PassTargets(line));
        // the line ends with a tap on its target, so the stage must not wait for ever if the target never appears
        if (line is { hasTarget: true, triggerType: TriggerDialogType.TARGET })
            StartRoutine(WaitFor(() => tutorialController.World.Scenes.Find<ObjectEffectsController>()?.GetTargets(line.targetsSettings).Count > 0));
    }

    IEnumerator PassTargets(Dialogue line)
    {
        while (!dialogueTargets.ContainsKey(line.dialogueId))
            yield return null;
        line.targetsSettings.PassObjects(dialogueTargets[line.dialogueId]);
    }

    public override void Exit()
    {
        base.Exit();
        EventManager.InstanceOrNull?.DispatchEvent(new TriggerStopDialogue(dialogueSettings));
        dialogueSettings.OnSetDialogueEvent -= OnSetDialogue;
    }
}
