namespace Vantor.DialogSystem;

/// <summary>A scripted conversation that is part of a page's layout.</summary>
public class DialogueMonoBehaviour : Component
{
    public bool onAwake;
    public DialogSettings dialogSettings = new();

    protected override void OnStarted()
    {
        if (onAwake)
            TriggerDialog();
    }

    public TriggerDialog TriggerDialog()
    {
        var request = new TriggerDialog(dialogSettings);
        request.Dispatch();
        return request;
    }
}
