namespace Vantor.Events;

/// <summary>Opens a small choice beside an object; a button without action does not show.</summary>
public record TriggerFloatingView(
    string title, string message, string yes, string no, Action? yesAction, Action? noAction, SceneObject referencePosition) : GameEvent
{
    public TriggerFloatingView(string message, SceneObject referencePosition)
        : this("", message, "", "", null, null, referencePosition) { }
}
