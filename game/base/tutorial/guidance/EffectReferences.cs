namespace Vantor.Effects;

/// <summary>One target, its position and the effects that are shown on it.</summary>
public class EffectReferences
{
    public TargetObjectsSettings targetObjectsSettings = null!;
    public TargetObjectSettingsData gameObjectTargetSettings = null!;
    public SceneObject targetObject = null!;

    /// <summary>The target's rectangle. Null if the target is an object in the world.</summary>
    public Rect? rectTransform;

    public TargetValues targetValues = new();
    public ObjectEffectBase[] effects = [];
    public ITrigger[]? triggers;

    /// <summary>The rectangles that together make up the target's size.</summary>
    public List<Rect> allRectTransforms = [];

    /// <summary>True while the target's size is animated. Effects that follow the target stand still during this time.</summary>
    public bool isSizeAnimation;

    /// <summary>The canvas that lifts the target above the rest of the interface.</summary>
    public Canvas? objectCanvas;

    public Canvas? targetCanvas;

    /// <summary>The part of a target in the world that is measured.</summary>
    public SceneObject? measuredObject;

    /// <summary>True when the target has a position on the screen.</summary>
    public bool hasScreenPosition;

    /// <summary>True while the target's effects are shown.</summary>
    public bool hasEffects;

    /// <summary>The target's placement version and active state when it was last measured.</summary>
    public int measuredPlacement;
    public bool wasActive;
}
