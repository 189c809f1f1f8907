namespace Vantor.Effects;

/// <summary>A target object, its position and the effects that are shown on it.</summary>
public class EffectReferences
{
    public TargetObjectsSettings targetObjectsSettings = null!;
    public TargetObjectSettingsData gameObjectTargetSettings = null!;
    public SceneObject targetObject = null!;

    /// <summary>The target's rectangle in the interface. Null if the target is an object in the 3D world.</summary>
    public AnchoredRect? rectTransform;

    public TargetValues targetValues = new();
    public ObjectEffectBase[] effects = [];
    public ITrigger[]? triggers;

    /// <summary>The rectangles from which the target's size is calculated: its own and, if includeChildrens is true, those of its children.</summary>
    public List<AnchoredRect> allRectTransforms = [];

    /// <summary>True while the target's size is animated. Effects that follow the target stand still during this time.</summary>
    public bool isSizeAnimation;

    /// <summary>The canvas that shows the target object in front of the rest of the interface while the object is highlighted; otherwise null.</summary>
    public Canvas? objectCanvas;

    public Canvas? targetCanvas;

    /// <summary>The part of a 3D target that determines the target's position and size.</summary>
    public SceneObject? measuredObject;

    /// <summary>True when the target has a position on the screen.</summary>
    public bool hasScreenPosition;

    /// <summary>True while the target's effects are shown.</summary>
    public bool hasVisibleEffects;

    /// <summary>
    /// The PlacementChangeCount of the target object when its position on the screen was last measured. If the number has changed since, the target has moved.
    /// </summary>
    public int measuredPlacementVersion;

    /// <summary>True if the target was active when its position was last measured.</summary>
    public bool wasActive;
}
