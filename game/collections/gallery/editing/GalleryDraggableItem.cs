namespace Vantor.UI;

/// <summary>A cell of the storage from which an item is dragged into the gallery. The cell itself doesn't move.</summary>
public class GalleryDraggableItem : DraggableItem
{
    /// <summary>True once the current drag has added the item to the room.</summary>
    bool hasAddedItem;

    protected override void DoBeginDrag(Pointer pointer)
    {
        hasAddedItem = false;
        base.DoBeginDrag(pointer);
    }

    /// <summary>
    /// Called when the finger begins to drag the cell. Adds the item to the room, where it then moves with the finger. The cell itself stays in the list,
    /// because this method doesn't call the base method.
    /// </summary>
    protected override void StartRealDrag()
    {
        if (hasAddedItem)
            return;
        if (thisItem.runtimeItemData is not { } item)
            return;

        hasAddedItem = true;

        // the cell isn't pressed any more
        isWaitingPotentialDrag = false;
        Send(new TriggerAddGalleryItem(item));
    }
}
