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

    public void Setup(List<AnchoredRect> slotRectList, ItemData itemData) =>
        (this.slotRectList, this.itemData, childIndex) = (slotRectList, itemData, itemUITransform.SiblingIndex);

    public void OnDrag() => itemUITransform.SetParent(fullscreenTransform);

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
