namespace Vantor.DialogSystem;

/// <summary>A scripted conversation. Its scenes are played one after another.</summary>
public class DialogSettings
{
    /// <summary>Raised just before each line is shown.</summary>
    public event Action<Dialogue>? OnSetDialogueEvent;

    /// <summary>Raised when the conversation has closed.</summary>
    public event Action? OnDialogueCloseEvent;

    public List<DialogSettingsData> dialogList = [];

    public void OnSetDialogue(Dialogue dialogue) => OnSetDialogueEvent?.Invoke(dialogue);
    public void OnDialogueClose() => OnDialogueCloseEvent?.Invoke();
}
