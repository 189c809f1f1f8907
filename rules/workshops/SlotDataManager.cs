namespace Vantor;

/// <summary>Base class for the data of all workshops. It tells whether items are in their slots.</summary>
public abstract class SlotDataManager
{
    public abstract bool HasEmptySlot();

    public abstract bool HasAnyItem();
}
