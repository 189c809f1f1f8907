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

    /// <summary>Adds the item to the room. From then on, the room's editor moves the item with the finger.</summary>
    protected override void StartRealDrag()
    {
        if (hasAddedItem)
            return;
        if (thisItem.runtimeItemData is not { } item)
            return;

        hasAddedItem = true;
        isWaitingPotentialDrag = false;
        Send(new TriggerAddGalleryItem(item));
    }
}
