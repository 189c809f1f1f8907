namespace Vantor;

/// <summary>A frame, or what was built on it: a model whose parts can be mounted one by one.</summary>
public class AssembledItemView : ItemView
{
    /// <summary>Of equal parts the first one is mounted first.</summary>
    public AssembledPartView[] parts = [];

    /// <summary>Parts that a frame lacks when it is found in a storage unit.</summary>
    public AssembledPartView[] outsideBodyParts = [];

    /// <summary>Holds the whole model.</summary>
    public BoxCollider? mainCollider;
}

/// <summary>A part of an assembled item, at its place or away from it.</summary>
public class AssembledPartView : Component
{
    /// <summary>The kinds of items that fit here; four wheels stand for one kind.</summary>
    public List<string> partsValidForFeedback = [];

    /// <summary>Shaken when the part hits it.</summary>
    public SceneObject? frameRoot;
    public ModelView? partVisual;

    /// <summary>Where the part sits, and where it waits while it is off.</summary>
    public SceneObject? partPivot, displacedPartRef;

    /// <summary>Hidden while the part flies in.</summary>
    public ModelView? rendererToDisableDuringFeedback;
    public VirtualCamera? partCamera;

    public bool isAssembled { get; set; }
}
