namespace Vantor.RuntimeData;

/// <summary>The object that shows a currency in the top bar.</summary>
public record TopHudElement(SceneObject gameObject);
