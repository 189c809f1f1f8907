namespace Vantor.Trigger;

/// <summary>What the triggers of one target share.</summary>
/// <param name="controller">Runs their routines.</param>
public record TriggerReferences(Component controller, SceneObject target);
