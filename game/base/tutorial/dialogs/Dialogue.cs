namespace Vantor.DialogSystem;

/// <summary>One line of a conversation.</summary>
public class Dialogue
{
    /// <summary>The id by which a tutorial step passes target objects to this line.</summary>
    public string dialogueId = "New Dialogue";
    public TriggerDialogType triggerType;
    public TriggerSettings[] triggersSettings = [new AnyClickTriggerSettings()];
    public bool hasTarget;
    public bool followTarget;

    /// <summary>Where the balloon is placed on the target, if it follows the target.</summary>
    public TransformEffect followPosition = new();

    /// <summary>The targets and effects that are shown with the line.</summary>
    public TargetObjectsSettings targetsSettings = new();
    public LocalizedText dialogueText;

    public bool IsWaitingTarget => hasTarget && targetsSettings.IsWaitingTarget;
}
