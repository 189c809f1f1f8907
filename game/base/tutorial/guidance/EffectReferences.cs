namespace Vantor.Effects;

/// <summary>One target with all that is shown on it.</summary>
public class EffectReferences
{
    public TargetObjectsSettings targetObjectsSettings = null!;
    public TargetObjectSettingsData gameObjectTargetSettings = null!;
    public SceneObject targetObject = null!;

    /// <summary>Of a target that belongs to the interface.</summary>
    public Rect? rectTransform;

    public TargetValues targetValues = new();
    public ObjectEffectBase[] effects = [];
    public ITrigger[]? triggers;

    /// <summary>All that is measured for the target's size.</summary>
    public List<Rect> allRectTransforms = [];

    /// <summary>The target pulses: what follows it stands still meanwhile.</summary>
    public bool isSizeAnimation;

    /// <summary>The canvas that lifts the target above the rest.</summary>
    public Canvas? objectCanvas;

    public Canvas? targetCanvas;

    /// <summary>What is measured of a target in the world.</summary>
    public SceneObject? body;

    /// <summary>The target is laid out, and on the screen.</summary>
    public bool hasPlace;

    /// <summary>Its effects are there.</summary>
    public bool isSeen;

    /// <summary>How the target was when it was measured last.</summary>
    public int seenPlacement;
    public bool wasActive;
}
