namespace Vantor.UI;

/// <summary>A cell of the storage from which a find is drawn into the gallery; the cell itself never moves.</summary>
public class GalleryDraggableItem : DraggableItem
{
    /// <summary>Since the finger went down. It may have scrolled the list before.</summary>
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
