namespace Vantor;

/// <summary>Base class for the data of all workshops. Checks whether their slots contain items.</summary>
public abstract class SlotDataManager
{
    public abstract bool HasEmptySlot();

    public abstract bool HasAnyItem();
}
