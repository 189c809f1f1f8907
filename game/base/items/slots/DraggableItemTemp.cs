namespace Vantor.UI;

/// <summary>Moves the picture of an item over the screen, and says on which of some places it ends.</summary>
public class DraggableItemTemp : Component
{
    /// <summary>Covers the screen.</summary>
    public SceneObject fullscreenTransform = null!;
    public SceneObject itemUITransform = null!;

    List<Rect> slotRectList = [];
    SceneObject? itemOriginalParent;
    int childIndex;

    public ItemData? itemData { get; private set; }

    Rect itemRect => itemUITransform.Rect!;

    protected override void OnCreated() => itemOriginalParent = itemUITransform.Parent;

    public void Setup(List<Rect> slotRectList, ItemData itemData) =>
        (this.slotRectList, this.itemData, childIndex) = (slotRectList, itemData, itemUITransform.SiblingIndex);

    public void OnDrag() => itemUITransform.SetParent(fullscreenTransform);

    public void IsDraging() => itemUITransform.Position = new Vector3(World.Input.Pointer, 0);

    /// <summary>Puts the picture back.</summary>
    public Rect? EndDrag()
    {
        var slot = CheckOverlapSlot();
        itemUITransform.SetParent(itemOriginalParent);
        itemUITransform.SiblingIndex = childIndex;
        return slot;
    }

    /// <summary>The first place on which the middle of the picture lies.</summary>
    public Rect? CheckOverlapSlot() => slotRectList.Find(slot => slot.Contains(itemRect.World.Centre));
}
