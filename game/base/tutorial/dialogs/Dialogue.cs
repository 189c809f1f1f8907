namespace Vantor.DialogSystem;

/// <summary>One line of a conversation.</summary>
public class Dialogue
{
    /// <summary>The id of this dialogue line. Tutorial steps use the id to set the objects that are highlighted during the line.</summary>
    public string dialogueId = "New Dialogue";
    public TriggerDialogType triggerType;
    public TriggerSettings[] triggersSettings = [new AnyClickTriggerSettings()];
    public bool hasTarget;
    public bool followTarget;

    /// <summary>The position of the speech balloon relative to the highlighted object. Only used if followTarget is true.</summary>
    public TransformEffect followPosition = new();

    /// <summary>The objects that are highlighted during this dialogue line, with the effects that are shown on them.</summary>
    public TargetObjectsSettings targetsSettings = new();
    public LocalizedText dialogueText;

    public bool IsWaitingTarget => hasTarget && targetsSettings.IsWaitingTarget;
}
