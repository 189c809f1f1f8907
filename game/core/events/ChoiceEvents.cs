namespace Vantor.Events;

/// <summary>Opens a small popup beside an object. A button without an action is hidden.</summary>
public record TriggerFloatingView(
    string title, string message, string yes, string no, Action? yesAction, Action? noAction, SceneObject referencePosition) : GameEvent
{
    public TriggerFloatingView(string message, SceneObject referencePosition)
        : this("", message, "", "", null, null, referencePosition) { }
}
