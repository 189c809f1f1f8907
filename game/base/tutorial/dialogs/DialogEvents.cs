namespace Vantor.Events;

/// <summary>Starts a scripted conversation. <see cref="dialogueIsClosed"/> becomes true when the conversation ends.</summary>
public record TriggerDialog : GameEvent
{
    public TriggerDialog(DialogSystem.DialogSettings dialogSettings)
    {
        this.dialogSettings = dialogSettings;
        dialogSettings.OnDialogueCloseEvent += () => dialogueIsClosed = true;
    }

    public DialogSystem.DialogSettings dialogSettings { get; }
    public bool dialogueIsClosed { get; private set; }

    public void Dispatch() => EventManager.Instance.DispatchEvent(this);

    public IEnumerator WaitDialogueClose()
    {
        while (!dialogueIsClosed)
            yield return null;
    }
}

/// <summary>Stops a scripted conversation.</summary>
public record TriggerStopDialogue(DialogSystem.DialogSettings dialogSettings) : GameEvent;

/// <summary>Shows one message of a character.</summary>
public record TriggerShowDialog(UI.DialogSettings dialogSettings) : GameEvent
{
    public TriggerShowDialog(
        CharacterType characterType, string textMessage, CharacterDialogType characterDialogType = CharacterDialogType.NONE)
        : this(new UI.DialogSettings(characterType, textMessage, characterDialogType)) { }

    public TriggerShowDialog(
        CharacterType characterType,
        ExpressionType expressionType,
        string textMessage,
        CharacterDialogType characterDialogType = CharacterDialogType.NONE)
        : this(new UI.DialogSettings(characterType, expressionType, textMessage, characterDialogType)) { }

    /// <summary>Shows the message and waits until it has closed.</summary>
    public async Task Show()
    {
        var closed = new WaitForEvent<OnDialogClosed>();
        try
        {
            EventManager.Instance.DispatchEvent(this);
        }
        catch
        {
            // a message that couldn't be shown doesn't close either
            closed.Cancel();
            throw;
        }

        await closed.Task;
    }

    public void Close() => EventManager.Instance.DispatchEvent(new TriggerCloseDialog());
}

public record TriggerCloseDialog : GameEvent;

/// <summary>Sent when a character's message has closed.</summary>
public record OnDialogClosed : GameEvent;

/// <summary>Sent when a scripted conversation has closed.</summary>
public record OnDialogueClose : GameEvent;
