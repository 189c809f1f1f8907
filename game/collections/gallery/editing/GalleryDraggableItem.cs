namespace Vantor.UI;

/// <summary>A cell of the storage from which an item is dragged into the gallery. The cell itself doesn't move.</summary>
public class GalleryDraggableItem : DraggableItem
{
    /// <summary>True once the current touch has added the item to the room. It may have scrolled the list before.</summary>
    bool hasDrawn;

    protected override void DoBeginDrag(Pointer pointer)
    {
        hasDrawn = false;
        base.DoBeginDrag(pointer);
    }

    protected override void StartRealDrag()
    {
        if (hasDrawn || thisItem.runtimeItemData is not { } item)
            return;
        (hasDrawn, isWaitingPotentialDrag) = (true, false);
        Send(new TriggerAddGalleryItem(item));
    }
}
