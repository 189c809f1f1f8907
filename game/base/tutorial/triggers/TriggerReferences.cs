namespace Vantor.Trigger;

/// <summary>The data that the triggers of one target share.</summary>
/// <param name="controller">The component that runs the triggers' routines.</param>
public record TriggerReferences(Component controller, SceneObject target);
