namespace Vantor.DialogSystem;

/// <summary>One line of a conversation.</summary>
public class Dialogue
{
    /// <summary>The line's id. Tutorial steps use it to set the objects at which the line points.</summary>
    public string dialogueId = "New Dialogue";
    public TriggerDialogType triggerType;
    public TriggerSettings[] triggersSettings = [new AnyClickTriggerSettings()];
    public bool hasTarget;
    public bool followTarget;

    /// <summary>The position of the balloon on the target. Only used if followTarget is true.</summary>
    public TransformEffect followPosition = new();

    /// <summary>The objects at which the line points, with the effects that are shown on them.</summary>
    public TargetObjectsSettings targetsSettings = new();
    public LocalizedText dialogueText;

    public bool IsWaitingTarget => hasTarget && targetsSettings.IsWaitingTarget;
}
