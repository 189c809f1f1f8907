namespace Vantor.Trigger;

/// <summary>The data that all triggers for one object share. Such a trigger fires, for example, when the player taps the object.</summary>
/// <param name="controller">The component that runs the triggers' routines.</param>
public record TriggerReferences(Component controller, SceneObject target);
