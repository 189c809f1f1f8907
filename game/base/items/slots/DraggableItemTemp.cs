namespace Vantor.UI;

/// <summary>Moves an item's picture over the screen, and finds the slot on which it is dropped.</summary>
public class DraggableItemTemp : Component
{
    /// <summary>The parent of the picture while it is dragged. It covers the screen.</summary>
    public SceneObject fullscreenTransform = null!;
    public SceneObject itemUITransform = null!;

    List<AnchoredRect> slotRectList = [];
    SceneObject? itemOriginalParent;
    int childIndex;

    public ItemData? itemData { get; private set; }

    AnchoredRect itemRect => itemUITransform.Rect!;

    protected override void OnCreated() => itemOriginalParent = itemUITransform.Parent;

    /// <summary>Sets the dragged item, and the slots on which it can be dropped.</summary>
    public void Setup(List<AnchoredRect> slotRectList, ItemData itemData)
    {
        this.slotRectList = slotRectList;
        this.itemData = itemData;
        childIndex = itemUITransform.SiblingIndex;
    }

    /// <summary>Begins the drag: moves the picture in front of everything else.</summary>
    public void OnDrag() => itemUITransform.SetParent(fullscreenTransform);

    /// <summary>Moves the picture to the pointer.</summary>
    public void IsDraging() => itemUITransform.Position = new Vector3(World.Input.PointerPosition, 0);

    /// <summary>Ends the drag and moves the picture back to its original parent. Returns the slot on which it was dropped, or null.</summary>
    public AnchoredRect? EndDrag()
    {
        var slot = CheckOverlapSlot();
        itemUITransform.SetParent(itemOriginalParent);
        itemUITransform.SiblingIndex = childIndex;
        return slot;
    }

    /// <summary>Returns the first slot that contains the centre of the dragged item's picture, or null.</summary>
    public AnchoredRect? CheckOverlapSlot() => slotRectList.Find(slot => slot.Contains(itemRect.WorldBounds.Centre));
}
