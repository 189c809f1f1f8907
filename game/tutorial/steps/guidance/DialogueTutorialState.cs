using Vantor.DialogSystem;
using Vantor.Tutorial.Requirements;

namespace Vantor.Tutorial;

/// <summary>Plays a conversation. Lines that are about something wait for its object.</summary>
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
            StartRoutine(HandOver(line));
        if (line is { hasTarget: true, triggerType: TriggerDialogType.TARGET })
            StartRoutine(WaitInVain(line));
    }

    /// <summary>Nobody can tap what never comes.</summary>
    IEnumerator WaitInVain(Dialogue line)
    {
        var world = tutorialController.World;
        for (var since = world.Time.Now; world.Time.Now - since < ObjectEffectTutorialState.Patience;)
        {
            if (world.Scenes.Find<ObjectEffectsController>()?.GetTargets(line.targetsSettings).Count > 0)
                yield break;
            if (WaitRequirementScreen.IsCovered)
                since = world.Time.Now;
            yield return null;
        }
        tutorialStage.Complete();
    }

    IEnumerator HandOver(Dialogue line)
    {
        while (!dialogueTargets.ContainsKey(line.dialogueId))
            yield return null;
        line.targetsSettings.Take(dialogueTargets[line.dialogueId]);
    }

    public override void Exit()
    {
        base.Exit();
        EventManager.InstanceOrNone?.DispatchEvent(new TriggerStopDialogue(dialogueSettings));
        dialogueSettings.OnSetDialogueEvent -= OnSetDialogue;
    }
}
