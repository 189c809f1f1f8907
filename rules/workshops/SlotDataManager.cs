namespace Vantor;

/// <summary>A workshop's places, of which others ask whether they are in use.</summary>
public abstract class SlotDataManager
{
    public abstract bool HasEmptySlot();

    public abstract bool HasAnyItem();
}
