namespace Vantor.Effects;

/// <summary>An object at which the game points the player, its position, and the effects that are shown on it, such as an arrow.</summary>
public class EffectReferences
{
    public TargetObjectsSettings targetObjectsSettings = null!;
    public TargetObjectSettingsData gameObjectTargetSettings = null!;
    public SceneObject targetObject = null!;

    /// <summary>The rectangle of the object at which the effects point. Null if this object is in the 3D world.</summary>
    public AnchoredRect? rectTransform;

    public TargetValues targetValues = new();
    public ObjectEffectBase[] effects = [];
    public ITrigger[]? triggers;

    /// <summary>The rectangles from which the target object's size is calculated: its own and, if includeChildrens is true, those of its children.</summary>
    public List<AnchoredRect> allRectTransforms = [];

    /// <summary>True while the size of the target object is animated. Effects that follow this object stand still during this time.</summary>
    public bool isSizeAnimation;

    /// <summary>The canvas that shows the target object in front of the rest of the interface while the object is highlighted; otherwise null.</summary>
    public Canvas? objectCanvas;

    public Canvas? targetCanvas;

    /// <summary>If the effects point at a 3D object: the part of it that determines its position and size.</summary>
    public SceneObject? measuredObject;

    /// <summary>
    /// True if effects can point at the object: it is an interface element on the screen, or any object of the 3D world, because the camera can move to it.
    /// </summary>
    public bool canShowEffects;

    /// <summary>True while effects that point at the object are shown.</summary>
    public bool hasVisibleEffects;

    /// <summary>
    /// The PlacementChangeCount of the target object when its position on the screen was last measured. If the number has changed since, the object has moved.
    /// </summary>
    public int measuredPlacementChangeCount;

    /// <summary>True if the target object was active when its position was last measured.</summary>
    public bool wasActive;
}
