namespace Vantor.DialogSystem;

/// <summary>A conversation that a layout has set up.</summary>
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
