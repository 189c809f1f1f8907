namespace Vantor.UI;

/// <summary>A cell of the storage from which a find is drawn into the gallery; the cell itself never moves.</summary>
public class GalleryDraggableItem : DraggableItem
{
    protected override void StartRealDrag()
    {
        if (!isWaitingPotentialDrag || thisItem.runtimeItemData is not { } item)
            return;
        isWaitingPotentialDrag = false;
        Send(new TriggerAddGalleryItem(item));
    }
}
