namespace Vantor.DialogSystem;

/// <summary>One line of a conversation.</summary>
public class Dialogue
{
    /// <summary>The tutorial hands the line's targets over by it.</summary>
    public string dialogueId = "New Dialogue";
    public TriggerDialogType triggerType;
    public TriggerSettings[] triggersSettings = [new AnyClickTriggerSettings()];
    public bool hasTarget;
    public bool followTarget;

    /// <summary>Where the balloon sits on the target that it follows.</summary>
    public TransformEffect followPosition = new();

    /// <summary>The guidance shown with the line.</summary>
    public TargetObjectsSettings targetsSettings = new();
    public LocalizedText dialogueText;

    public bool IsWaitingTarget => hasTarget && targetsSettings.IsWaitingTarget;
}
