namespace Vantor;

/// <summary>Base class for the data of all workshops. It tells whether their slots are in use.</summary>
public abstract class SlotDataManager
{
    public abstract bool HasEmptySlot();

    public abstract bool HasAnyItem();
}
