namespace Vantor.RuntimeData;

/// <summary>What stands for one currency in the top bar.</summary>
public record TopHudElement(SceneObject gameObject);
